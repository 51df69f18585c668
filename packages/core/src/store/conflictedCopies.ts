import { withWords } from "../binder/wordTotals";
import { RevisionConflictError } from "../record/errors";
import { newId } from "../record/id";
import { missingBlocks } from "../scene/missingBlocks";
import { wordsOfContent } from "../scene/wordsOfContent";
import { copyBeside, standsBeside } from "../sync/copyBeside";
import { mergeManifests } from "../sync/mergeManifests";
import { MANIFEST } from "../sync/planSync";
import { withCopyNode } from "../sync/settleConflict";
import { isSoundRecord } from "../sync/syncedFields";
import { classifyRecordPath } from "../sync/syncPaths";
import type { FileSystemPort } from "./fileSystemPort";
import { joinPath } from "./joinPath";
import { type ProjectPaths, RECORD_FOLDERS } from "./projectPaths";
import type { ProjectStore } from "./projectStore";
import { manifestFrom } from "./readManifest";
import type { DocumentRecord, ProjectManifest } from "./records";
import { setAside } from "./setAside";
import { toFileText } from "./storedJson";

interface CopiesNeeds {
  readonly fs: FileSystemPort;
  readonly paths: ProjectPaths;
  readonly now: () => Date;
}

/**
 * Where several computers have written one file, the drive that they share keeps one text in place and puts the other beside
 * it. Each drive has its own words for that: «id (conflicted copy).json», «id.sync-conflict-….json», «id-PORTÁTIL.json».
 */
export function createConflictedCopies(store: ProjectStore, { fs, paths, now }: CopiesNeeds) {
  /** Answers the files that hold something new now. What cannot be read or written stays for the next time. */
  async function takeIn(): Promise<readonly string[]> {
    const changed: string[] = [];
    for (const folder of ["", ...RECORD_FOLDERS]) {
      for (const name of await fs.list(joinPath(paths.root, folder))) {
        const [, original] = COPY.exec(name) ?? [];
        if (!original) continue;
        changed.push(...(await takeInOne(joinPath(paths.root, folder, name), folder, original).catch(() => [])));
      }
    }
    return changed;
  }

  async function takeInOne(file: string, folder: string, original: string): Promise<readonly string[]> {
    const text = await fs.readText(file);
    const relPath = joinPath(folder, `${original}.json`);
    const kind = classifyRecordPath(relPath);
    if (!kind || !isSoundRecord(kind, text)) return [];
    if (kind === "doc") return takeInScene(file, original, JSON.parse(text));
    if (kind === "manifest") return takeInOutline(file, manifestFrom(text));
    const id = newId();
    const copyPath = joinPath(folder, `${id}.json`);
    const isSeen = standsBeside(kind, text, await fs.readText(joinPath(paths.root, relPath)));
    if (isSeen) await fs.writeTextAtomic(joinPath(paths.root, copyPath), toFileText(copyBeside(text, id, now())));
    await setAside(fs, paths, file, now());
    return isSeen ? [copyPath] : [];
  }

  /** The file itself becomes the new scene's: cut off anywhere, its text is there once. */
  async function takeInScene(file: string, nodeId: string, { content }: DocumentRecord): Promise<readonly string[]> {
    const { binder } = await store.getManifest();
    const title = `${binder.find((node) => node.id === nodeId)?.title ?? ""} (copia en conflicto)`;
    // A window that had the scene open may have kept the same text.
    for (const { id } of binder.filter((node) => node.id === nodeId || node.title === title)) {
      const scene = await store.loadDocument(id).catch(() => null);
      if (!scene || missingBlocks(scene.content, content).length > 0) continue;
      await setAside(fs, paths, file, now());
      return [];
    }
    const id = newId();
    await fs.rename(file, paths.document(id));
    await changeOutline((manifest) => {
      const outline = withCopyNode(manifest, { nodeId, title }, id, now());
      return { ...outline, binder: withWords(outline.binder, id, wordsOfContent(content)) };
    });
    return [`docs/${id}.json`, MANIFEST];
  }

  async function takeInOutline(file: string, copy: ProjectManifest): Promise<readonly string[]> {
    if (copy.id !== (await store.getManifest()).id) return [];
    await changeOutline((local) => mergeManifests({ base: null, local, cloud: copy, now: now() }).merged);
    await setAside(fs, paths, file, now());
    return [MANIFEST];
  }

  /** The window may save it in the same moment. */
  async function changeOutline(change: (manifest: ProjectManifest) => ProjectManifest): Promise<void> {
    const manifest = await store.getManifest();
    try {
      await store.saveManifest(change(manifest), manifest.rev);
    } catch (error) {
      if (!(error instanceof RevisionConflictError)) throw error;
      await changeOutline(change);
    }
  }

  return { takeIn };
}

const COPY = /^(project|[0-9A-Z]{26})[^0-9A-Za-z].*\.json$/s;
