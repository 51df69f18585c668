import type { ReplaceResult } from "@marlevo/core";
import { t } from "../../i18n/t";

/** What was replaced, and which scenes could not be changed. */
export function ReplaceReport({ result: { total: count, changed, skipped } }: { readonly result: ReplaceResult }) {
  return (
    <>
      <p role="status">
        {changed.length === 1
          ? t("replace.doneOne", { count })
          : t("replace.doneMany", { count, scenes: changed.length })}
      </p>
      <p className="mlv-small">{t("replace.doneSafety")}</p>
      <SkippedScenes skipped={skipped} />
    </>
  );
}

/** The scenes that were left as they are, each with the reason. */
export function SkippedScenes({ skipped }: Pick<ReplaceResult, "skipped">) {
  if (skipped.length === 0) return null;
  return (
    <div role="alert">
      <p>{t("replace.skipped", { count: skipped.length })}</p>
      <ul>
        {skipped.map(({ nodeId, title, reason }) => (
          <li key={nodeId}>
            <span className="mlv-own">{title}</span>: {reason}
          </li>
        ))}
      </ul>
    </div>
  );
}
