/** An edited page, master or document. */
export function stamped<T extends { readonly rev: number }>(record: T, now: Date): T {
  return { ...record, rev: record.rev + 1, updatedAt: now.toISOString() };
}
