import { type DocxExportResult, formatCount } from "@marlevo/core";
import { t } from "../../i18n/t";
import "./MadeCopy.css";

/** Where a Word copy went and what is in it; null until there is one. */
export function MadeCopy({ made }: { readonly made: DocxExportResult | null }) {
  return (
    <p role="status" className="mlv-small mlv-made-copy">
      {made &&
        t("security.exportDone", {
          path: made.path,
          scenes: formatCount(made.scenes),
          words: formatCount(made.words),
        })}
    </p>
  );
}
