import { isRec } from "../record/storedValues";
import type { ProjectManifest } from "../store/records";
import type { SyncRecord } from "./cloudSyncPort";
import { MANIFEST } from "./planSync";
import type { SyncConflict } from "./syncConflict";
import { classifyRecordPath, encodeRecordKey } from "./syncPaths";

/** Two texts that came from the same one, for the author to decide. */
export function conflictBetween(
  local: SyncRecord,
  cloud: SyncRecord,
  manifest: ProjectManifest | null,
  detectedAt: string,
): SyncConflict {
  const { relPath, kind } = local;
  return {
    id: encodeRecordKey(relPath),
    relPath,
    kind,
    ...titleForRecord(relPath, manifest),
    localRev: local.rev,
    localUpdatedAt: local.updatedAt,
    localSha256: local.sha256,
    localPayload: local.payload,
    cloudRev: cloud.rev,
    cloudUpdatedAt: cloud.updatedAt,
    cloudSha256: cloud.sha256,
    cloudPayload: cloud.payload,
    cloudDeviceId: cloud.deviceId,
    detectedAt,
  };
}

/**
 * null for a file that is damaged or names another place than its own: a project may come from someone else,
 * and settling a conflict writes where it says.
 */
export function readConflict(stored: unknown, fileName: string): SyncConflict | null {
  if (!isRec(stored) || typeof stored.relPath !== "string") return null;
  const { relPath } = stored;
  const kind = classifyRecordPath(relPath);
  const id = encodeRecordKey(relPath);
  const isInPlace = kind !== null && `${id}.json` === fileName && stored.id === id && stored.kind === kind;
  const isWhole = TEXTS.every((field) => typeof stored[field] === "string");
  const hasRevs = typeof stored.localRev === "number" && typeof stored.cloudRev === "number";
  const isOfItsScene = stored.nodeId === (kind === "doc" ? nodeIdOf(relPath) : undefined);
  return isInPlace && isWhole && hasRevs && isOfItsScene ? (stored as unknown as SyncConflict) : null;
}

const TEXTS = ["title", "localPayload", "cloudPayload", "localUpdatedAt", "cloudUpdatedAt", "detectedAt"];

/** What the author reads in the place of a path. */
export function titleForRecord(
  relPath: string,
  manifest: ProjectManifest | null,
): { readonly title: string; readonly nodeId?: string } {
  if (relPath === MANIFEST) return { title: manifest?.title ?? "Estructura del proyecto (Binder)" };
  if (classifyRecordPath(relPath) !== "doc") return { title: relPath };
  const nodeId = nodeIdOf(relPath);
  return { title: manifest?.binder.find((node) => node.id === nodeId)?.title ?? nodeId, nodeId };
}

/** Of the scene whose text lies there. */
export function nodeIdOf(relPath: string): string {
  return relPath.slice("docs/".length, -".json".length);
}
