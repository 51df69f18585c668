import type { ImportWarning, ImportWarningCode } from "./importReport";

/** Counts what a file has and a scene cannot take as it is. One for each file. */
export class Warnings {
  private readonly counts = new Map<ImportWarningCode, number>();

  add(code: ImportWarningCode, count = 1): void {
    if (count > 0) this.counts.set(code, (this.counts.get(code) ?? 0) + count);
  }

  /** In the order in which each was first met. */
  list(): readonly ImportWarning[] {
    return [...this.counts].map(([code, count]) => ({ code, count }));
  }
}
