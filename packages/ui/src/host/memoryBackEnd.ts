import {
  type AssetIntakeResult,
  applyReplace,
  assignSeries,
  type BackupState,
  type Binder,
  type CopyScene,
  contentPlainText,
  copyTree,
  type DocumentRecord,
  type DocxExportResult,
  duplicateProject,
  findRoot,
  LocalFolderStore,
  type MemoryFiles,
  MemorySearchIndex,
  makeLocator,
  memoryImportSource,
  mergeManifests,
  moveInSeries,
  occurrenceHits,
  type ProjectManifest,
  type ProjectSession,
  parseTxt,
  previewReplace,
  type RecentProject,
  renameSeries,
  runImport,
  SEARCH_RESULT_LIMIT,
  type SearchHit,
  scanImportFolder,
  scenesInBinderOrder,
  scenesOfFolder,
  toSearchResults,
  totalWords,
  type WritingPlace,
  wordsOfContent,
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

export const BOOKS_FOLDER = "/libros";
const COPIES_FOLDER = "/copias";
/** What lies here was written in other programs. It is what the author picks to be imported. */
export const TEXTS_FOLDER = "/textos";

/** The back end's work on real project folders, on a disk in memory. `pick` stands for the dialogs that choose files. */
export function createMemoryBackEnd(files: MemoryFiles, pick: () => readonly PickedFile[] | null) {
  let open: { readonly store: LocalFolderStore; readonly path: string } | null = null;
  let recents: readonly RecentProject[] = [];
  const places = new Map<string, WritingPlace>();
  let backup: BackupState = { settings: { folder: null, intervalMinutes: 30, keep: 10 }, last: null, running: false };

  const texts = memoryImportSource(files);
  let importing = new AbortController();

  const keepRecents = (list: readonly RecentProject[]) => {
    recents = list;
    return list;
  };
  const keepBackup = (changes: Partial<BackupState>) => {
    backup = { ...backup, ...changes };
    return backup;
  };
  const device = (deviceId: string) => ({ deviceId, deviceName: deviceId, heartbeatMs: 0, trustSameDevice: true });

  /** The project's folder as another program sees it: it may save what it likes, or open it and so lock it. */
  function storeOfOtherDevice(path = project().path): LocalFolderStore {
    return new LocalFolderStore(files, path, device("Portátil de Ana"));
  }

  function project() {
    if (!open) throw new Error("Proyecto no válido: no hay un proyecto abierto.");
    return open;
  }

  async function createProject(title: string): Promise<ProjectSession> {
    await close();
    const names = new Set(await files.list(BOOKS_FOLDER));
    let name = `${title}.marlevo`;
    for (let n = 2; names.has(name); n++) name = `${title} (${n}).marlevo`;
    const path = `${BOOKS_FOLDER}/${name}`;
    const { store, manifest } = await LocalFolderStore.create(files, path, { title }, device("Escritorio"));
    return enter(store, path, manifest);
  }

  async function openPath(path: string, takeOverLock = false): Promise<ProjectSession> {
    await close();
    const store = new LocalFolderStore(files, path, device("Escritorio"));
    return enter(store, path, await store.open({ takeOverLock }));
  }

  function enter(store: LocalFolderStore, path: string, manifest: ProjectManifest): ProjectSession {
    open = { store, path };
    const { archived: _, ...known } = recents.find((recent) => recent.path === path) ?? {};
    const others = recents.filter((recent) => recent.path !== path);
    recents = [{ ...known, path, title: manifest.title, openedAt: new Date().toISOString() }, ...others];
    return { path, manifest, recovery: store.lastRecovery, lastPlace: places.get(path) ?? null };
  }

  async function close(): Promise<void> {
    const closing = open;
    open = null;
    await closing?.store.close();
  }

  async function saveManifest(manifest: ProjectManifest, expectedRev: number): Promise<ProjectManifest> {
    const { store } = project();
    try {
      return await store.saveManifest(manifest, expectedRev);
    } catch (error) {
      if (!(error instanceof Error) || error.name !== "RevisionConflictError") throw error;
      const onDisk = await store.getManifest();
      return store.saveManifest(mergeManifests({ local: manifest, cloud: onDisk }).merged, onDisk.rev);
    }
  }

  async function find(search: (index: MemorySearchIndex) => readonly SearchHit[]) {
    const { store } = project();
    const { binder } = await store.getManifest();
    const index = new MemorySearchIndex();
    for (const { id } of binder.filter((node) => node.kind === "text")) {
      const document = await writtenDocument(store, id);
      if (document) index.upsert({ id, rev: document.rev, text: contentPlainText(document.content) });
    }
    return toSearchResults(binder, search(index), SEARCH_RESULT_LIMIT);
  }

  async function takeIn(): Promise<AssetIntakeResult | null> {
    const { store } = project();
    const picked = pick();
    if (!picked) return null;
    const results = await Promise.allSettled(picked.map(({ name, bytes }) => store.createAsset(name, bytes)));
    return {
      added: results.flatMap((result) => (result.status === "fulfilled" ? [result.value] : [])),
      failed: results.flatMap((result, i) =>
        result.status === "rejected" ? [{ name: picked[i]?.name ?? "", reason: String(result.reason.message) }] : [],
      ),
    };
  }

  async function runBackup(): Promise<BackupState> {
    const { store, path } = project();
    const { title } = await store.getManifest();
    const at = new Date().toISOString();
    const copy = `${backup.settings.folder ?? COPIES_FOLDER}/${title} ${at.replaceAll(":", "-")}`;
    const leftBehind = await copyTree(files, path, copy);
    return keepBackup({ last: { at, ok: true, path: copy, projectTitle: title, leftBehind } });
  }

  const copyStore = (name: string) => new LocalFolderStore(files, `${COPIES_FOLDER}/${name}`);

  async function listCopyScenes(name: string): Promise<readonly CopyScene[]> {
    const { store } = project();
    const copy = copyStore(name);
    const { binder } = await copy.getManifest();
    const locate = makeLocator(binder);
    const locateToday = makeLocator((await store.getManifest()).binder);
    const scenes = await Promise.all(
      scenesOfFolder(binder, null).map(async ({ id, title }): Promise<CopyScene[]> => {
        const [then, now] = await Promise.all([writtenDocument(copy, id), writtenDocument(store, id)]);
        if (!then) return [];
        const isSame = now && contentPlainText(now.content) === contentPlainText(then.content);
        const status = locateToday(id)?.alive ? (isSame ? "same" : "changed") : "missing";
        const [_section, ...path] = locate(id)?.path ?? [];
        return [{ nodeId: id, title, path, words: wordsOfContent(then.content), status }];
      }),
    );
    return scenes.flat();
  }

  /** No file is made, only the answer that the dialogs show. */
  async function exported(choose: (binder: Binder) => readonly string[]): Promise<DocxExportResult> {
    const { title, binder } = await project().store.getManifest();
    const scenes = choose(binder).filter((id) => totalWords(binder, id).words > 0);
    const words = scenes.reduce((sum, id) => sum + totalWords(binder, id).words, 0);
    return { path: `${BOOKS_FOLDER}/${title}.docx`, scenes: scenes.length, words };
  }

  const idsBelow = (binder: Binder, rootId: string | null) =>
    scenesOfFolder(binder, rootId ?? findRoot(binder, "manuscript").id).map((scene) => scene.id);

  const calls: BackEndCalls = {
    recentProjects: async () => recents,
    removeRecentProject: async (path) => keepRecents(recents.filter((recent) => recent.path !== path)),
    createProject,
    openProjectDialog: async () => (recents[0] ? openPath(recents[0].path) : null),
    openProject: (path, options) => openPath(path, options?.takeOverLock),
    closeProject: close,
    async duplicateProject(path) {
      const title = `${recents.find((recent) => recent.path === path)?.title} (copia)`;
      const copy = `${BOOKS_FOLDER}/${title}.marlevo`;
      const { leftBehind } = await duplicateProject(files, path, copy, { title });
      return {
        recents: keepRecents([{ path: copy, title, openedAt: "" }, ...recents]),
        leftBehind,
      };
    },
    archiveProject: async (path, archived) =>
      keepRecents(
        recents.map((recent) => {
          const { archived: _, ...active } = recent;
          return recent.path !== path ? recent : archived ? { ...active, archived } : active;
        }),
      ),
    setProjectSeries: async (path, series) => keepRecents(assignSeries(recents, path, series)),
    moveProjectInSeries: async (path, direction) => keepRecents(moveInSeries(recents, path, direction)),
    renameProjectSeries: async (from, to) => keepRecents(renameSeries(recents, from, to)),

    saveManifest,
    loadDocument: (id) => project().store.loadDocument(id),
    saveDocument: (document, rev) => project().store.saveDocument(document, rev),
    documentVersion: (id) => project().store.documentVersion(id),
    keepPlace: async (place) => void places.set(project().path, place),
    search: (query) => find((index) => index.search(query)),
    rebuildSearchIndex: async () => {},
    setSpellWords: async () => {},

    assistantStatus: notInMemory,
    assistantConfigure: notInMemory,
    assistantClearKey: notInMemory,
    assistantRun: notInMemory,
    assistantLog: async () => [],

    getBackupState: async () => backup,
    async listBackupCopies() {
      const names = await files.list(COPIES_FOLDER);
      const copies = names.map(async (name) => {
        const { title, updatedAt } = await copyStore(name).getManifest();
        return { name, createdAt: updatedAt, title };
      });
      return (await Promise.all(copies)).reverse();
    },
    listCopyScenes,
    loadCopyScene: (name, id) => copyStore(name).loadDocument(id),
    chooseBackupFolder: async () => keepBackup({ settings: { ...backup.settings, folder: COPIES_FOLDER } }),
    clearBackupFolder: async () => keepBackup({ settings: { ...backup.settings, folder: null } }),
    setBackupOptions: async (options) => keepBackup({ settings: { ...backup.settings, ...options } }),
    runBackupNow: runBackup,
    revealFolder: async () => {},

    exportDocx: (rootId) => exported((binder) => idsBelow(binder, rootId)),
    exportScenesDocx: (ids) => exported((binder) => scenesInBinderOrder(binder, ids).map((scene) => scene.id)),
    exportGlossaryDocx: async () => ({
      path: `${BOOKS_FOLDER}/Glosario.docx`,
      scenes: (await project().store.listGlossary()).length,
      words: 0,
    }),
    async compileBook({ rootId, word, epub }) {
      const { scenes, words } = await exported((binder) => idsBelow(binder, rootId));
      const kinds = [...(word ? (["docx"] as const) : []), ...(epub ? (["epub"] as const) : [])];
      const made = kinds.map((kind) => ({ kind, path: `${BOOKS_FOLDER}/Libro.${kind}`, items: scenes, words }));
      return { folder: BOOKS_FOLDER, files: made };
    },
    exportPdf: notInMemory,

    listBoards: () => project().store.listBoards(),
    saveBoard: (board, rev) => project().store.saveBoard(board, rev),
    listLayouts: () => project().store.listLayouts(),
    saveLayout: (layout, rev) => project().store.saveLayout(layout, rev),
    listAssets: () => project().store.listAssets(),
    addImages: takeIn,
    addFonts: takeIn,
    addImageBytes: (name, bytes) => project().store.createAsset(name, bytes),
    saveAsset: (asset, rev) => project().store.saveAsset(asset, rev),
    async loadImage(id) {
      const { store } = project();
      return { mime: (await store.loadAsset(id)).mime, bytes: await store.loadAssetBytes(id) };
    },
    listBookmarks: () => project().store.listBookmarks(),
    saveBookmark: (bookmark, rev) => project().store.saveBookmark(bookmark, rev),
    listNotes: () => project().store.listNotes(),
    saveNote: (note, rev) => project().store.saveNote(note, rev),
    listGlossary: () => project().store.listGlossary(),
    saveGlossaryEntry: (entry, rev) => project().store.saveGlossaryEntry(entry, rev),
    glossaryOccurrences: (forms) => find((index) => occurrenceHits(index, forms)),

    previewReplace: async (request) =>
      previewReplace(project().store, (await project().store.getManifest()).binder, request),
    applyReplace: async (request, ids) =>
      applyReplace(project().store, (await project().store.getManifest()).binder, request, ids),

    listSnapshots: async (id) => (await project().store.listSnapshots(id)).toReversed(),
    loadSnapshot: (id, snapshotId) => project().store.loadSnapshot(id, snapshotId),
    async listBackups(id) {
      const { store } = project();
      const names = await store.listDocumentBackups(id);
      return Promise.all(
        names.map(async (name) => ({ name, savedAt: (await store.loadDocumentBackup(id, name)).updatedAt })),
      );
    },
    loadBackup: (id, name) => project().store.loadDocumentBackup(id, name),
    createSnapshot: (id, label) => project().store.createSnapshot(id, label || undefined),

    pickImportFolder: async () => ((await files.isDirectory(TEXTS_FOLDER)) ? TEXTS_FOLDER : null),
    scanImportFolder: (path) => scanImportFolder(texts, path),
    cancelImport: async () => importing.abort(),
  };

  /** Every file is read as plain text. */
  async function importFolder(...[path, options, onProgress]: Parameters<ProjectHost["runImport"]>) {
    importing = new AbortController();
    return runImport({
      source: texts,
      scan: await scanImportFolder(texts, path),
      store: project().store,
      parse: async ({ bytes }, reading) => parseTxt(bytes, reading),
      options,
      onProgress,
      signal: importing.signal,
    });
  }

  return { calls, importFolder, createProject, storeOfOtherDevice };
}

async function notInMemory(): Promise<never> {
  throw new Error("Esto necesita la aplicación de escritorio.");
}

async function writtenDocument(store: LocalFolderStore, id: string): Promise<DocumentRecord | null> {
  return store.loadDocument(id).catch(() => null);
}
