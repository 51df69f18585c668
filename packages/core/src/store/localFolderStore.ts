import { createRootNodes } from "../binder/roots";
import type { ImportReport } from "../import/importReport";
import { createMeta, type EntityMeta, isDeleted } from "../record/entityMeta";
import { DomainError, InvalidProjectError, NotFoundError, ProjectAwayError } from "../record/errors";
import { newId } from "../record/id";
import { isRec } from "../record/storedValues";
import { commonPast } from "../sync/commonPast";
import { hasCopyBeside } from "../sync/copyBeside";
import { isMadeFrom, type OutlineSave, withSave } from "../sync/outlineSaves";
import { SYNC_STATE_FILE } from "../sync/syncPaths";
import { type Backups, createBackups } from "./backups";
import { createConflictedCopies } from "./conflictedCopies";
import { allWritten } from "./fileQueue";
import type { FileSystemPort, FileVersion } from "./fileSystemPort";
import { createForeignFiles, type ForeignFiles } from "./foreignFiles";
import { finishInterruptedWrites } from "./interruptedWrites";
import { joinPath } from "./joinPath";
import { refuseLinkedFolders } from "./linkedFolders";
import { createLostRecords } from "./lostRecords";
import { findUnknownScenes, withLaterSynopses, withLostScenes, withoutJoined } from "./lostScenes";
import { newAssetRecord } from "./newAssetRecord";
import { createProjectLock, type ProjectLock } from "./projectLock";
import { PROJECT_FOLDER_EXTENSION, PROJECT_FOLDERS, type ProjectPaths, projectPaths } from "./projectPaths";
import type { ProjectStore } from "./projectStore";
import { createRecordFiles, type RecordFiles } from "./recordFiles";
import * as kinds from "./recordKinds";
import type { AssetRecord, DamagedRecords, DocumentRecord, ProjectManifest, RecoveryReport } from "./records";
import { createSnapshots, type Snapshots } from "./snapshots";
import { readStoredJson, toFileText } from "./storedJson";

export interface StoreOptions {
  readonly deviceId: string;
  /** What another device shows when it finds the project open. */
  readonly deviceName: string;
  readonly now: () => Date;
  readonly lockStaleMs: number;
  /** 0 for no heartbeat. */
  readonly heartbeatMs: number;
  readonly trustSameDevice: boolean;
  readonly backupMinIntervalMs: number;
  readonly backupKeep: number;
  /** Called when a record had to come from one of its copies, with the ids of all such records since the opening. */
  readonly onRestored: (damaged: DamagedRecords) => void;
}

const TELLS_AFTER_MS = 200;
/** Some minutes of writing. For what lies further back there are the automatic copies. */
const OUTLINES_MET = 50;

/** A project as one folder on the author's disk. Each subject is a module of its own beside this file. */
export class LocalFolderStore implements ProjectStore {
  readonly paths: ProjectPaths;
  /** For what was written on another device. */
  readonly foreign: ForeignFiles;
  /** What a shared drive has put beside the records comes where the author finds it. Answers the files that hold it. */
  readonly takeInCopies: () => Promise<readonly string[]>;
  private readonly now: () => Date;
  private readonly onRestored: StoreOptions["onRestored"];
  private readonly backups: Backups;
  private readonly records: RecordFiles;
  private readonly lost: ReturnType<typeof createLostRecords>;
  private readonly snapshots: Snapshots;
  private readonly lock: ProjectLock;
  /** On a drive that was pulled out, a save would otherwise start a new folder that the author never finds. */
  private letGo = () => {};
  private recovery = NOTHING_REPAIRED;
  private looking: Promise<readonly string[]> | null = null;
  private telling: ReturnType<typeof setTimeout> | undefined;
  /** As somebody last wanted to save it. */
  private latest: ProjectManifest | undefined;
  private manifest: { readonly value: ProjectManifest; readonly version: FileVersion | null } | undefined;
  private lastSave: OutlineSave | undefined;
  /** The outlines that lay in the folder lately or beside it, the latest first. What two computers part from is one of them. */
  private met: readonly ProjectManifest[] = [];

  constructor(
    private readonly fs: FileSystemPort,
    root: string,
    given: Partial<StoreOptions> = {},
  ) {
    const options = { ...DEFAULT_OPTIONS, deviceName: given.deviceId ?? DEFAULT_OPTIONS.deviceId, ...given };
    const needs = { ...options, fs, paths: projectPaths(root) };
    this.paths = needs.paths;
    this.now = needs.now;
    this.backups = createBackups(needs);
    this.onRestored = options.onRestored;
    this.lost = createLostRecords({ ...needs, onLost: this.reportLost });
    this.records = createRecordFiles({
      ...needs,
      backups: this.backups,
      onRestored: this.reportRestored,
      onLost: (folder, id, isStillDamaged) => {
        if (folder !== kinds.DOCUMENT.folder) this.lost.add(`${folder}/${id}.json`, isStillDamaged); // scenes are told when they are read
      },
    });
    this.foreign = createForeignFiles({ ...needs, backups: this.backups, records: this.records });
    this.snapshots = createSnapshots({ ...needs, loadDocument: this.loadDocument });
    this.lock = createProjectLock(needs);
    const { foreign, records, commonPast } = this;
    const listScenes = this.lists(kinds.DOCUMENT);
    this.takeInCopies = createConflictedCopies(this, { ...needs, foreign, records, listScenes, commonPast }).takeIn;
  }

  /** Makes the folder of a new project and opens it. */
  static async create(
    fs: FileSystemPort,
    root: string,
    details: { readonly title: string; readonly language?: string },
    options: Partial<StoreOptions> = {},
  ): Promise<{ readonly store: LocalFolderStore; readonly manifest: ProjectManifest }> {
    const store = new LocalFolderStore(fs, root, options);
    const { paths } = store;
    if (await fs.exists(paths.manifest)) throw new InvalidProjectError("ya existe un proyecto en esa carpeta.");
    const manifest = newManifest(details.title, store.now(), details.language);
    await fs.writeTextAtomic(paths.manifest, toFileText(manifest)); // first: it also makes the folder outlast a power cut
    await Promise.all(PROJECT_FOLDERS.map((name) => fs.ensureDir(paths.folder(name))));
    return { store, manifest: await store.open() };
  }

  /** As a book of its own, it gets a new id. */
  async open({ takeOverLock = false, asOwnBook = false } = {}): Promise<ProjectManifest> {
    const { fs, paths } = this;
    const isProject =
      (await fs.exists(paths.manifest)) ||
      (await this.backups.list(paths.manifestBackupsDir)).length > 0 ||
      (await this.hasScenes());
    if (!isProject && !(await fs.isDirectory(paths.root))) throw new ProjectAwayError();
    if (!isProject) throw new InvalidProjectError("no se encontró project.json.");
    await refuseLinkedFolders(fs, paths);
    const { crashed, cannotSave } = await this.lock.acquire(takeOverLock);
    this.letGo = fs.holdFolder(paths.root);
    try {
      const finished = await finishInterruptedWrites(fs, paths, this.now());
      this.recovery = { ...NOTHING_REPAIRED, uncleanShutdown: crashed !== null, cannotSave, ...finished };
      await this.getManifest().catch((error) => this.beginOutline(error));
      const hasCopies = hasCopyBeside(await this.takeInCopies());
      await this.bringBackSynopses(); // only now: those of another computer would pass for old ones
      if (crashed) await this.dropRepeated();
      const gathered = await this.gatherScenes();
      this.recovery = { ...this.recovery, hasCopies };
      const manifest = asOwnBook ? await this.takeNewId(gathered) : gathered;
      if (crashed) await this.backUpSince(crashed.acquiredAt);
      await this.records.backUp(kinds.manifestPlace(paths));
      this.lock.startHeartbeat();
      return manifest;
    } catch (error) {
      await this.lock.release().catch(() => {}); // what failed first is what the author needs to know
      this.letGo();
      throw error;
    }
  }

  private async takeNewId(manifest: ProjectManifest): Promise<ProjectManifest> {
    await this.records.save(kinds.manifestPlace(this.paths), { ...manifest, id: newId() }, manifest.rev);
    return this.getManifest();
  }

  /** Neither the outline nor a copy of it can be read. The scenes lie there all the same, and get a new one. */
  private async beginOutline(error: unknown): Promise<void> {
    if (!(error instanceof InvalidProjectError && (await this.hasScenes()))) throw error;
    const [folder = ""] = this.paths.root.split("/").slice(-1);
    await this.putInPlace({ ...newManifest(folder.replace(PROJECT_FOLDER_EXTENSION, ""), this.now()), rev: 0 });
  }

  private async bringBackSynopses(): Promise<void> {
    const manifest = await this.getManifest();
    const [copy] = await this.copiedOutlines(1);
    const value = copy ? withLaterSynopses(manifest, copy, this.now()) : manifest;
    if (value !== manifest) await this.putInPlace(value);
  }

  /**
   * A crash may leave chapters whose text another scene has. They go before anybody writes on in that. It takes reading every
   * scene.
   */
  async dropRepeated(): Promise<void> {
    const manifest = await this.getManifest();
    const value = await withoutJoined(manifest, this.lists(kinds.DOCUMENT), this.now());
    if (value !== manifest) await this.putInPlace(value);
    await this.dropLeftovers(value);
  }

  /** A full disk refuses it: the next opening does it, and it shows all the same. */
  private async putInPlace(value: ProjectManifest): Promise<void> {
    this.manifest = { value, version: await this.fs.versionOf(this.paths.manifest) };
    await this.saveManifest(value, value.rev).catch(() => {});
  }

  private async hasScenes(): Promise<boolean> {
    return (await this.fs.list(this.paths.folder("docs"))).some((name) => name.endsWith(".json"));
  }

  /** The outline with every scene that lies on the disk, for whoever begins to show the project. */
  async gatherScenes(): Promise<ProjectManifest> {
    const manifest = await this.getManifest();
    const lost = await this.dropLeftovers(manifest);
    this.recovery = { ...this.recovery, foundScenes: lost.map((scene) => scene.id) };
    if (lost.length === 0) return manifest;
    const copies = (await this.copiedOutlines()).map(({ binder }) => binder);
    await this.putInPlace(withLostScenes(manifest, lost, copies, this.now()));
    return this.getManifest();
  }

  /** Answers the other scenes that this outline doesn't know. */
  private async dropLeftovers(manifest: ProjectManifest): Promise<readonly DocumentRecord[]> {
    const { lost, leftovers } = await findUnknownScenes(manifest, this.lists(kinds.DOCUMENT));
    const deletedAt = this.now().toISOString();
    // Now, while their text is still found elsewhere. On a full disk, the next opening does it.
    for (const scene of leftovers) await this.saveDocument({ ...scene, deletedAt }, scene.rev).catch(() => {});
    return lost;
  }

  /** What is queued by now is still written. */
  async close(): Promise<void> {
    await allWritten(this.paths.root);
    clearTimeout(this.telling); // the next project must not be blamed, and the next opening finds them again
    this.telling = undefined;
    this.lost.forget();
    if (!this.lock.isHeld()) return;
    try {
      await this.records.backUpSaved();
      await this.records.backUp(kinds.manifestPlace(this.paths));
    } finally {
      await this.lock.release().finally(this.letGo);
    }
  }

  get lastRecovery(): RecoveryReport {
    return this.recovery;
  }

  /** Reads the file again only when somebody has written it. */
  async getManifest(): Promise<ProjectManifest> {
    const version = await this.fs.versionOf(this.paths.manifest);
    if (this.manifest?.version !== version) {
      this.manifest = { value: await this.records.load(kinds.manifestPlace(this.paths)), version };
      this.meet(this.manifest.value);
    }
    return this.manifest.value;
  }

  manifestVersion = async () => this.records.versionOf(kinds.manifestPlace(this.paths));

  async saveManifest(manifest: ProjectManifest, expectedRev: number): Promise<ProjectManifest> {
    if (this.manifest && this.manifest.value.id !== manifest.id) {
      throw new InvalidProjectError("ese project.json es de otro proyecto.");
    }
    if (kinds.isManifest(manifest)) this.latest = manifest;
    const next = withSave(manifest, expectedRev + 1, this.lastSave);
    const saved = await this.records.save(kinds.manifestPlace(this.paths), next, expectedRev);
    [this.lastSave] = next.saves ?? [];
    this.meet(saved);
    return saved;
  }

  /** What both were made from, as far as this computer has had it. */
  commonPast = async (ours: ProjectManifest, theirs: ProjectManifest): Promise<ProjectManifest | null> => {
    this.meet(theirs);
    if (isMadeFrom(ours, theirs) || isMadeFrom(theirs, ours)) return commonPast(ours, theirs, []);
    const copies = (await this.copiedOutlines()).filter((copy) => copy !== this.latest); // that one may never have been saved
    return commonPast(ours, theirs, [...this.met, ...copies]);
  };

  private meet(manifest: ProjectManifest): void {
    const [last] = this.met;
    if (last && isMadeFrom(last, manifest) && isMadeFrom(manifest, last)) return;
    this.met = [manifest, ...this.met].slice(0, OUTLINES_MET);
  }

  loadDocument = async (id: string): Promise<DocumentRecord> => {
    try {
      const scene = await this.records.load(kinds.placeOf(this.paths, kinds.DOCUMENT, id));
      // A chapter may have passed for left over while a shared drive was still bringing the scene and outline that it belongs to.
      const isShown =
        isDeleted(scene) && this.manifest?.value.binder.some((node) => node.id === id && !isDeleted(node));
      return isShown ? { ...scene, deletedAt: null } : scene;
    } catch (error) {
      // Told at once: the copies that still have its text may be gone by the time the author opens that scene.
      const wasWritten = this.manifest?.value.binder.some((node) => node.id === id && node.words);
      const isGone = error instanceof DomainError && !(error instanceof ProjectAwayError);
      if (wasWritten && isGone && !(await this.isStillElsewhere(id, error))) this.report("lostScenes", id);
      throw error;
    }
  };
  saveDocument = this.saves(kinds.DOCUMENT);
  documentVersion = async (id: string) => this.records.versionOf(kinds.placeOf(this.paths, kinds.DOCUMENT, id));
  listDocumentBackups = async (id: string) => this.backups.list(this.paths.recordBackupsDir("docs", id));
  loadDocumentBackup = async (id: string, name: string) =>
    this.records.loadBackup(kinds.placeOf(this.paths, kinds.DOCUMENT, id), name);

  loadNote = this.loads(kinds.NOTE);
  saveNote = this.saves(kinds.NOTE);
  listNotes = this.lists(kinds.NOTE);

  loadBookmark = this.loads(kinds.BOOKMARK);
  saveBookmark = this.saves(kinds.BOOKMARK);
  listBookmarks = this.lists(kinds.BOOKMARK);

  loadGlossaryEntry = this.loads(kinds.GLOSSARY_ENTRY);
  saveGlossaryEntry = this.saves(kinds.GLOSSARY_ENTRY);
  listGlossary = this.lists(kinds.GLOSSARY_ENTRY);

  loadBoard = this.loads(kinds.BOARD);
  saveBoard = this.saves(kinds.BOARD);
  listBoards = this.lists(kinds.BOARD);

  loadLayout = this.loads(kinds.LAYOUT);
  saveLayout = this.saves(kinds.LAYOUT);
  listLayouts = this.lists(kinds.LAYOUT);

  loadAsset = this.loads(kinds.ASSET);
  saveAsset = this.saves(kinds.ASSET);
  listAssets = this.lists(kinds.ASSET);

  /** The folders in which somebody else has written since the last look. A scene is read when it is opened. */
  foldersWithNews(): Promise<readonly string[]> {
    this.looking ??= this.lookForNews().finally(() => {
      this.looking = null;
    });
    return this.looking;
  }

  private async lookForNews(): Promise<readonly string[]> {
    const folders: string[] = [];
    for (const { folder } of kinds.ALL) {
      const hasNews = folder !== "docs" && (await this.records.hasNews(folder).catch(() => false)); // the next look tries again
      if (hasNews) folders.push(folder);
    }
    return folders;
  }

  /** The bytes go first: a failure in between leaves a file that no list shows, not a picture that no one can see. */
  async createAsset(fileName: string, bytes: Uint8Array): Promise<AssetRecord> {
    const asset = newAssetRecord(fileName, bytes, this.now());
    await this.records.requireProjectFolder();
    await this.fs.writeBytesAtomic(this.paths.assetFile(asset.id, asset.ext), bytes);
    return this.saveAsset(asset, 0);
  }

  async loadAssetBytes(id: string): Promise<Uint8Array> {
    const { ext } = await this.loadAsset(id);
    const file = this.paths.assetFile(id, ext);
    if (!(await this.fs.exists(file))) throw new NotFoundError("asset", id);
    return this.fs.readBytes(file);
  }

  createSnapshot = (documentId: string, label?: string) => this.snapshots.create(documentId, label ?? null);
  listSnapshots = (documentId: string) => this.snapshots.list(documentId);
  loadSnapshot = (documentId: string, snapshotId: string) => this.snapshots.load(documentId, snapshotId);

  async saveImportReport(id: string, report: ImportReport): Promise<string> {
    const file = this.paths.importReport(id);
    await this.records.requireProjectFolder();
    await this.fs.writeTextAtomic(file, toFileText(report));
    return file;
  }

  /** The records whose own file is damaged or gone, by the path at which each belongs in another folder. */
  async rescued(folder: string): Promise<ReadonlyMap<string, EntityMeta>> {
    const found = new Map<string, EntityMeta>();
    for (const kind of kinds.ALL) {
      for (const record of await this.lists<EntityMeta>(kind)()) {
        const isRescued = this.recovery.restoredFromBackup.includes(record.id);
        if (isRescued) found.set(projectPaths(folder).record(kind.folder, record.id), record);
      }
    }
    return found;
  }

  /** The cloud has brought the outline and never this scene, which may be too long for it. */
  private async isStillElsewhere(id: string, error: DomainError): Promise<boolean> {
    if (!(error instanceof NotFoundError)) return false;
    const state = await readStoredJson(this.fs, joinPath(this.paths.root, SYNC_STATE_FILE)).catch(() => null);
    const synced = state?.state === "sound" && isRec(state.value) ? state.value.records : null;
    return isRec(synced) && !(`docs/${id}.json` in synced);
  }

  /** A session copies what it wrote when it ends, which a crash leaves undone. */
  private async backUpSince(time: string): Promise<void> {
    for (const kind of kinds.ALL) {
      for (const { id, updatedAt } of await this.lists<EntityMeta>(kind)()) {
        if (updatedAt >= time) await this.records.backUp(kinds.placeOf<EntityMeta>(this.paths, kind, id));
      }
    }
  }

  /** Newest first, beginning with the one that a full disk may have refused. */
  private async copiedOutlines(most?: number): Promise<readonly ProjectManifest[]> {
    const place = kinds.manifestPlace(this.paths);
    const names = (await this.backups.list(place.backupsDir)).slice(0, most);
    const copies = await Promise.all(names.map((name) => this.records.loadBackup(place, name).catch(() => null)));
    return [this.latest, ...copies].flatMap((manifest) => manifest ?? []);
  }

  private loads<T extends EntityMeta>(kind: kinds.RecordKind<T>) {
    return async (id: string): Promise<T> => this.records.load(kinds.placeOf(this.paths, kind, id));
  }

  private saves<T extends EntityMeta>(kind: kinds.RecordKind<T>) {
    return async (record: T, expectedRev: number): Promise<T> =>
      this.records.save(kinds.placeOf(this.paths, kind, record.id), record, expectedRev);
  }

  private lists<T extends EntityMeta>(kind: kinds.RecordKind<T>) {
    return (isWanted?: (id: string) => boolean): Promise<readonly T[]> =>
      this.records.list(kind.folder, (id) => kinds.placeOf(this.paths, kind, id), isWanted);
  }

  private reportRestored = (file: string, id: string): void => {
    if (file === this.paths.manifest) {
      this.recovery = { ...this.recovery, manifestRestoredFromBackup: true };
      this.tellRestored();
    } else this.report("restoredFromBackup", id);
  };

  private reportLost = (records: readonly string[]): void => {
    this.recovery = { ...this.recovery, lostRecords: [...this.recovery.lostRecords, ...records] };
    this.tellRestored();
  };

  private report(list: keyof DamagedRecords, id: string): void {
    if (this.recovery[list].includes(id)) return;
    this.recovery = { ...this.recovery, [list]: [...this.recovery[list], id] };
    this.tellRestored();
  }

  private tellRestored(): void {
    // A folder that is still being synced may lack thousands.
    this.telling ??= setTimeout(() => {
      this.telling = undefined;
      const { restoredFromBackup, lostScenes, lostRecords } = this.recovery;
      this.onRestored({ restoredFromBackup, lostScenes, lostRecords });
    }, TELLS_AFTER_MS);
  }
}

function newManifest(title: string, now: Date, language = "es"): ProjectManifest {
  return { ...createMeta(now), title: title.trim() || kinds.UNTITLED, language, binder: createRootNodes(now) };
}

const DEFAULT_OPTIONS: StoreOptions = {
  deviceId: "dispositivo-desconocido",
  deviceName: "dispositivo-desconocido",
  now: () => new Date(),
  lockStaleMs: 60_000,
  heartbeatMs: 15_000,
  trustSameDevice: false,
  backupMinIntervalMs: 300_000,
  backupKeep: 20,
  onRestored: () => {},
};

const NOTHING_REPAIRED: RecoveryReport = {
  uncleanShutdown: false,
  promoted: [],
  discarded: [],
  restoredFromBackup: [],
  lostScenes: [],
  lostRecords: [],
  manifestRestoredFromBackup: false,
  foundScenes: [],
  hasCopies: false,
  cannotSave: false,
};
