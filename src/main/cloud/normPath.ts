import { withSlashes } from "@marlevo/core";

/** One spelling for each folder; letter case stays, for it matters on many disks. */
export function normPath(path: string): string {
  return withSlashes(path).replace(/\/+$/, "");
}
