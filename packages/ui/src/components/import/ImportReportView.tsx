import type { ImportResult, ImportWarningCode } from "@marlevo/core";
import { Disclosure } from "@marlevo/kit";
import { t } from "../../i18n/t";
import { pathBelow } from "./pathBelow";
import { SkippedPaths } from "./SkippedPaths";

/** What came in, and all that did not. Nothing that the author could miss is folded away. */
export function ImportReportView({ result: { report, reportPath, failure } }: { readonly result: ImportResult }) {
  const { totals, changed, skipped, errors, cancelled, sourcePath } = report;
  const warnings = warningsOf(report);
  return (
    <>
      {cancelled && (
        <p role="alert">
          {t("import.reportCancelled")} ({t("import.pending", { count: totals.pending })})
        </p>
      )}
      {failure !== undefined && (
        <p role="alert">
          <b>{t("import.failed")}</b>: {failure}
        </p>
      )}
      <p>
        <b>
          {t("import.imported", { count: totals.imported })} · {t("import.scenes", { count: totals.scenes })} ·{" "}
          {t("import.words", { count: totals.words })}
        </b>
      </p>
      {totals.unchanged > 0 && <p>{t("import.unchanged", { count: totals.unchanged })}</p>}
      <div className="mlv-import__outcome">
        {changed.length > 0 && (
          <Disclosure open title={t("import.changed", { count: changed.length })}>
            <p className="mlv-small">{t("import.changedHint")}</p>
            {changed.map((path) => (
              <p key={path} className="mlv-own">
                {pathBelow(sourcePath, path)}
              </p>
            ))}
          </Disclosure>
        )}
        {warnings.size > 0 && (
          <Disclosure title={t("import.warnings")}>
            <p className="mlv-small">{t("import.warningsHint")}</p>
            {[...warnings].map(([code, count]) => (
              <p key={code}>
                {count} · {t(`import.warningLabels.${code}`)}
              </p>
            ))}
          </Disclosure>
        )}
        {skipped.length > 0 && (
          <Disclosure title={`${t("import.skipped")}: ${skipped.length}`}>
            <SkippedPaths skipped={skipped} />
          </Disclosure>
        )}
        {errors.length > 0 && (
          <Disclosure open title={`${t("import.errors")}: ${errors.length}`}>
            {errors.map(({ path, code, message }) => (
              <div key={path}>
                <b>{t(`import.errorCodes.${code}`)}</b> · <span className="mlv-own">{pathBelow(sourcePath, path)}</span>
                <p className="mlv-small">{message}</p>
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

function warningsOf({ imported }: ImportResult["report"]): ReadonlyMap<ImportWarningCode, number> {
  const totals = new Map<ImportWarningCode, number>();
  for (const { code, count } of imported.flatMap((file) => file.warnings)) {
    totals.set(code, (totals.get(code) ?? 0) + count);
  }
  return totals;
}
