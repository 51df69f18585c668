import {
  blocked,
  conflictBetween,
  type DocumentRecord,
  hasSameBook,
  isDeleted,
  isSoundRecord,
  MANIFEST,
  MAX_RECORD_BYTES,
  manifestFrom,
  mergeManifests,
  missingBlocks,
  nodeIdOf,
  type ProjectManifest,
  type SyncAction,
  type SyncRecord,
  type SyncRecordHeader,
  type SyncState,
  toFileText,
} from "@marlevo/core";
import type { SyncRunNeeds } from "./runProjectSync";
import { saveSafetySnapshot } from "./saveSafetySnapshot";
import { describeText, hashText, type LocalScan } from "./scanLocalProject";
import type { SyncFiles } from "./syncFiles";
import type { SyncLedger } from "./syncLedger";

export interface StepNeeds extends SyncRunNeeds {
  readonly projectId: string;
  readonly files: SyncFiles;
  readonly local: LocalScan;
  readonly cloudRecords: ReadonlyMap<string, SyncRecordHeader>;
  readonly state: SyncState;
  readonly ledger: SyncLedger;
}

/** Carries single records from one side to the other. Whatever is no longer as the plan saw it stays for the next run. */
export function createRecordSteps(needs: StepNeeds) {
  const { projectId, files, local, cloudRecords, state, ledger, cloud, foreign, deviceId, now, onTaken } = needs;

  async function readScanned(relPath: string): Promise<SyncRecord | null> {
    const text = await files.readText(relPath);
    const scanned = local.records.get(relPath);
    if (text !== null && scanned && hashText(text) === scanned.sha256) return recordOf(relPath, text);
    ledger.isUnfinished = true;
    return null;
  }

  function recordOf(relPath: string, payload: string): SyncRecord {
    const { isSound: _, ...header } = describeText(relPath, payload);
    return { ...header, payload, deviceId };
  }

  /** Nothing that was cut off, exchanged or made for another place gets into the folder. */
  async function fetchRecord(relPath: string): Promise<SyncRecord | null> {
    const record = await cloud.getRecord(projectId, relPath);
    if (!record) {
      ledger.isUnfinished = true;
      return null;
    }
    const isWhole = record.relPath === relPath && hashText(record.payload) === record.sha256;
    const isSound = isWhole && isSoundRecord(record.kind, record.payload);
    if (isSound && (relPath !== MANIFEST || readManifest(record).id === projectId)) return record;
    ledger.blocked.push(blocked(relPath, "not-received").item);
    return null;
  }

  async function replace(relPath: string, seen: string | null, text: string): Promise<boolean> {
    const isReplaced = await foreign.replaceText(relPath, seen, text);
    if (isReplaced) onTaken?.(relPath);
    else ledger.isUnfinished = true;
    return isReplaced;
  }

  async function put(record: SyncRecord): Promise<void> {
    const { relPath, sizeBytes } = record;
    ledger.send(relPath, record.sha256);
    await cloud.putRecord(projectId, record);
    ledger.addedBytes += Math.max(0, sizeBytes - (cloudRecords.get(relPath)?.sizeBytes ?? 0));
    ledger.agree(relPath, record, true);
    ledger.pushedRecords.push(relPath);
  }

  /** The cloud takes any write, so what another device has sent since the listing is looked for first. */
  async function push(relPath: string): Promise<void> {
    const record = await readScanned(relPath);
    if (!record) return;
    const listed = cloudRecords.get(relPath);
    const present = listed && (await cloud.getRecord(projectId, relPath));
    if (present?.sha256 === listed?.sha256) await put(record);
    else ledger.isUnfinished = true;
  }

  async function pull(relPath: string): Promise<void> {
    const isNew = !local.records.has(relPath);
    const seen = isNew ? null : await readScanned(relPath);
    if (!isNew && !seen) return;
    const record = await fetchRecord(relPath);
    if (!record) return;
    if (seen && state.records[relPath]?.isOwn) await keepOwn(seen, record);
    if (!(await replace(relPath, seen?.payload ?? null, record.payload))) return;
    if (relPath === MANIFEST) ledger.manifest = readManifest(record);
    ledger.agree(relPath, record);
    ledger.pulledRecords.push(relPath);
  }

  /**
   * What another device sent should have been written on top of our text. Whether it was cannot be told when both wrote to
   * the cloud in the same moment, so words of ours that are missing there stay among the versions.
   */
  async function keepOwn(ours: SyncRecord, theirs: SyncRecord): Promise<void> {
    if (ours.kind !== "doc") return;
    const [mine, other] = [ours, theirs].map(({ payload }) => JSON.parse(payload) as DocumentRecord);
    if (!mine || !other || missingBlocks(other.content, mine.content).length === 0) return;
    await saveSafetySnapshot(
      foreign,
      nodeIdOf(ours.relPath),
      ours.payload,
      "Antes de recibir cambios de otro equipo",
      now(),
    );
  }

  /** The outlines of both sides, node by node. When the cloud's holds all that is here, it is taken as it is. */
  async function merge(): Promise<void> {
    const here = await readScanned(MANIFEST);
    const there = here && (await fetchRecord(MANIFEST));
    if (!here || !there) return;
    const [ours, theirs] = withWriting(readManifest(here), readManifest(there));
    // Words are counted without a new revision: the counts of a side that has nothing new must not travel back.
    const isOursOld = state.records[MANIFEST]?.baseSha256 === here.sha256;
    const sides = isOursOld ? { local: theirs, cloud: ours } : { local: ours, cloud: theirs };
    const { merged } = mergeManifests({ ...sides, now: now() });
    const isTheirs = theirs.rev > ours.rev && hasSameBook(merged, theirs);
    const record = isTheirs ? there : recordOf(MANIFEST, toFileText(merged));
    if (record.sizeBytes > MAX_RECORD_BYTES) {
      ledger.blocked.push(blocked(MANIFEST, "record-too-large").item);
      return;
    }
    if (!(await replace(MANIFEST, here.payload, record.payload))) return;
    ledger.manifest = readManifest(record);
    if (isTheirs) {
      ledger.agree(MANIFEST, record);
      ledger.pulledRecords.push(MANIFEST);
    } else {
      ledger.mergedManifest = true;
      await put(record);
    }
  }

  /**
   * Who writes on in a scene does not know that it was thrown away elsewhere. Its node does not change by that, so it takes
   * the time of a text that the other side has not seen.
   */
  function withWriting(ours: ProjectManifest, theirs: ProjectManifest): readonly [ProjectManifest, ProjectManifest] {
    const writtenHere = (path: string) => {
      const [text, base] = [local.records.get(path), state.records[path]];
      return base?.isOwn || text?.sha256 !== base?.baseSha256 ? text?.updatedAt : undefined;
    };
    const writtenThere = (path: string) => {
      const text = cloudRecords.get(path);
      return text?.sha256 !== state.records[path]?.baseSha256 ? text?.updatedAt : undefined;
    };
    return [withTimes(ours, theirs, writtenHere), withTimes(theirs, ours, writtenThere)];
  }

  async function recordConflict(relPath: string): Promise<void> {
    const here = await readScanned(relPath);
    const there = here && (await fetchRecord(relPath));
    if (!here || !there) return;
    const conflict = conflictBetween(here, there, ledger.manifest, ledger.syncedAt);
    await files.saveConflict(conflict);
    ledger.conflicts.push(conflict);
  }

  return async ({ type, relPath }: Exclude<SyncAction, { type: "blocked" }>): Promise<void> => {
    if (type === "push-record") await push(relPath);
    else if (type === "pull-record") await pull(relPath);
    else if (type === "merge-manifest") await merge();
    else if (type === "conflict") await recordConflict(relPath);
  };
}

/** Only for what the other side has deleted: anywhere else the time of a text says nothing about the outline. */
function withTimes(
  side: ProjectManifest,
  other: ProjectManifest,
  writtenAt: (path: string) => string | undefined,
): ProjectManifest {
  const deleted = new Set(other.binder.filter(isDeleted).map(({ id }) => id));
  const binder = side.binder.map((node) => {
    const time = deleted.has(node.id) && !isDeleted(node) && writtenAt(`docs/${node.id}.json`);
    return time && time > node.updatedAt ? { ...node, updatedAt: time } : node;
  });
  return { ...side, binder };
}

function readManifest({ payload }: SyncRecord): ProjectManifest {
  return manifestFrom(payload);
}
