import {
  type AssetIntakeResult,
  assignSeries,
  type Binder,
  BOOK_FORMAT_ORDER,
  BOOK_FORMATS,
  type DocxExportResult,
  findRoot,
  LocalFolderStore,
  type MemoryFiles,
  memoryProjects,
  moveInSeries,
  renameSeries,
  scenesInBinderOrder,
  scenesOfFolder,
  totalWords,
  withArchived,
} from "@marlevo/core";
import type { ProjectHost } from "./projectHost";

/** A file that the author picks in a dialog. */
export interface PickedFile {
  readonly name: string;
  readonly bytes: Uint8Array;
}

export type BackEndCalls = Omit<
  ProjectHost,
  | "setContextMenuProvider"
  | "onBeforeClose"
  | "onStaysOpen"
  | "runImport"
  | `cloud${string}`
  | `miradela${string}`
  | "onCloudStatusChange"
  | "onRestored"
  | "onTakenIn"
>;

const BOOKS_FOLDER = "/libros";
const COPIES_FOLDER = "/copias";
/** What lies here was written in other programs. It is what the author picks to be imported. */
const TEXTS_FOLDER = "/textos";

/** The application's own back end, on a disk in memory. `pick` stands for the dialogs that choose files. */
export function createMemoryBackEnd(pick: () => readonly PickedFile[] | null, disk?: MemoryFiles) {
  const { files, projects, recents, backups, copies } = memoryProjects({ files: disk });
  const store = () => projects.current.store;

  /** The project's folder as another program sees it: it may save what it likes, or open it and so lock it. */
  function storeOfOtherDevice(path = projects.current.path): LocalFolderStore {
    return new LocalFolderStore(files, path, { deviceId: "Portátil de Ana", heartbeatMs: 0, trustSameDevice: true });
  }

  /** The application's index is full from the last time; the one in memory begins empty with each opening. */
  async function filledSearch() {
    const { search } = projects.current;
    await search.rebuild();
    return search;
  }

  async function takeIn(): Promise<AssetIntakeResult | null> {
    const picked = pick();
    if (!picked) return null;
    const results = await Promise.allSettled(picked.map(({ name, bytes }) => store().createAsset(name, bytes)));
    return {
      added: results.flatMap((result) => (result.status === "fulfilled" ? [result.value] : [])),
      failed: results.flatMap((result, i) =>
        result.status === "rejected" ? [{ name: picked[i]?.name ?? "", reason: String(result.reason.message) }] : [],
      ),
    };
  }

  /** No file is made, only the answer that the dialogs show. */
  async function exported(choose: (binder: Binder) => readonly string[]): Promise<DocxExportResult> {
    const { title, binder } = await store().getManifest();
    const scenes = choose(binder).filter((id) => totalWords(binder, id).words > 0);
    const words = scenes.reduce((sum, id) => sum + totalWords(binder, id).words, 0);
    return { path: `${BOOKS_FOLDER}/${title}.docx`, scenes: scenes.length, words };
  }

  const idsBelow = (binder: Binder, rootId: string | null) =>
    scenesOfFolder(binder, rootId ?? findRoot(binder, "manuscript").id).map((scene) => scene.id);

  const calls = {
    recentProjects: recents.read,
    removeRecentProject: (path) => recents.change((list) => list.filter((recent) => recent.path !== path)),
    createProject: (title) => projects.create(BOOKS_FOLDER, title),
    async openProjectDialog() {
      const [latest] = await recents.read();
      return latest ? projects.open(latest.path) : null;
    },
    openProject: (path, options) => projects.open(path, options),
    closeProject: () => projects.close(),
    duplicateProject: (path) => projects.duplicate(path),
    archiveProject: (path, archived) => recents.change((list) => withArchived(list, path, archived)),
    setProjectSeries: (path, series) => recents.change((list) => assignSeries(list, path, series)),
    moveProjectInSeries: (path, direction) => recents.change((list) => moveInSeries(list, path, direction)),
    renameProjectSeries: (from, to) => recents.change((list) => renameSeries(list, from, to)),

    saveManifest: (manifest, rev) => projects.current.saveManifest(manifest, rev),
    loadDocument: (id) => store().loadDocument(id),
    saveDocument: (document, rev) => projects.current.saveDocument(document, rev),
    documentVersion: (id) => store().documentVersion(id),
    takeInCopies: () => projects.current.takeInCopies(),
    foldersWithNews: () => store().foldersWithNews(),
    keepTyped: async (place, change, seen) => projects.current.typed.keep(place, change, seen),
    keepPlace: (place) => projects.keepPlace(place),
    keepUnsaved: (work) => projects.keepUnsaved(work),
    search: async (query) => (await filledSearch()).search(query),
    rebuildSearchIndex: () => projects.current.search.rebuild(),
    setSpellWords: async () => {},

    assistantStatus: notInMemory,
    assistantConfigure: notInMemory,
    assistantClearKey: notInMemory,
    assistantRun: notInMemory,
    assistantLog: async () => [],

    getBackupState: backups.state,
    listBackupCopies: () => copies.list(store()),
    listCopyScenes: (name) => copies.listScenes(store(), name),
    loadCopyScene: copies.loadScene,
    chooseBackupFolder: () => backups.setFolder(COPIES_FOLDER),
    clearBackupFolder: () => backups.setFolder(null),
    setBackupOptions: backups.setOptions,
    async runBackupNow() {
      await backups.runNow();
      return backups.state();
    },
    revealFolder: async () => {},

    exportDocx: (rootId) => exported((binder) => idsBelow(binder, rootId)),
    exportScenesDocx: (ids) => exported((binder) => scenesInBinderOrder(binder, ids).map((scene) => scene.id)),
    exportGlossaryDocx: async () => ({
      path: `${BOOKS_FOLDER}/Glosario.docx`,
      scenes: (await store().listGlossary()).length,
      words: 0,
    }),
    async compileBook({ rootId, ...formats }) {
      const { scenes, words } = await exported((binder) => idsBelow(binder, rootId));
      const kinds = BOOK_FORMAT_ORDER.filter((format) => formats[format]).map((format) => BOOK_FORMATS[format]);
      const made = kinds.map((kind) => ({ kind, path: `${BOOKS_FOLDER}/Libro.${kind}`, items: scenes, words }));
      return { folder: BOOKS_FOLDER, files: made };
    },
    sendPdfPages: notInMemory,
    exportPdf: notInMemory,

    listBoards: () => store().listBoards(),
    saveBoard: (board, rev) => projects.current.saveBoard(board, rev),
    listLayouts: () => store().listLayouts(),
    saveLayout: (layout, rev) => projects.current.saveLayout(layout, rev),
    listAssets: () => store().listAssets(),
    addImages: takeIn,
    addFonts: takeIn,
    addImageBytes: (name, bytes) => store().createAsset(name, bytes),
    saveAsset: (asset, rev) => projects.current.saveAsset(asset, rev),
    loadImage: (id) => projects.current.loadImage(id),
    loadPreview: (id) => projects.current.loadImage(id),
    listBookmarks: () => store().listBookmarks(),
    saveBookmark: (bookmark, rev) => projects.current.saveBookmark(bookmark, rev),
    listNotes: () => store().listNotes(),
    saveNote: (note, rev) => projects.current.saveNote(note, rev),
    listGlossary: () => store().listGlossary(),
    saveGlossaryEntry: (entry, rev) => projects.current.saveGlossaryEntry(entry, rev),
    glossaryOccurrences: async (forms) => (await filledSearch()).occurrences(forms),

    previewReplace: (request) => projects.current.previewReplace(request),
    applyReplace: (request, ids) => projects.current.applyReplace(request, ids),

    listSnapshots: async (id) => (await store().listSnapshots(id)).toReversed(),
    loadSnapshot: (id, snapshotId) => store().loadSnapshot(id, snapshotId),
    listBackups: (id) => projects.current.listBackups(id),
    loadBackup: (id, name) => projects.current.loadBackup(id, name),
    createSnapshot: (id, label) => store().createSnapshot(id, label || undefined),

    pickImportFolder: async () => ((await files.isDirectory(TEXTS_FOLDER)) ? TEXTS_FOLDER : null),
    scanImportFolder: (path) => projects.current.imports.scan(path),
    cancelImport: async () => projects.current.imports.cancel(),
  } satisfies BackEndCalls;

  const runImport: ProjectHost["runImport"] = (path, options, onProgress) =>
    projects.current.imports.run(path, options, onProgress);

  return { files, calls, runImport, storeOfOtherDevice };
}

async function notInMemory(): Promise<never> {
  throw new Error("Esto necesita la aplicación de escritorio.");
}
