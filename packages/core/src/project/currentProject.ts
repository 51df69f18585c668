import { unfoldsTooFar } from "../assets/unfoldsTooFar";
import { type NodesChange, withChangedNodes } from "../binder/changedNodes";
import type { Board } from "../boards/board";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import type { LayoutRecord } from "../layout/layoutRecord";
import type { Bookmark, Note } from "../notes/note";
import { isDeleted, type RecordVersion } from "../record/entityMeta";
import { RevisionConflictError, UnfoldingImageError } from "../record/errors";
import { applyReplace, previewReplace } from "../replace/projectReplace";
import type { ReplacePreview, ReplaceRequest, ReplaceResult } from "../replace/replaceRequest";
import { type BlocksChange, withChangedBlocks } from "../scene/changedBlocks";
import type { LocalFolderStore } from "../store/localFolderStore";
import type { AssetRecord, DocumentRecord, ManifestDetails, ProjectManifest } from "../store/records";
import type { DocumentBackupRef, LoadedImage } from "../store/session";
import { mergeManifests } from "../sync/mergeManifests";
import type { SavedOutline } from "../sync/outlineSaves";
import { MANIFEST } from "../sync/planSync";
import { createProjectImports, type Manuscripts } from "./projectImports";
import type { ProjectSearch } from "./projectSearch";
import * as checks from "./recordChecks";
import { createTypedText } from "./typedText";

/**
 * What the interface may do with the open project. Reading goes straight to `store`; every save passes through here.
 * Work that takes long keeps hold of its own project, so it never writes into one that was opened meanwhile.
 */
export function createCurrentProject(
  path: string,
  store: LocalFolderStore,
  manifest: ProjectManifest,
  search: ProjectSearch,
  manuscripts: Manuscripts,
) {
  let lastPreview = new AbortController();
  let lastSaved: DocumentRecord | null = null;
  let shown = manifest;
  /** The scenes in which the author has written since the outline was last saved. */
  let written = new Set<string>();
  const filesInMaking = new Set<Promise<unknown>>();

  /**
   * The sync or another device may have written the outline since the window read it. Then both count, node by node.
   * A window that only wants to see what is new there writes nothing, or two computers would answer each other for ever.
   */
  async function saveManifest(manifest: ProjectManifest, expectedRev: number): Promise<ProjectManifest> {
    try {
      await saveOutline(manifest, expectedRev);
    } catch (error) {
      if (!(error instanceof RevisionConflictError)) throw error;
      const onDisk = await store.getManifest();
      const local = { ...manifest, updatedAt: new Date().toISOString() }; // the author changed it just now
      const here = new Set(manifest.binder.filter((node) => !isDeleted(node)).map(({ id }) => id));
      const thrownAway = onDisk.binder.filter((node) => isDeleted(node) && here.has(node.id)).map(({ id }) => id);
      const writtenOn = new Set(thrownAway.filter((id) => written.has(id)));
      const base = (await store.commonPast(shown, onDisk)) ?? (seemsMadeFrom(onDisk, shown) ? shown : null);
      const { merged } = mergeManifests({ base, local, cloud: onDisk, writtenOn });
      if (merged !== onDisk) return saveManifest({ ...merged, updatedAt: onDisk.updatedAt }, onDisk.rev);
      shown = onDisk;
    }
    return shown;
  }

  /** null when the window has another outline than the one it was given last, or the disk has: then the whole is needed. */
  async function saveManifestChange(
    details: ManifestDetails,
    nodes: NodesChange,
    expectedRev: number,
  ): Promise<SavedOutline | null> {
    const binder = shown.rev === expectedRev ? withChangedNodes(shown.binder, nodes) : null;
    if (!binder) return null;
    try {
      await saveOutline({ ...details, binder }, expectedRev);
    } catch (error) {
      if (error instanceof RevisionConflictError) return null;
      throw error;
    }
    return { rev: shown.rev, updatedAt: shown.updatedAt, saves: shown.saves };
  }

  async function saveOutline(manifest: ProjectManifest, expectedRev: number): Promise<void> {
    const before = written;
    written = new Set();
    try {
      shown = await store.saveManifest(manifest, expectedRev);
    } catch (error) {
      for (const id of before) written.add(id);
      throw error;
    }
  }

  async function saveDocument(document: DocumentRecord, expectedRev: number): Promise<DocumentRecord> {
    checks.checkDocument(document, expectedRev);
    const saved = await store.saveDocument(document, expectedRev);
    written.add(saved.nodeId);
    search.update(saved);
    lastSaved = saved;
    return saved;
  }

  /** null when that is not the text saved last, which alone is at hand. */
  async function saveChange(id: string, change: BlocksChange, expectedRev: number): Promise<RecordVersion | null> {
    if (lastSaved?.id !== id || lastSaved.rev !== expectedRev) return null;
    const content = withChangedBlocks(lastSaved.content, change);
    if (!content) return null;
    const { rev, updatedAt } = await saveDocument({ ...lastSaved, content }, expectedRev);
    return { rev, updatedAt };
  }

  /** Files that came from another device: the search must find what stands in them. */
  async function takeIn(relPaths: readonly string[]): Promise<void> {
    for (const relPath of relPaths) {
      const [, id] = /^docs\/(\w+)\.json$/.exec(relPath) ?? [];
      const document = id && (await store.loadDocument(id).catch(() => null));
      if (document) search.update(document);
    }
  }

  return {
    path,
    store,
    /** The outline that the window was given. What it still has from there is no change of the author's. */
    get shown(): ProjectManifest {
      return shown;
    },
    show(manifest: ProjectManifest): void {
      shown = manifest;
    },
    takeIn,
    /** A shared drive may also have put another outline in place, and told nobody. */
    async takeInCopies(): Promise<readonly string[]> {
      const relPaths = await store.takeInCopies();
      await takeIn(relPaths);
      const onDisk = await store.manifestVersion().catch(() => null); // half of it may have come
      const isShown = !onDisk || (onDisk.rev === shown.rev && onDisk.updatedAt === shown.updatedAt);
      return isShown || relPaths.includes(MANIFEST) ? relPaths : [...relPaths, MANIFEST];
    },
    search,
    saveManifest,
    saveManifestChange,
    saveDocument,
    saveChange,
    typed: createTypedText({ loadDocument: store.loadDocument, saveDocument, lastSaved: () => lastSaved }),
    imports: createProjectImports(manuscripts, {
      getManifest: () => store.getManifest(),
      saveManifest,
      saveDocument,
      saveImportReport: (id, report) => store.saveImportReport(id, report),
    }),

    async saveBoard(board: Board, expectedRev: number): Promise<Board> {
      checks.checkBoard(board, expectedRev);
      return store.saveBoard(board, expectedRev);
    },
    async saveLayout(layout: LayoutRecord, expectedRev: number): Promise<LayoutRecord> {
      checks.checkLayout(layout, expectedRev);
      return store.saveLayout(layout, expectedRev);
    },
    async saveAsset(asset: AssetRecord, expectedRev: number): Promise<AssetRecord> {
      checks.checkAsset(asset, expectedRev);
      return store.saveAsset(asset, expectedRev);
    },
    async saveBookmark(bookmark: Bookmark, expectedRev: number): Promise<Bookmark> {
      checks.checkBookmark(bookmark, expectedRev);
      return store.saveBookmark(bookmark, expectedRev);
    },
    async saveNote(note: Note, expectedRev: number): Promise<Note> {
      checks.checkNote(note, expectedRev);
      return store.saveNote(note, expectedRev);
    },
    async saveGlossaryEntry(entry: GlossaryEntry, expectedRev: number): Promise<GlossaryEntry> {
      checks.checkGlossaryEntry(entry, expectedRev);
      return store.saveGlossaryEntry(entry, expectedRev);
    },

    /** The author has chosen a place for this file, and looks for it there also after closing the window. */
    making<T>(file: Promise<T>): Promise<T> {
      filesInMaking.add(file);
      return file.finally(() => filesInMaking.delete(file));
    },
    /** Completes when no file is being made any more, well or not: whoever asked for it hears of it. */
    async filesMade(): Promise<void> {
      await Promise.allSettled(filesInMaking);
    },

    async loadImage(id: string): Promise<LoadedImage> {
      const { mime, name } = await store.loadAsset(id);
      const bytes = await store.loadAssetBytes(id);
      if (unfoldsTooFar(bytes)) throw new UnfoldingImageError(name); // it came with a book from elsewhere
      return { mime, bytes };
    },

    /** The scene's automatic copies that can still be read, newest first. */
    async listBackups(documentId: string): Promise<readonly DocumentBackupRef[]> {
      const backups = (await store.listDocumentBackups(documentId)).map(async (name): Promise<DocumentBackupRef[]> => {
        const copy = await store.loadDocumentBackup(documentId, name).catch(() => null);
        return copy ? [{ name, savedAt: copy.updatedAt }] : [];
      });
      return (await Promise.all(backups)).flat();
    },
    async loadBackup(documentId: string, name: string): Promise<DocumentRecord> {
      checks.check(/^[\w.-]+\.json$/.test(name), "Nombre de copia inválido.");
      return store.loadDocumentBackup(documentId, name);
    },

    /** The author types on, and a newer search ends the one before: each reads the whole book. */
    async previewReplace(request: ReplaceRequest): Promise<ReplacePreview> {
      lastPreview.abort();
      lastPreview = new AbortController();
      const { signal } = lastPreview;
      const { binder } = await store.getManifest();
      const candidates = request.wholeWord ? search.scenesWith(request.find) : null;
      return previewReplace(store, binder, request, candidates ?? undefined, signal);
    },
    async applyReplace(request: ReplaceRequest, nodeIds: readonly string[]): Promise<ReplaceResult> {
      const { binder } = await store.getManifest();
      const { loadDocument, createSnapshot } = store;
      return applyReplace({ loadDocument, createSnapshot, saveDocument }, binder, request, nodeIds);
    },
  };
}

export type CurrentProject = ReturnType<typeof createCurrentProject>;

/** For an outline that an older version of the program has saved, which does not tell: nothing of the past is older there, or missing. */
function seemsMadeFrom(outline: ProjectManifest, past: ProjectManifest): boolean {
  const revs = new Map(outline.binder.map(({ id, rev }) => [id, rev]));
  return !outline.saves && past.binder.every(({ id, rev }) => (revs.get(id) ?? -1) >= rev);
}
