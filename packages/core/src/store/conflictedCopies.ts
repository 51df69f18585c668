import { RevisionConflictError } from "../record/errors";
import { copyBeside, idOfCopy, isSameRecord, standsBeside } from "../sync/copyBeside";
import { joinRecords } from "../sync/joinRecords";
import { mergeManifests } from "../sync/mergeManifests";
import { MANIFEST } from "../sync/planSync";
import type { SyncRecordKind } from "../sync/syncConflict";
import { isSoundRecord, readSyncedFields } from "../sync/syncedFields";
import { classifyRecordPath } from "../sync/syncPaths";
import { compareTexts } from "../text/compareTexts";
import { createConflictedScenes, type TakeScene } from "./conflictedScenes";
import { type FileSystemPort, type FileVersion, isMissingFile } from "./fileSystemPort";
import type { ForeignFiles } from "./foreignFiles";
import { joinPath } from "./joinPath";
import { type ProjectPaths, RECORD_FOLDERS } from "./projectPaths";
import type { ProjectStore } from "./projectStore";
import { manifestFrom } from "./readManifest";
import type { RecordFiles } from "./recordFiles";
import type { DocumentRecord, ProjectManifest } from "./records";
import { setAside } from "./setAside";
import { toFileText } from "./storedJson";

export interface CopiesNeeds {
  readonly fs: FileSystemPort;
  readonly paths: ProjectPaths;
  readonly now: () => Date;
  readonly foreign: ForeignFiles;
  readonly records: Pick<RecordFiles, "hasReplaced">;
  readonly listScenes: () => Promise<readonly DocumentRecord[]>;
  /** What two outlines were both made from. null when nobody here knows it any more. */
  readonly commonPast: (ours: ProjectManifest, theirs: ProjectManifest) => Promise<ProjectManifest | null>;
}

export interface ConflictedCopy {
  readonly file: string;
  readonly kind: SyncRecordKind;
  readonly text: string;
  readonly updatedAt: string;
  /** Of the record beside which it lies. */
  readonly id: string;
  readonly relPath: string;
}

/**
 * Where several computers have written one file, the drive that they share keeps one text in place and puts the other beside
 * it. Each drive has its own words for that: «id (conflicted copy).json», «id.sync-conflict-….json», «id-PORTÁTIL.json».
 * Another computer may take in the same copy at this moment, so both must come to the same records.
 */
export function createConflictedCopies(store: ProjectStore, needs: CopiesNeeds) {
  const { fs, paths, now, foreign, records } = needs;
  /** What holds no record of this book, or not yet: it may still be arriving. */
  const passedOver = new Map<string, FileVersion | null>();
  let running: Promise<readonly string[]> | null = null;

  /** Answers the files that hold something new now. What cannot be read or written stays for the next time. */
  function takeIn(): Promise<readonly string[]> {
    running ??= takeAll().finally(() => {
      running = null;
    });
    return running;
  }

  async function takeAll(): Promise<readonly string[]> {
    const takeScene = createConflictedScenes(store, { ...needs, changeOutline });
    const changed = new Set<string>();
    for (const folder of ["", ...RECORD_FOLDERS]) {
      for (const copy of await findCopies(folder).catch(() => [])) {
        for (const relPath of await takeOne(copy, takeScene).catch(() => [])) changed.add(relPath);
      }
    }
    return [...changed];
  }

  /** The latest first, which has most of what the others say. */
  async function findCopies(folder: string): Promise<readonly ConflictedCopy[]> {
    const copies: ConflictedCopy[] = [];
    for (const name of await fs.list(joinPath(paths.root, folder))) {
      const [, id] = COPY.exec(name) ?? [];
      const file = joinPath(paths.root, folder, name);
      const version = id ? await fs.versionOf(file) : null;
      if (!id || version === null || passedOver.get(file) === version) continue;
      const text = await fs.readText(file).catch(() => null);
      if (text === null) continue;
      const relPath = joinPath(folder, `${id}.json`);
      const kind = classifyRecordPath(relPath);
      const { isSound, updatedAt } = readSyncedFields(kind ?? "manifest", text);
      // Whoever renamed it would mix two notes that have nothing to do with each other. A scene's text only comes beside the scene.
      const owner = kind === "manifest" ? (await store.getManifest()).id : id;
      const isOurs = isSound && (kind === "doc" || JSON.parse(text).id === owner);
      if (kind && isOurs) copies.push({ file, kind, text, updatedAt, id, relPath });
      else passedOver.set(file, version);
    }
    return copies.sort((a, b) => compareTexts(b.updatedAt, a.updatedAt));
  }

  async function takeOne(copy: ConflictedCopy, takeScene: TakeScene): Promise<readonly string[]> {
    const { file, kind, relPath, updatedAt } = copy;
    if (await wasTaken(copy)) {
      await fs.remove(file);
      return [];
    }
    if (await isAhead(copy)) return [];
    const take = kind === "doc" ? takeScene : kind === "manifest" ? takeOutline : takeRecord;
    // A duplicate that a program left there. Outlines are joined node by node, which may have cost one of them a synopsis.
    const isWrittenOn = kind !== "manifest" && records.hasReplaced(joinPath(paths.root, relPath), updatedAt);
    const changed = isWrittenOn ? [] : await take(copy);
    await setAside(fs, paths, file, now()).catch(() => {}); // taken once more, it has nothing new
    return changed;
  }

  /** A drive may bring back what was taken away from it, and the author has perhaps thrown that text away since. */
  async function wasTaken({ file, text }: ConflictedCopy): Promise<boolean> {
    const ending = `-${file.slice(file.lastIndexOf("/") + 1)}`;
    for (const name of await fs.list(paths.recoveredDir)) {
      if (name.endsWith(ending) && (await fs.readText(joinPath(paths.recoveredDir, name))) === text) return true;
    }
    return false;
  }

  /**
   * The text that it gave way to is still on its way here, and what stands nowhere else is known only once that has come: no drive
   * puts a text beside itself, and of another text there may be half.
   */
  async function isAhead({ kind, relPath, text }: ConflictedCopy): Promise<boolean> {
    const present = await fs.readText(joinPath(paths.root, relPath)).catch(() => null);
    return present !== null && (present === text || !isSoundRecord(kind, present));
  }

  async function takeRecord({ kind, text, updatedAt, id, relPath }: ConflictedCopy): Promise<readonly string[]> {
    const present = await fs.readText(joinPath(paths.root, relPath)).catch((error) => {
      if (isMissingFile(error)) return null;
      throw error;
    });
    if (present === null) return put(relPath, null, text);
    const { deletedAt } = readSyncedFields(kind, present);
    if (deletedAt !== null && updatedAt < deletedAt) return []; // nobody knows what both came from, so the time decides
    const joined = joinRecords(kind, { base: null, ours: present, theirs: text }, now());
    if (joined !== null) return isSameRecord(joined, present) ? [] : put(relPath, present, joined);
    if (!standsBeside(kind, text, present)) return [];
    const copyId = idOfCopy(id, text);
    const copyPath = relPath.replace(id, copyId);
    const isThere = await fs.exists(joinPath(paths.root, copyPath));
    return isThere ? [] : put(copyPath, null, toFileText(copyBeside(text, copyId, now())));
  }

  async function put(relPath: string, seen: string | null, text: string): Promise<readonly string[]> {
    if (await foreign.replaceText(relPath, seen, text)) return [relPath];
    throw new Error(`${relPath} cambió mientras tanto.`);
  }

  async function takeOutline({ text }: ConflictedCopy): Promise<readonly string[]> {
    const copy = manifestFrom(text);
    const isNews = await changeOutline(async (present) => {
      const base = await needs.commonPast(present, copy);
      // The drive has chosen which of them stands in place, whatever their revisions say.
      const local = { ...copy, rev: Math.min(copy.rev, present.rev - 1) };
      return mergeManifests({ base, local, cloud: present, now: now() }).merged;
    });
    return isNews ? [MANIFEST] : [];
  }

  /** The window may save it in the same moment. False: nothing was to change, and two computers must not answer each other for ever. */
  async function changeOutline(
    change: (manifest: ProjectManifest) => ProjectManifest | Promise<ProjectManifest>,
  ): Promise<boolean> {
    const manifest = await store.getManifest();
    const changed = await change(manifest);
    if (changed === manifest) return false;
    try {
      await store.saveManifest({ ...changed, updatedAt: manifest.updatedAt }, manifest.rev); // by which the store knows what was seen
      return true;
    } catch (error) {
      if (!(error instanceof RevisionConflictError)) throw error;
      return changeOutline(change);
    }
  }

  return { takeIn };
}

const COPY = /^(project|[0-9A-Z]{26})[^0-9A-Za-z].*\.json$/s;
