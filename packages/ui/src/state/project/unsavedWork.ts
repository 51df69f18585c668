import { isUnsaved, type UnsavedRecord, type UnsavedWork } from "@marlevo/core";
import type { ProjectHost } from "../../host/projectHost";

const NOTHING: UnsavedWork = { outline: null, texts: [], records: {} };

/** While the project's disk takes nothing, what the author writes lies elsewhere, where a power cut cannot take it. */
export function createUnsavedWork(host: ProjectHost) {
  let kept = NOTHING;

  function keep(part: Partial<UnsavedWork>): void {
    const before = kept;
    kept = { ...kept, ...part };
    if (!isUnsaved(before) && !isUnsaved(kept)) return;
    void host.keepUnsaved(kept).catch(() => {}); // it may be the same full disk, and the author knows of that
  }

  return {
    keep,
    keepRecords: (kind: string, records: readonly UnsavedRecord[]) =>
      keep({ records: { ...kept.records, [kind]: records } }),
    /** What the last session left there. */
    takeUp(unsaved: UnsavedWork | null): void {
      kept = unsaved ?? NOTHING;
    },
  };
}
