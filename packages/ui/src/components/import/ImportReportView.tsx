/*
 * Turns the result of an import into a report, from the totals down to the single files. The
 * warnings of the imported files are regrouped by code, and the unchanged files are compared with
 * the deleted items of the manifest to find those now in the trash. Paths are shown from the
 * source folder down. Sections without content are left out, and those that need the author's
 * attention start unfolded.
 */
import { formatCount, type ImportResult, type ImportWarning, type ImportWarningCode, isDeleted } from "@marlevo/core";
import { Disclosure } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { FileNames } from "./FileNames";
import { LeftOut } from "./LeftOut";
import { pathBelow } from "./pathBelow";

/** What came in, and all that did not. Nothing that the author could miss is folded away. */
export function ImportReportView({ result }: { readonly result: ImportResult }) {
  // A null reportPath leaves out the closing line. Otherwise that line shows its last two parts,
  // so /a/b/c.json reads b/c.json, and the whole path is in the title.
  const { report, reportPath, failure } = result;
  const { totals, changed, skipped, errors, cancelled, sourcePath } = report;
  // The fold of warnings starts open when at least one code is in LEFT_BEHIND. For those codes the
  // files are named with their own counts; other codes get one line with the sum.
  const warnings = warningsOf(report);
  const trashed = trashedOf(result);
  return (
    <>
      {cancelled && (
        <p role="alert">
          {t("import.reportCancelled")}
          {totals.pending > 0 && ` (${t("import.pending", { count: totals.pending })})`}
        </p>
      )}
      {failure !== undefined && (
        <p role="alert">
          <b>{t("import.failed")}</b>: {failure}
        </p>
      )}
      <p>
        <b>
          {t("import.imported", { count: totals.imported })}
          {totals.scenes > 0 && ` · ${t("import.scenes", { count: totals.scenes })}`}
          {totals.words > 0 && ` · ${t("import.words", { count: totals.words })}`}
        </b>
      </p>
      {totals.unchanged > 0 && <p>{t("import.unchanged", { count: totals.unchanged })}</p>}
      <div className="mlv-import__outcome">
        {trashed.length > 0 && (
          <Disclosure open title={t("import.trashed", { count: trashed.length })}>
            <p className="mlv-small">
              {t("import.trashedHint")} {t("import.again")}
            </p>
            <FileNames names={trashed.map((path) => pathBelow(sourcePath, path))} />
          </Disclosure>
        )}
        {changed.length > 0 && (
          <Disclosure open title={t("import.changed", { count: changed.length })}>
            <p className="mlv-small">
              {t("import.changedHint")} {t("import.again")}
            </p>
            {changed.map((path) => (
              <p key={path} className="mlv-own">
                {pathBelow(sourcePath, path)}
              </p>
            ))}
          </Disclosure>
        )}
        {warnings.size > 0 && (
          <Disclosure open={LEFT_BEHIND.some((code) => warnings.has(code))} title={t("import.warnings")}>
            <p className="mlv-small">{t("import.warningsHint")}</p>
            {[...warnings].map(([code, files]) => (
              <div key={code}>
                <p>{labelOf({ code, count: files.reduce((sum, { count }) => sum + count, 0) })}</p>
                {LEFT_BEHIND.includes(code) && (
                  <FileNames names={files.map(({ path, count }) => `${pathBelow(sourcePath, path)}: ${count}`)} />
                )}
              </div>
            ))}
          </Disclosure>
        )}
        <LeftOut title={t("import.skipped")} folder={sourcePath} skipped={skipped} />
        {errors.length > 0 && (
          <Disclosure open title={`${t("import.errors")}: ${formatCount(errors.length)}`}>
            {errors.map(({ path, code, message, warnings = [] }) => (
              <div key={path}>
                <b>{t(`import.errorCodes.${code}`)}</b> · <span className="mlv-own">{pathBelow(sourcePath, path)}</span>
                <p className="mlv-small">{[message, ...warnings.map(labelOf)].join(" ")}</p>
              </div>
            ))}
          </Disclosure>
        )}
      </div>
      {reportPath !== null && (
        <p className="mlv-small" title={reportPath}>
          {t("import.reportSaved", { path: reportPath.split("/").slice(-2).join("/") })}
        </p>
      )}
    </>
  );
}

/** The author would miss them, so the files where they still are have to be named. */
const LEFT_BEHIND: readonly ImportWarningCode[] = [
  "images",
  "footnotes",
  "comments",
  "hiddenText",
  "symbols",
  "damagedLetters",
  "insertedFiles",
  "missing",
];

/**
 * Serves the summed warnings of imported files as well as the single warnings of a file that
 * failed. Each code needs a text under import.warningLabels.
 */
function labelOf({ code, count }: ImportWarning): string {
  return t(`import.warningLabels.${code}`, { count });
}

/** Files that came in once and don't again, whose text the author may look for in vain. */
function trashedOf({ report: { unchanged }, manifest: { binder } }: ImportResult): readonly string[] {
  // Items without a source add undefined to the set, which does no harm: the paths looked up below
  // are strings.
  const trashed = new Set(binder.filter(isDeleted).map(({ source }) => source?.path));
  // An unchanged file whose item is not deleted is left out here and is merely counted in the
  // report.
  return unchanged.filter((path) => trashed.has(path));
}

/** The files of each, with how many there are in it. */
function warningsOf({ imported }: ImportResult["report"]) {
  // A file with two warnings becomes two entries, each carrying its path, because the grouping
  // below would otherwise lose where a warning came from.
  const each = imported.flatMap(({ path, warnings }) => warnings.map((warning) => ({ path, ...warning })));
  // If one file has 2 comments and another has 5, the code "comments" gets both entries, and the
  // view adds them up to 7. The codes keep the order in which they were first met.
  return Map.groupBy(each, ({ code }) => code);
}
