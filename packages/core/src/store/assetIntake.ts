import type { AssetRecord } from "./records";

/** What came of the files that the author picked. */
export interface AssetIntakeResult {
  readonly added: readonly AssetRecord[];
  readonly failed: readonly { readonly name: string; readonly reason: string }[];
}
