/*
 * Lists file names up to a fixed limit and ends with one line that counts the rest.
 */
import { t } from "../../i18n/t";

interface FileNamesProps {
  readonly names: readonly string[];
}

/** The author's own files, each on its line. */
export function FileNames({ names }: FileNamesProps) {
  // With 120 names this is 20; with 100 or fewer it is zero or negative, and the closing line is
  // not drawn.
  const others = names.length - MOST_NAMES;
  return (
    <ul className="mlv-small mlv-import__names">
      {names.slice(0, MOST_NAMES).map((name) => (
        <li key={name} className="mlv-own">
          {name}
        </li>
      ))}
      {others > 0 && <li>{t("import.moreFiles", { count: others })}</li>}
    </ul>
  );
}

const MOST_NAMES = 100;
