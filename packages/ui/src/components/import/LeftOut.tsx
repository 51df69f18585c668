import { formatCount, type ImportSkip } from "@marlevo/core";
import { Disclosure } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { FileNames } from "./FileNames";
import { pathBelow } from "./pathBelow";
import { isNamed, SkippedPaths, type SkippedPathsProps } from "./SkippedPaths";

interface LeftOutProps extends SkippedPathsProps {
  readonly title: string;
  readonly folder: string;
}

/** What of a folder is not imported. A text among hundreds of pictures would be missed too late: it is named, with what to do. */
export function LeftOut({ title, folder, skipped, withExtensions }: LeftOutProps) {
  const texts = skipped.filter(isText);
  const others = skipped.filter((skip) => !isText(skip));
  return (
    <>
      {texts.length > 0 && (
        <Disclosure open title={t("import.unreadTexts", { count: texts.length })}>
          <p>{t("import.unreadTextsHint", { count: texts.length })}</p>
          <FileNames names={texts.map(({ path }) => pathBelow(folder, path))} />
        </Disclosure>
      )}
      {others.length > 0 && (
        <Disclosure
          open={others.some(({ reason }) => isNamed(reason))}
          title={`${title}: ${formatCount(others.length)}`}
        >
          <SkippedPaths skipped={others} withExtensions={withExtensions} />
        </Disclosure>
      )}
    </>
  );
}

/** Of the programs whose texts the usual ones open. */
const TEXT_EXTENSIONS = "doc docm dot dotm dotx fodt htm html odt ott pages sxw wpd wps wri".split(" ");

function isText({ extension = "" }: ImportSkip): boolean {
  return TEXT_EXTENSIONS.includes(extension);
}
