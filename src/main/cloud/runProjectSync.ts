import {
  blocked,
  type CloudSyncPort,
  compareRecency,
  conflictBetween,
  type FileSystemPort,
  type ForeignFiles,
  hasSameBook,
  isSoundRecord,
  isSyncableAssetPath,
  isSyncableRecordPath,
  joinPath,
  MANIFEST,
  MAX_RECORD_BYTES,
  mergeManifests,
  mimeForAssetExt,
  type ProjectManifest,
  parseAssetBinPath,
  planSync,
  type SyncAction,
  type SyncBlockedItem,
  type SyncConflict,
  type SyncedAsset,
  type SyncedRecord,
  type SyncRecord,
  type SyncRecordHeader,
  type SyncResult,
  toFileText,
} from "@marlevo/core";
import { LostConnectionError } from "./cloudHttp";
import { runPool } from "./runPool";
import { describeBytes, describeText, hashText, scanLocalProject } from "./scanLocalProject";
import { createSyncFiles } from "./syncFiles";

export interface SyncProgress {
  readonly completed: number;
  readonly total: number;
  readonly phase: "scan" | "sync" | "finalize";
}

export interface SyncRunNeeds {
  readonly fs: FileSystemPort;
  readonly folder: string;
  /** The store's way for texts from elsewhere: in line with the author's saves, and never without a copy. */
  readonly foreign: ForeignFiles;
  readonly cloud: CloudSyncPort;
  readonly uid: string;
  readonly deviceId: string;
  /** For a folder that holds no project yet. */
  readonly projectId?: string;
  readonly now: () => Date;
  readonly onProgress?: (progress: SyncProgress) => void;
  /** Looked at between two steps, never inside one. */
  readonly signal?: AbortSignal;
}

export interface SyncRun {
  readonly result: SyncResult;
  /** What the run wrote into the folder. */
  readonly taken: readonly string[];
  /** Something changed meanwhile, here or in the cloud. Another run takes it along. */
  readonly isUnfinished: boolean;
}

const ASSET_LANES = 4;
const RECORD_LANES = 6;
/** On a line too slow for pictures the texts must still get their turn. */
const MAX_ASSET_FAILURES = 3;

/** One whole sync of a project's folder with the cloud: reads both sides, lets the plan decide, and carries it out. */
export async function runProjectSync(needs: SyncRunNeeds): Promise<SyncRun> {
  const { fs, folder, foreign, cloud, uid, deviceId, now, onProgress = () => {}, signal } = needs;
  const files = createSyncFiles(fs, folder);
  const syncedAt = now().toISOString();
  onProgress({ completed: 0, total: 0, phase: "scan" });

  const manifestText = await files.readText(MANIFEST);
  let manifest = manifestText === null ? null : readManifestText(manifestText);
  const projectId = manifest?.id ?? needs.projectId;
  if (!projectId) throw new Error("No se puede sincronizar un proyecto sin project.json válido ni projectId.");
  const state = await files.loadState({ projectId, deviceId, uid });
  const local = await scanLocalProject(fs, folder, state.assets);
  signal?.throwIfAborted();

  const [quota, projects, headers, assetRefs] = await Promise.all([
    cloud.getQuota(),
    cloud.listProjects(),
    cloud.listRecordHeaders(projectId),
    cloud.listAssets(projectId),
  ]);
  const cloudRecords = byPath(headers.filter(({ relPath }) => isSyncableRecordPath(relPath)));
  const cloudAssets = byPath(assetRefs.filter(({ relPath }) => isSyncableAssetPath(relPath)));
  const isNewCloudProject = !projects.some((project) => project.projectId === projectId && !project.deletedAt);
  const sides = { localRecords: local.records, cloudRecords, localAssets: local.assets, cloudAssets };
  const plan = planSync({ ...sides, state, quota, isNewCloudProject });

  const records: Record<string, SyncedRecord> = { ...state.records };
  const assets: Record<string, SyncedAsset> = { ...state.assets };
  const pushedRecords: string[] = [];
  const pulledRecords: string[] = [];
  const pushedAssets: string[] = [];
  const pulledAssets: string[] = [];
  const conflicts: SyncConflict[] = [];
  const blockedItems: SyncBlockedItem[] = [];
  const settled = new Set<string>();
  const heldBack = new Set<string>();
  let addedBytes = 0;
  let mergedManifest = false;
  let isUnfinished = false;

  function agree(relPath: string, { rev, sha256 }: Pick<SyncRecordHeader, "rev" | "sha256">): void {
    records[relPath] = { baseRev: rev, baseSha256: sha256, syncedAt };
    settled.add(relPath);
  }

  /** null when the file has changed since the scan; then it waits for the next run. */
  async function readScanned(relPath: string): Promise<SyncRecord | null> {
    const text = await files.readText(relPath);
    const scanned = local.records.get(relPath);
    if (text !== null && scanned && hashText(text) === scanned.sha256) return recordOf(scanned, text);
    isUnfinished = true;
    return null;
  }

  function recordOf(
    { relPath, kind, rev, updatedAt, deletedAt, sha256, sizeBytes }: Omit<SyncRecordHeader, "deviceId">,
    payload: string,
  ): SyncRecord {
    return { relPath, kind, rev, updatedAt, deletedAt, sha256, sizeBytes, payload, deviceId };
  }

  /** Nothing that was cut off, exchanged or made for another place gets into the folder. */
  async function fetchRecord(relPath: string): Promise<SyncRecord | null> {
    const record = await cloud.getRecord(projectId as string, relPath);
    if (!record) {
      isUnfinished = true;
      return null;
    }
    const isWhole = record.relPath === relPath && hashText(record.payload) === record.sha256;
    const isOurs = relPath !== MANIFEST || readManifestText(record.payload).id === projectId;
    if (isWhole && isSoundRecord(record.kind, record.payload) && isOurs) return record;
    blockedItems.push(blocked(relPath, "transfer-failed").item);
    return null;
  }

  async function put(record: SyncRecord): Promise<void> {
    await cloud.putRecord(projectId as string, record);
    addedBytes += Math.max(0, record.sizeBytes - (cloudRecords.get(record.relPath)?.sizeBytes ?? 0));
    agree(record.relPath, record);
    pushedRecords.push(record.relPath);
  }

  async function pushRecord(relPath: string): Promise<void> {
    const record = await readScanned(relPath);
    if (!record) return;
    // The cloud takes any write, so what another device has sent since the listing is looked for first.
    const listed = cloudRecords.get(relPath);
    const present = listed && (await cloud.getRecord(projectId as string, relPath));
    if (present?.sha256 !== listed?.sha256) isUnfinished = true;
    else await put(record);
  }

  async function pullRecord(relPath: string): Promise<void> {
    const seen = local.records.has(relPath) ? await readScanned(relPath) : null;
    if (local.records.has(relPath) && !seen) return;
    const record = await fetchRecord(relPath);
    if (!record) return;
    if (!(await foreign.replaceText(relPath, seen?.payload ?? null, record.payload))) {
      isUnfinished = true;
      return;
    }
    if (relPath === MANIFEST) manifest = readManifestText(record.payload);
    agree(relPath, record);
    pulledRecords.push(relPath);
  }

  /** The outline of both sides, node by node. When the cloud's holds all that is here, it is taken as it is. */
  async function mergeOutlines(): Promise<void> {
    const here = await readScanned(MANIFEST);
    const there = here && (await fetchRecord(MANIFEST));
    if (!here || !there) return;
    const [ours, theirs] = [readManifestText(here.payload), readManifestText(there.payload)];
    const isOursOld = state.records[MANIFEST]?.baseSha256 === here.sha256;
    // Counts of words change without a revision: those of a side that has nothing new must not travel back.
    const sidesOfMerge = isOursOld ? { local: theirs, cloud: ours } : { local: ours, cloud: theirs };
    const { merged } = mergeManifests({ ...sidesOfMerge, now: now() });
    const isTaken = compareRecency(theirs, ours) > 0 && theirs.rev > ours.rev && hasSameBook(merged, theirs);
    const text = isTaken ? there.payload : toFileText(merged);
    const record = recordOf(describeText(MANIFEST, text), text);
    if (record.sizeBytes > MAX_RECORD_BYTES) {
      blockedItems.push(blocked(MANIFEST, "record-too-large").item);
      return;
    }
    if (!(await foreign.replaceText(MANIFEST, here.payload, text))) {
      isUnfinished = true;
      return;
    }
    manifest = readManifestText(text);
    if (isTaken) {
      agree(MANIFEST, record);
      pulledRecords.push(MANIFEST);
      return;
    }
    mergedManifest = true;
    await put(record);
  }

  async function recordConflict(relPath: string): Promise<void> {
    const here = await readScanned(relPath);
    const there = here && (await fetchRecord(relPath));
    if (!here || !there) return;
    const conflict = conflictBetween(here, there, manifest, syncedAt);
    await files.saveConflict(conflict);
    conflicts.push(conflict);
  }

  async function pushAsset(relPath: string): Promise<void> {
    const scanned = local.assets.get(relPath);
    const parts = parseAssetBinPath(relPath);
    if (!scanned || !parts) return;
    const { sha256, sizeBytes, version } = scanned;
    const ref = { relPath, ...parts, mime: mimeForAssetExt(parts.ext), sizeBytes, sha256, updatedAt: syncedAt };
    await cloud.uploadAsset(projectId as string, ref, await fs.readBytes(joinPath(folder, relPath)));
    assets[relPath] = { sha256, sizeBytes, syncedAt, version };
    addedBytes += sizeBytes;
    pushedAssets.push(relPath);
  }

  async function pullAsset(relPath: string): Promise<void> {
    const listed = cloudAssets.get(relPath);
    if (!listed) return;
    const bytes = await cloud.downloadAsset(projectId as string, relPath);
    const found = await describeBytes(bytes);
    if (listed.sha256 !== "" && listed.sha256 !== found.sha256) throw new Error("El archivo llegó dañado.");
    if (local.assets.get(relPath)?.sha256 !== found.sha256) {
      await foreign.replaceBytes(relPath, bytes);
      pulledAssets.push(relPath);
    }
    const version = (await fs.versionOf(joinPath(folder, relPath))) ?? undefined;
    assets[relPath] = { ...found, syncedAt, version };
  }

  /** A picture that does not get through keeps back its own record, and no text. */
  async function carryAsset({ type, relPath }: Step): Promise<void> {
    try {
      if (heldBack.size >= MAX_ASSET_FAILURES) throw new Error("La conexión es demasiado lenta.");
      await (type === "push-asset" ? pushAsset(relPath) : pullAsset(relPath));
    } catch (error) {
      if (error instanceof LostConnectionError || signal?.aborted) throw error;
      heldBack.add(relPath.replace(/\.\w+$/, ".json"));
      blockedItems.push(blocked(relPath, "transfer-failed").item);
    }
  }

  async function carryRecord({ type, relPath }: Step): Promise<void> {
    if (heldBack.has(relPath)) return;
    if (type === "push-record") await pushRecord(relPath);
    else if (type === "pull-record") await pullRecord(relPath);
    else if (type === "merge-manifest") await mergeOutlines();
    else await recordConflict(relPath);
  }

  const assetSteps: Step[] = [];
  const recordSteps: Step[] = [];
  for (const action of plan) {
    if (action.type === "blocked") blockedItems.push(action.item);
    else if (action.type.endsWith("-asset")) assetSteps.push(action);
    else if (action.type !== "skip-unchanged") recordSteps.push(action);
    else if (isSyncableAssetPath(action.relPath)) {
      const known = local.assets.get(action.relPath);
      if (known)
        assets[known.relPath] = { sha256: known.sha256, sizeBytes: known.sizeBytes, syncedAt, version: known.version };
    } else {
      const known = local.records.get(action.relPath);
      if (known) agree(known.relPath, known);
    }
  }

  const total = assetSteps.length + recordSteps.length;
  let completed = 0;
  const carry = (steps: readonly Step[], lanes: number, work: (step: Step) => Promise<void>) =>
    runPool(steps, lanes, async (step) => {
      signal?.throwIfAborted();
      await work(step);
      onProgress({ completed: ++completed, total, phase: "sync" });
    });

  /** Two devices can look at the same moment and write one after the other. Whose text did not stay meets the other's as a conflict. */
  async function checkPushed(): Promise<void> {
    if (pushedRecords.length === 0) return;
    const present = byPath(await cloud.listRecordHeaders(projectId as string));
    for (const relPath of pushedRecords) {
      if (present.get(relPath)?.sha256 === records[relPath]?.baseSha256) continue;
      const before = state.records[relPath];
      if (before) records[relPath] = before;
      else delete records[relPath];
      isUnfinished = true;
    }
  }

  if (total > 0) onProgress({ completed, total, phase: "sync" });
  let lastSyncedAt = state.lastSyncedAt;
  try {
    await carry(assetSteps, ASSET_LANES, carryAsset);
    const outline = recordSteps.filter(({ relPath }) => relPath === MANIFEST);
    await carry(
      recordSteps.filter((step) => !outline.includes(step)),
      RECORD_LANES,
      carryRecord,
    );
    await carry(outline, 1, carryRecord);
    onProgress({ completed, total, phase: "finalize" });
    await checkPushed();
    lastSyncedAt = syncedAt;
  } finally {
    // Also after a failure: what both sides agree on by now must not come up as a conflict later.
    await files.saveState({ ...state, lastSyncedAt, records, assets });
  }
  for (const { id, relPath } of await files.listConflicts()) if (settled.has(relPath)) await files.removeConflict(id);

  if (manifest && !blockedItems.some(({ reason }) => reason === "project-limit-reached")) {
    const { title, language, schemaVersion, rev: manifestRev, deletedAt } = manifest;
    const assetBytes = Object.values(assets).reduce((sum, { sizeBytes }) => sum + sizeBytes, 0);
    const summary = { projectId, title, language, schemaVersion, manifestRev, deletedAt, assetBytes };
    await cloud.upsertProjectSummary({ ...summary, updatedAt: syncedAt, lastDeviceId: deviceId });
    if (isNewCloudProject && addedBytes === 0) {
      const synced = [...local.records.values()].filter(({ relPath }) => records[relPath]);
      addedBytes = synced.reduce((sum, { sizeBytes }) => sum + sizeBytes, assetBytes);
    }
    if (addedBytes > 0 || isNewCloudProject) {
      const projectCount = quota.syncedProjectCount + (isNewCloudProject ? 1 : 0);
      await cloud.updateQuotaUsage(quota.usedBytes + addedBytes, projectCount);
    }
  }

  return {
    result: {
      projectId,
      syncedAt,
      pushedRecords,
      pulledRecords,
      pushedAssets,
      pulledAssets,
      mergedManifest,
      conflicts,
      blocked: blockedItems,
    },
    taken: [...pulledRecords, ...pulledAssets, ...(mergedManifest ? [MANIFEST] : [])],
    isUnfinished,
  };
}

type Step = Exclude<SyncAction, { type: "blocked" }>;

function byPath<T extends { readonly relPath: string }>(items: readonly T[]): ReadonlyMap<string, T> {
  return new Map(items.map((item) => [item.relPath, item]));
}

function readManifestText(text: string): ProjectManifest {
  return JSON.parse(text);
}
