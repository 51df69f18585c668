import {
  blocked,
  joinPath,
  mimeForAssetExt,
  parseAssetBinPath,
  type SyncAction,
  type SyncAssetRef,
} from "@marlevo/core";
import { LostConnectionError } from "./cloudHttp";
import type { StepNeeds } from "./recordSteps";
import { describeBytes } from "./scanLocalProject";

/** On a line too slow for pictures the texts must still get their turn. */
const MAX_FAILURES = 3;

interface AssetNeeds extends StepNeeds {
  readonly cloudAssets: ReadonlyMap<string, SyncAssetRef>;
}

/** Carries pictures and fonts. One that does not get through keeps back its own record, and no text. */
export function createAssetSteps(needs: AssetNeeds) {
  const { projectId, local, cloudAssets, ledger, cloud, foreign, fs, folder, signal, onTaken } = needs;
  const heldBack = new Set<string>();

  async function push(relPath: string): Promise<void> {
    const scanned = local.assets.get(relPath);
    const parts = parseAssetBinPath(relPath);
    if (!scanned || !parts) return;
    const { sha256, sizeBytes } = scanned;
    const mime = mimeForAssetExt(parts.ext);
    const ref = { relPath, ...parts, mime, sizeBytes, sha256, updatedAt: ledger.syncedAt };
    await cloud.uploadAsset(projectId, ref, await fs.readBytes(joinPath(folder, relPath)));
    ledger.agreeOnAsset(relPath, scanned);
    ledger.addedBytes += sizeBytes;
    ledger.pushedAssets.push(relPath);
  }

  /** What the cloud has without a hash is compared by its bytes, once. */
  async function pull(relPath: string): Promise<void> {
    const expected = cloudAssets.get(relPath)?.sha256;
    const bytes = await cloud.downloadAsset(projectId, relPath);
    const found = await describeBytes(bytes);
    if (expected && expected !== found.sha256) throw new Error(`${relPath} llegó dañado.`);
    if (local.assets.get(relPath)?.sha256 !== found.sha256) {
      await foreign.replaceBytes(relPath, bytes);
      onTaken?.(relPath);
      ledger.pulledAssets.push(relPath);
    }
    ledger.agreeOnAsset(relPath, { ...found, version: (await fs.versionOf(joinPath(folder, relPath))) ?? undefined });
  }

  return {
    async carry({ type, relPath }: Exclude<SyncAction, { type: "blocked" }>): Promise<void> {
      try {
        if (heldBack.size >= MAX_FAILURES) throw new Error("La conexión es demasiado lenta.");
        await (type === "push-asset" ? push(relPath) : pull(relPath));
      } catch (error) {
        if (error instanceof LostConnectionError || signal?.aborted) throw error;
        heldBack.add(relPath.replace(/\.\w+$/, ".json"));
        ledger.blocked.push(blocked(relPath, type === "push-asset" ? "not-sent" : "not-received").item);
      }
    },
    isHeldBack: (relPath: string) => heldBack.has(relPath),
  };
}
