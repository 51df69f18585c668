import {
  blocked,
  conflictBetween,
  type DocumentRecord,
  isMadeFrom,
  isSoundRecord,
  joinRecords,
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
  scenesWrittenOn,
  toFileText,
  withSave,
} from "@marlevo/core";
import type { AgreedTexts } from "./agreedTexts";
import { LostConnectionError } from "./cloudHttp";
import type { PicturesInUse } from "./picturesInUse";
import type { SyncRunNeeds } from "./runProjectSync";
import { saveSafetySnapshot } from "./saveSafetySnapshot";
import { describeText, hashText, type LocalScan } from "./scanLocalProject";
import type { SyncFiles } from "./syncFiles";
import type { SyncLedger } from "./syncLedger";

const MAX_REFUSALS = 3;

export interface StepNeeds extends SyncRunNeeds {
  readonly projectId: string;
  readonly files: SyncFiles;
  readonly agreed: AgreedTexts;
  readonly local: LocalScan;
  readonly cloudRecords: ReadonlyMap<string, SyncRecordHeader>;
  readonly state: SyncState;
  readonly ledger: SyncLedger;
}

/** Carries single records from one side to the other. Whatever is no longer as the plan saw it stays for the next run. */
export function createRecordSteps(needs: StepNeeds, pictures: PicturesInUse) {
  const { projectId, files, agreed, local, cloudRecords, state, ledger } = needs;
  const { cloud, foreign, deviceId, now, onTaken, signal } = needs;
  const sides = { localRecords: local.records, cloudRecords, state };
  let refusals = 0;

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

  /** On top of what was `seen` in the cloud. Where another device was faster, the next run joins both. */
  async function put(record: SyncRecord, seen: SyncRecord | null): Promise<void> {
    const { relPath, sizeBytes } = record;
    await agreed.write(record);
    ledger.send(relPath, record.sha256);
    // Also for a start after a crash: taken for new once more, it would undo what another device has made of it.
    if (relPath === MANIFEST) await files.saveState(ledger.stateAt(state.lastSyncedAt, ledger.addedBytes));
    try {
      if (!(await cloud.putRecord(projectId, record, seen))) {
        ledger.isUnfinished = true;
        return;
      }
    } catch (error) {
      // One text that the cloud won't have keeps no other away. When it takes none, that is the news.
      if (error instanceof LostConnectionError || signal?.aborted || ++refusals >= MAX_REFUSALS) throw error;
      ledger.blocked.push(blocked(relPath, "not-sent").item);
      return;
    }
    ledger.addedBytes += Math.max(0, sizeBytes - (cloudRecords.get(relPath)?.sizeBytes ?? 0));
    ledger.agree(relPath, record, true);
    ledger.pushedRecords.push(relPath);
  }

  /** Our text now holds theirs too, so theirs is the last that both had, even if ours never gets there. */
  async function putJoined(joined: SyncRecord, theirs: SyncRecord): Promise<void> {
    await agreed.write(theirs);
    ledger.agree(theirs.relPath, theirs);
    await put(joined, theirs);
  }

  /** What another device has sent since the listing is looked for first. */
  async function push(relPath: string): Promise<void> {
    const record = await readScanned(relPath);
    if (!record) return;
    const listed = cloudRecords.get(relPath);
    const present = listed ? await cloud.getRecord(projectId, relPath) : null;
    pictures.look("here", record.payload, present?.payload);
    if (present?.sha256 !== listed?.sha256) ledger.isUnfinished = true;
    else if (relPath === MANIFEST && present && hasUnreadScenes(record, present)) await merge();
    else await put(record, present);
  }

  /** The outline that goes up would throw away what another device has written meanwhile. */
  function hasUnreadScenes(ours: SyncRecord, theirs: SyncRecord): boolean {
    const isSound = isSoundRecord("manifest", theirs.payload);
    return isSound && scenesWrittenOn(readManifest(ours).binder, readManifest(theirs).binder, sides).size > 0;
  }

  async function pull(relPath: string): Promise<void> {
    const isNew = !local.records.has(relPath);
    const seen = isNew ? null : await readScanned(relPath);
    if (!isNew && !seen) return;
    const record = await fetchRecord(relPath);
    if (!record) return;
    if (seen && state.records[relPath]?.isOwn) await keepOwn(seen, record);
    if (!(await replace(relPath, seen?.payload ?? null, record.payload))) return;
    pictures.look("there", record.payload, seen?.payload);
    await agreed.write(record);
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
    const [mine, other] = [ours.payload, theirs.payload].map(readScene);
    if (!mine || !other || missingBlocks(other.content, mine.content).length === 0) return;
    await saveSafetySnapshot(
      foreign,
      nodeIdOf(ours.relPath),
      ours.payload,
      "Antes de recibir cambios de otro equipo",
      now(),
    );
  }

  /** What both sides have made of the outline that they last agreed on. When the cloud's holds all that is here, it is taken as it is. */
  async function merge(): Promise<void> {
    const here = await readScanned(MANIFEST);
    const there = here && (await fetchRecord(MANIFEST));
    if (!here || !there) return;
    const [ours, theirs] = [readManifest(here), readManifest(there)];
    const base = await lastOutline(theirs);
    const before = base && toFileText(base);
    pictures.look("here", here.payload, before ?? there.payload);
    pictures.look("there", there.payload, before ?? here.payload);
    const writtenOn = scenesWrittenOn(ours.binder, theirs.binder, sides);
    const { merged } = mergeManifests({ base, local: ours, cloud: theirs, writtenOn, now: now() });
    const isTheirs = merged === theirs;
    const record = isTheirs ? there : recordOf(MANIFEST, toFileText(withSave(merged, merged.rev)));
    if (record.sizeBytes > MAX_RECORD_BYTES) {
      ledger.blocked.push(blocked(MANIFEST, "record-too-large").item);
      return;
    }
    if (!(await replace(MANIFEST, here.payload, record.payload))) return;
    ledger.manifest = readManifest(record);
    if (isTheirs) {
      await agreed.write(record);
      ledger.agree(MANIFEST, record);
      ledger.pulledRecords.push(MANIFEST);
    } else {
      ledger.mergedManifest = true;
      await putJoined(record, there);
    }
  }

  /** The one that both sides were made from. The last one may have gone out without an answer. */
  async function lastOutline(theirs: ProjectManifest): Promise<ProjectManifest | null> {
    const sent = await agreed.read(state.sent[MANIFEST]);
    if (sent !== null && isMadeFrom(theirs, manifestFrom(sent))) return manifestFrom(sent);
    const before = await agreed.read(state.records[MANIFEST]?.baseSha256);
    return before === null ? null : manifestFrom(before);
  }

  /** The record with what both sides have made of it. null when that is for the author to settle. */
  async function join(ours: SyncRecord, theirs: SyncRecord): Promise<SyncRecord | null> {
    const { relPath, kind } = ours;
    const last = state.records[relPath];
    // With nothing new here, theirs was written beside ours and not on it.
    const isBase = last && ours.sha256 !== last.baseSha256 && theirs.rev > last.baseRev;
    const base = isBase ? await agreed.read(last.baseSha256) : null;
    const text = joinRecords(kind, { base, ours: ours.payload, theirs: theirs.payload }, now());
    const joined = text ? recordOf(relPath, text) : null;
    return joined && joined.sizeBytes <= MAX_RECORD_BYTES ? joined : null;
  }

  async function recordConflict(relPath: string): Promise<void> {
    const here = await readScanned(relPath);
    const there = here && (await fetchRecord(relPath));
    if (!here || !there) return;
    const joined = await join(here, there);
    if (joined) {
      await keepOwn(here, joined);
      if (await replace(relPath, here.payload, joined.payload)) await putJoined(joined, there);
      return;
    }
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

function readScene(payload: string): DocumentRecord {
  return JSON.parse(payload);
}

function readManifest({ payload }: SyncRecord): ProjectManifest {
  return manifestFrom(payload);
}
