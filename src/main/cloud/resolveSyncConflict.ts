import {
  copyBeside,
  copyFromCloud,
  isSoundRecord,
  MANIFEST,
  manifestFrom,
  newId,
  type ProjectManifest,
  type SyncConflict,
  type SyncConflictChoice,
  settleConflict,
  standsBeside,
  toFileText,
  withCopyNode,
} from "@marlevo/core";
import { OUTLINE_DAMAGED, type SyncRunNeeds } from "./runProjectSync";
import { saveSafetySnapshot } from "./saveSafetySnapshot";
import { hashText } from "./scanLocalProject";
import { createSyncFiles } from "./syncFiles";

/** The author may be writing in that very scene. */
const TRIES = 5;

/**
 * Carries out the author's choice on this computer. The next sync brings it to the cloud: from now on the cloud's present
 * text is what this device goes by, so one that changes meanwhile is a new conflict and never overwritten.
 * What is kept beside is written first and the record last; cut off anywhere, the conflict is still there with all its texts.
 */
export async function resolveSyncConflict(
  needs: Pick<SyncRunNeeds, "fs" | "folder" | "foreign" | "cloud" | "uid" | "deviceId" | "now" | "onTaken">,
  conflict: SyncConflict,
  choice: SyncConflictChoice,
): Promise<{ readonly createdCopyNodeId?: string }> {
  const { fs, folder, foreign, cloud, uid, deviceId, now, onTaken = () => {} } = needs;
  const { relPath, kind, nodeId } = conflict;
  const files = createSyncFiles(fs, folder);
  const { id: projectId } = await readManifest();
  const copyId = newId();
  const keptTexts = new Set<string>(); // also when it takes several tries

  async function readManifest(): Promise<ProjectManifest> {
    const text = await files.readText(MANIFEST);
    if (text === null || !isSoundRecord("manifest", text)) throw new Error(OUTLINE_DAMAGED);
    return manifestFrom(text);
  }

  /** Scenes have their versions, and what is drawn stands beside the other. Of anything else a copy lies in the project's folder. */
  async function keep(text: string, label: string, winner: string): Promise<void> {
    if (keptTexts.has(text)) return;
    keptTexts.add(text);
    if (nodeId !== undefined && isSoundRecord(kind, text)) {
      await saveSafetySnapshot(foreign, nodeId, text, label, now());
    } else if (standsBeside(kind, text, winner)) {
      const id = newId();
      const copyPath = relPath.replace(/[^/]+$/, `${id}.json`);
      await foreign.replaceText(copyPath, null, toFileText(copyBeside(text, id, now())));
      onTaken(copyPath);
    } else await foreign.keepText(relPath, text);
  }

  async function addCopy(cloudPayload: string): Promise<void> {
    const copyPath = `docs/${copyId}.json`;
    const title = `${conflict.title} (versión de la nube)`;
    const copy = toFileText(copyFromCloud({ cloudPayload }, copyId, now()));
    await foreign.replaceText(copyPath, await files.readText(copyPath), copy);
    for (let tries = 0; tries < TRIES; tries++) {
      const text = await files.readText(MANIFEST);
      const outline = toFileText(withCopyNode(await readManifest(), { nodeId, title }, copyId, now()));
      if (!(await foreign.replaceText(MANIFEST, text, outline))) continue;
      return onTaken(MANIFEST);
    }
    throw new Error(BUSY);
  }

  for (let tries = 0; tries < TRIES; tries++) {
    const seen = await files.readText(relPath);
    const record = await cloud.getRecord(projectId, relPath);
    const isWhole = record === null || hashText(record.payload) === record.sha256;
    if (!isWhole) throw new Error("El texto de la nube no llegó entero. Volvé a intentar.");
    const texts = { local: seen ?? conflict.localPayload, cloud: record?.payload ?? conflict.cloudPayload };
    if (!isSoundRecord(kind, choice === "keep-cloud" ? texts.cloud : texts.local)) {
      throw new Error("Esa versión está dañada. Quedate con la otra.");
    }
    const isCopied = choice === "keep-both" && kind === "doc" && isSoundRecord(kind, texts.cloud);
    const { kept, lost } = settleConflict(conflict, isCopied ? choice : asPlain(choice), texts, now());

    for (const { text, label } of lost) await keep(text, label, kept);
    if (isCopied) await addCopy(texts.cloud);
    if (!(await foreign.replaceText(relPath, seen, kept))) continue;
    onTaken(relPath);

    const state = await files.loadState({ projectId, deviceId, uid });
    const syncedAt = now().toISOString();
    const records = { ...state.records };
    if (record) records[relPath] = { baseRev: record.rev, baseSha256: record.sha256, syncedAt };
    await files.saveState({ ...state, records });
    await files.removeConflict(conflict.id);
    return isCopied ? { createdCopyNodeId: copyId } : {};
  }
  throw new Error(BUSY);
}

const BUSY = "El archivo está cambiando en este momento. Volvé a intentar.";

/** Only a scene can stand in the outline twice. */
function asPlain(choice: SyncConflictChoice): SyncConflictChoice {
  return choice === "keep-both" ? "keep-local" : choice;
}
