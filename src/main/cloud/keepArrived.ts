import { type FileSystemPort, joinPath, type SyncAssetRef, type SyncRecordHeader, type SyncState } from "@marlevo/core";
import type { LocalScan } from "./scanLocalProject";

interface CloudSide {
  readonly cloudRecords: ReadonlyMap<string, SyncRecordHeader>;
  readonly cloudAssets: ReadonlyMap<string, SyncAssetRef>;
}

/**
 * What a download that was cut off has brought, as far as the cloud still holds the same. The rest is removed and comes anew: it
 * may be older, or another account's, and would pass for something that was written here.
 */
export async function keepArrived(
  fs: FileSystemPort,
  folder: string,
  { records, assets }: LocalScan,
  { cloudRecords, cloudAssets }: CloudSide,
  state: SyncState,
): Promise<LocalScan> {
  const hashInCloud = (relPath: string) =>
    cloudRecords.get(relPath)?.sha256 ?? (cloudAssets.get(relPath)?.sha256 || state.assets[relPath]?.sha256);
  async function same<T extends { readonly sha256: string }>(found: ReadonlyMap<string, T>) {
    const kept = new Map<string, T>();
    for (const [relPath, file] of found) {
      if (file.sha256 === hashInCloud(relPath)) kept.set(relPath, file);
      else await fs.remove(joinPath(folder, relPath));
    }
    return kept;
  }
  return { records: await same(records), assets: await same(assets) };
}
