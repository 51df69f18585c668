import {
  type CloudProjectSummary,
  type CloudSyncPort,
  type FileSystemPort,
  type ForeignFiles,
  isSoundRecord,
  isSyncableAssetPath,
  isSyncableRecordPath,
  MANIFEST,
  manifestFrom,
  nodeIdOf,
  ProjectAwayError,
  type ProjectManifest,
  planSync,
  type SyncAction,
  type SyncRecordHeader,
  type SyncResult,
  titleForRecord,
  toFileText,
  touch,
  withArrived,
  withUnsentScenes,
} from "@marlevo/core";
import { createAgreedTexts } from "./agreedTexts";
import { createAssetSteps } from "./assetSteps";
import { keepArrived } from "./keepArrived";
import { createPicturesInUse } from "./picturesInUse";
import { createRecordSteps } from "./recordSteps";
import { runPool } from "./runPool";
import { type ReadRecords, scanLocalProject } from "./scanLocalProject";
import { createSyncFiles } from "./syncFiles";
import { createSyncLedger } from "./syncLedger";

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
  /** Of the runs before, in the same folder. */
  readonly read?: ReadRecords;
  /** For a download: what lies in the folder came from the cloud, and nobody writes there. */
  readonly projectId?: string;
  readonly now: () => Date;
  readonly onProgress?: (progress: SyncProgress) => void;
  /** A file of the folder was written from the cloud's. */
  readonly onTaken?: (relPath: string) => void;
  /** Looked at between two steps, never inside one. */
  readonly signal?: AbortSignal;
}

export interface SyncRun {
  readonly result: SyncResult;
  /** Something changed meanwhile, here or in the cloud. Another run takes it along. */
  readonly isUnfinished: boolean;
  /** What the cloud's summary of the book says now. Once it says something else, another device has sent something. */
  readonly summary: CloudProjectSummary | undefined;
}

const ASSET_LANES = 4;
const RECORD_LANES = 6;

/** One whole sync of a project's folder with the cloud: reads both sides, lets the plan decide, and carries it out. */
export async function runProjectSync(needs: SyncRunNeeds): Promise<SyncRun> {
  const { fs, folder, cloud, uid, deviceId, now, onProgress = () => {}, signal } = needs;
  const files = createSyncFiles(fs, folder);
  const agreed = createAgreedTexts(fs, folder);
  const syncedAt = now().toISOString();
  onProgress({ completed: 0, total: 0, phase: "scan" });

  const manifest = needs.projectId ? null : readManifest(await files.readText(MANIFEST));
  const projectId = needs.projectId ?? manifest?.id;
  if (!projectId) throw (await fs.isDirectory(folder)) ? new Error(OUTLINE_DAMAGED) : new ProjectAwayError();
  const stored = await files.loadState({ projectId, deviceId, uid });
  const scan = await scanLocalProject(fs, folder, stored.assets, needs.read);
  signal?.throwIfAborted();

  const [quota, projects, headers, assetRefs] = await Promise.all([
    cloud.getQuota(),
    cloud.listProjects(),
    cloud.listRecordHeaders(projectId),
    cloud.listAssets(projectId),
  ]);
  const cloudRecords = byPath(headers.filter(({ relPath }) => isSyncableRecordPath(relPath)));
  const state = withArrived(stored, cloudRecords, syncedAt);
  const cloudAssets = byPath(assetRefs.filter(({ relPath }) => isSyncableAssetPath(relPath)));
  const listed = projects.find((project) => project.projectId === projectId && !project.deletedAt);
  const isNewCloudProject = listed === undefined;
  const local = needs.projectId ? await keepArrived(fs, folder, scan, { cloudRecords, cloudAssets }, state) : scan;
  const sides = { localRecords: local.records, cloudRecords, localAssets: local.assets, cloudAssets };
  const plan = planSync({ ...sides, state, quota, isNewCloudProject });

  const ledger = createSyncLedger(state, syncedAt, manifest);
  const stepNeeds = { ...needs, projectId, files, agreed, local, cloudRecords, cloudAssets, state, ledger };
  const assets = createAssetSteps(stepNeeds);
  const pictures = createPicturesInUse(stepNeeds);
  const carryRecord = createRecordSteps(stepNeeds, pictures);
  const steps: Step[] = [];
  for (const action of plan) {
    if (action.type === "blocked") ledger.blocked.push(action.item);
    else if (action.type === "skip-unchanged") await confirm(action.relPath);
    else steps.push(action);
  }

  async function confirm(relPath: string): Promise<void> {
    const [record, asset] = [local.records.get(relPath), local.assets.get(relPath)];
    if (asset) ledger.agreeOnAsset(relPath, asset);
    if (!record) return;
    ledger.agree(relPath, record);
    await agreed.keep(relPath, record.sha256);
  }

  const total = steps.length;
  let completed = 0;
  const carry = (isMeant: (step: Step) => boolean, lanes: number, work: (step: Step) => Promise<void>) =>
    runPool(steps.filter(isMeant), lanes, async (step) => {
      signal?.throwIfAborted();
      if (!assets.isHeldBack(step.relPath)) await work(step);
      onProgress({ completed: ++completed, total, phase: "sync" });
    });

  /**
   * What another device has put on top of ours in the meantime has a higher revision. Anything else was written beside it by
   * one that does not look before it writes, and meets our text as a conflict.
   */
  async function checkPushed(): Promise<void> {
    if (ledger.pushedRecords.length === 0) return;
    const present = byPath(await cloud.listRecordHeaders(projectId as string));
    for (const relPath of ledger.pushedRecords) {
      const { sha256, rev = 0 } = present.get(relPath) ?? {};
      if (sha256 !== ledger.hashOf(relPath) && rev <= ledger.revOf(relPath)) ledger.takeBack(relPath);
    }
    const isNews = ({ relPath, sha256 }: SyncRecordHeader) =>
      sha256 !== ledger.hashOf(relPath) && sha256 !== cloudRecords.get(relPath)?.sha256;
    if ([...present.values()].some(isNews)) ledger.isUnfinished = true; // our summary will hide that it came
  }

  /** The next run sends the outline with the marks. */
  async function markLongScenes(): Promise<void> {
    const scenes = new Map(
      ledger.blocked.flatMap(({ relPath, reason }) => {
        const [here, there] = [local.records.get(relPath), cloudRecords.get(relPath)];
        const isOlderThere = reason === "record-too-large" && here?.kind === "doc" && there;
        return isOlderThere ? [[nodeIdOf(relPath), { rev: here.rev, cloudRev: there.rev }]] : [];
      }),
    );
    const text = scenes.size > 0 ? await files.readText(MANIFEST) : null;
    const outline = readManifest(text);
    const marked = outline && withUnsentScenes(outline, scenes);
    if (!marked || marked === outline) return;
    if (await needs.foreign.replaceText(MANIFEST, text, toFileText(touch(marked, now())))) needs.onTaken?.(MANIFEST);
    ledger.isUnfinished = true;
  }

  /**
   * Tells the other devices that there is something new. A book is in the account's list once its outline is up: without it
   * nobody could open it. The account's usage only ever grows, by what went up, also in runs that broke off.
   */
  async function report(): Promise<CloudProjectSummary | undefined> {
    if (!ledger.manifest || ledger.hashOf(MANIFEST) === undefined) return listed;
    const isTold = ledger.addedBytes === 0 && !ledger.hasSent();
    if (listed && isTold && listed.updatedAt >= (state.lastSentAt ?? "")) return listed;
    const { title, language, schemaVersion, rev: manifestRev, deletedAt } = ledger.manifest;
    const assetBytes = ledger.assetBytes();
    const summary = {
      projectId: projectId as string,
      title,
      language,
      schemaVersion,
      manifestRev,
      deletedAt,
      assetBytes,
      updatedAt: syncedAt,
      lastDeviceId: deviceId,
    };
    if (isNewCloudProject) {
      const synced = [...local.records.values()].filter(({ relPath }) => ledger.hashOf(relPath));
      ledger.addedBytes = synced.reduce((sum, { sizeBytes }) => sum + sizeBytes, assetBytes);
    }
    await cloud.upsertProjectSummary(summary);
    if (ledger.addedBytes === 0 && !isNewCloudProject) return summary;
    const living = projects.filter(({ deletedAt }) => !deletedAt).length;
    const projectCount = quota.syncedProjectCount + (isNewCloudProject ? 1 : 0);
    await cloud.updateQuotaUsage(quota.usedBytes + ledger.addedBytes, Math.max(projectCount, living));
    ledger.addedBytes = 0;
    return summary;
  }

  if (total > 0) onProgress({ completed, total, phase: "sync" });
  let lastSyncedAt = state.lastSyncedAt;
  try {
    const isAsset = ({ type }: Step) => type.endsWith("-asset");
    await carry(isAsset, ASSET_LANES, assets.carry);
    await carry((step) => !isAsset(step) && step.relPath !== MANIFEST, RECORD_LANES, carryRecord);
    await carry(({ relPath }) => relPath === MANIFEST, 1, carryRecord);
    onProgress({ completed, total, phase: "finalize" });
    await checkPushed();
    lastSyncedAt = syncedAt;
  } finally {
    // Also after a failure: what both sides agree on by now must not come up as a conflict later.
    await files.saveState(ledger.stateAt(lastSyncedAt, lastSyncedAt === syncedAt ? 0 : ledger.addedBytes));
  }
  await agreed.forgetOthers(ledger.hashes());
  for (const { id, relPath } of await files.listConflicts()) {
    if (ledger.settled.has(relPath)) await files.removeConflict(id);
  }
  await markLongScenes();
  await pictures.bringBack();
  const summary = await report().catch(async (error) => {
    await files.saveState(ledger.stateAt(lastSyncedAt, ledger.addedBytes));
    throw error;
  });

  const { pushedRecords, pulledRecords, pushedAssets, pulledAssets, mergedManifest, conflicts } = ledger;
  const blocked = ledger.blocked.map((item) => ({ ...item, title: titleOf(item.relPath, ledger.manifest) }));
  const transferred = { pushedRecords, pulledRecords, pushedAssets, pulledAssets };
  return {
    result: { projectId, syncedAt, ...transferred, mergedManifest, conflicts, blocked },
    isUnfinished: ledger.isUnfinished,
    summary,
  };
}

/** Other files have none. */
function titleOf(relPath: string, manifest: ProjectManifest | null): string | undefined {
  const { title } = titleForRecord(relPath, manifest);
  return title === relPath ? undefined : title;
}

type Step = Exclude<SyncAction, { type: "blocked" }>;

function byPath<T extends { readonly relPath: string }>(items: readonly T[]): ReadonlyMap<string, T> {
  return new Map(items.map((item) => [item.relPath, item]));
}

export const OUTLINE_DAMAGED =
  "La lista de escenas del proyecto falta o está dañada. Cerrá el proyecto y volvé a abrirlo para recuperar su última copia.";

function readManifest(text: string | null): ProjectManifest | null {
  if (text === null) return null;
  if (isSoundRecord("manifest", text)) return manifestFrom(text);
  throw new Error(OUTLINE_DAMAGED);
}
