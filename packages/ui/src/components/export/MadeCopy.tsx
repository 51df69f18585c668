import { type DocxExportResult, type Exported, formatCount } from "@marlevo/core";
import { Failure } from "@marlevo/kit";
import { t } from "../../i18n/t";
import "./MadeCopy.css";

interface MadeCopyProps {
  readonly outcome: Exported<DocxExportResult>;
  /** How it is told: of scenes, or of fichas. */
  readonly of?: "security.exportDone" | "exportScenes.fichasDone";
}

/** Where a Word copy went and what is in it, or why there is none. */
export function MadeCopy({ outcome, of = "security.exportDone" }: MadeCopyProps) {
  return (
    <>
      {outcome && "failure" in outcome && <Failure>{outcome.failure}</Failure>}
      <p role="status" className="mlv-small mlv-made-copy">
        {outcome &&
          "path" in outcome &&
          t(of, {
            path: outcome.path,
            scenes: formatCount(outcome.scenes),
            words: formatCount(outcome.words),
          })}
      </p>
    </>
  );
}
