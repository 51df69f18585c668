import type { BackupManager } from "../backup/backupManager";
import { InvalidProjectError } from "../record/errors";
import { duplicateProject } from "../store/duplicateProject";
import type { FileSystemPort } from "../store/fileSystemPort";
import { freePath } from "../store/freePath";
import { joinPath } from "../store/joinPath";
import { LocalFolderStore, type StoreOptions } from "../store/localFolderStore";
import { readManifest } from "../store/readManifest";
import type { DamagedRecords, ProjectManifest } from "../store/records";
import type { Duplication, ProjectSession, RecentProject, UnsavedWork, WritingPlace } from "../store/session";
import type { SearchIndex } from "../text/searchIndex";
import { bookAround, findBook } from "./bookFolder";
import { type CurrentProject, createCurrentProject } from "./currentProject";
import { folderNameFor } from "./folderNameFor";
import type { LastPlaces } from "./lastPlaces";
import type { Manuscripts } from "./projectImports";
import { createProjectSearch } from "./projectSearch";
import { type RecentList, withOpened } from "./recentList";
import type { UnsavedWorkFiles } from "./unsavedWork";

interface ProjectServiceOptions {
  readonly fs: FileSystemPort;
  /** How other devices know this one, and how often it tells them that a project is open here. */
  readonly device: Pick<StoreOptions, "deviceId" | "deviceName"> & Partial<StoreOptions>;
  readonly recents: RecentList;
  readonly backups: BackupManager;
  readonly manuscripts: Manuscripts;
  readonly places: LastPlaces;
  readonly unsaved: UnsavedWorkFiles;
  readonly openIndex: (projectId: string) => Promise<SearchIndex>;
  /** A damaged record was read from its newest copy. The author may have lost a few sentences and must look. */
  readonly onRestored: (damaged: DamagedRecords) => void;
  readonly now?: () => Date;
}

/** The back end's one open project, and the only way to it. */
export class ProjectService {
  /** The last session could not save all of the open project. */
  cameUnsaved = false;
  private project: CurrentProject | null = null;
  private lastSwitch: Promise<unknown> = Promise.resolve();
  private readonly now: () => Date;
  private readonly storeOptions: Partial<StoreOptions>;

  constructor(private readonly options: ProjectServiceOptions) {
    const { device, onRestored, now = () => new Date() } = options;
    this.now = now;
    this.storeOptions = { ...device, now, onRestored, trustSameDevice: true };
  }

  get isOpen(): boolean {
    return this.project !== null;
  }

  get current(): CurrentProject {
    if (!this.project) throw new InvalidProjectError("no hay un proyecto abierto.");
    return this.project;
  }

  create(parentFolder: string, title: string): Promise<ProjectSession> {
    return this.inOrder(async () => {
      const path = await this.freeFolderFor(parentFolder, title);
      const { store, manifest } = await LocalFolderStore.create(this.options.fs, path, { title }, this.storeOptions);
      return this.adopt(path, store, manifest);
    });
  }

  /** Where a new project with this title can lie. Not in another book: it would go with that to the trash, or be copied with it. */
  async freeFolderFor(parentFolder: string, title: string): Promise<string> {
    const around = await bookAround(this.options.fs, parentFolder);
    if (around) throw new Error(`«${around}» es la carpeta de otro libro. Elige una que esté fuera de ella.`);
    return freePath(this.options.fs, (suffix) => joinPath(parentFolder, folderNameFor(title, suffix)));
  }

  findBook(folder: string): Promise<string> {
    return findBook(this.options.fs, folder);
  }

  /**
   * The project that is open stays open until the other one is, so the author is never left without any. `asOwnBook` parts a
   * copy from the book that it was made of.
   */
  open(givenPath: string, { takeOverLock = false, asOwnBook = false } = {}): Promise<ProjectSession> {
    return this.inOrder(async () => {
      const path = joinPath(givenPath); // one spelling, so that nobody opens the same folder twice
      if (asOwnBook) await this.closeCurrent();
      if (this.project?.path === path) {
        const { store } = this.project;
        await store.dropRepeated();
        await this.rescueTyped(this.project); // its page crashed, and may not have saved the outline either
        return this.sessionOf(this.project, await store.gatherScenes());
      }
      const { fs } = this.options;
      if (!(await fs.exists(path))) throw new Error(`su carpeta ya no está en «${path}». ${IF_MOVED}`);
      const store = new LocalFolderStore(fs, path, this.storeOptions);
      return this.adopt(path, store, await store.open({ takeOverLock, asOwnBook }));
    });
  }

  async keepPlace(place: WritingPlace): Promise<void> {
    await this.options.places.keep(this.current.shown.id, place);
  }

  async keepUnsaved(work: UnsavedWork): Promise<void> {
    await this.options.unsaved.keep(work, this.current.shown);
  }

  /** Whatever is open, or `only` that one: another may be opened while it waits for its turn. */
  close(only?: CurrentProject): Promise<void> {
    return this.inOrder(async () => {
      if (!only || this.project === only) await this.closeCurrent();
    });
  }

  /** The next start does not begin with the open project. */
  async leaveShut(): Promise<void> {
    const { path } = this.current;
    const isOther = (project: RecentProject) => project.path !== path;
    await this.options.recents.change((list) =>
      list.map((project) => (isOther(project) ? project : { ...project, openedAt: "" })),
    );
  }

  /** Copies a project, open or not, to a folder beside it. Whoever closes the application meanwhile waits for it. */
  duplicate(path: string): Promise<Duplication> {
    return this.inOrder(() => this.copyBeside(path));
  }

  private async copyBeside(path: string): Promise<Duplication> {
    const { fs, recents } = this.options;
    const from = joinPath(path);
    const title = `${(await readManifest(fs, from)).title} (copia)`;
    const parent = from.slice(0, from.lastIndexOf("/") + 1);
    const to = await freePath(
      fs,
      (suffix) => parent + folderNameFor(title, suffix),
      (n) => ` ${n}`, // «Saga (copia) 2» reads better than two pairs of brackets
    );
    const { leftBehind } = await duplicateProject(fs, from, to, { title, now: this.now() });
    // Never opened: the next start goes on in the book the author was writing, not in its copy.
    const copy = { path: to, title, openedAt: "" };
    return { recents: await recents.change((list) => withOpened(list, copy)), leftBehind };
  }

  private async adopt(path: string, store: LocalFolderStore, manifest: ProjectManifest): Promise<ProjectSession> {
    const { recents, backups, manuscripts, openIndex } = this.options;
    // All of it is saved, and a lock that stays behind does not keep this computer out.
    await this.closeCurrent().catch((error) => console.error(error));
    const { id, title } = manifest;
    // A list that cannot be written is no reason to refuse a project that is open.
    await this.foldersGone(id)
      .then((gone) =>
        recents.change((list) => withOpened(list, { path, id, title, openedAt: this.now().toISOString() }, gone)),
      )
      .catch((error) => console.error(error));
    this.project = createCurrentProject(
      path,
      store,
      manifest,
      createProjectSearch(store, () => openIndex(id)),
      manuscripts,
    );
    void backups.projectOpened({ path, title });
    return this.sessionOf(this.project, manifest);
  }

  /** Where the same project lay before somebody moved it. */
  private async foldersGone(id: string): Promise<readonly string[]> {
    const { fs, recents } = this.options;
    const gone: string[] = [];
    for (const project of await recents.read()) {
      if (project.id === id && !(await fs.exists(project.path))) gone.push(project.path);
    }
    return gone;
  }

  private async sessionOf(project: CurrentProject, manifest: ProjectManifest): Promise<ProjectSession> {
    const { path, store } = project;
    const { places, unsaved } = this.options;
    project.show(manifest);
    const left = await unsaved.read(manifest).catch((error) => {
      console.error(error); // the rest of the book is there all the same
      return null;
    });
    this.cameUnsaved = left !== null;
    return {
      path,
      manifest,
      recovery: store.lastRecovery,
      lastPlace: await places.read(manifest.id),
      unsaved: left,
    };
  }

  /** What is saved while the closing copy is being made still reaches the disk. */
  private async closeCurrent(): Promise<void> {
    const closing = this.project;
    if (!closing) return;
    await this.rescueTyped(closing); // its window may be gone for good
    await closing.imports.stop();
    await closing.filesMade();
    closing.search.close();
    await this.options.backups.projectClosing();
    this.project = null;
    await closing.store.close();
  }

  private async rescueTyped({ typed, shown }: CurrentProject): Promise<void> {
    try {
      const rescued = await typed.rescue();
      if (rescued) {
        const { place, unsaved } = rescued;
        await this.options.unsaved.renewText(place.nodeId, unsaved, shown);
        await this.keepPlace(place);
      }
      typed.forget(); // only now: nobody else has it
    } catch (error) {
      console.error(error); // the rest of the book is there all the same
    }
  }

  /** Opening and closing take their turns, or two projects could be half open at once. */
  private inOrder<T>(task: () => Promise<T>): Promise<T> {
    const run = this.lastSwitch.then(task, task);
    this.lastSwitch = run;
    return run;
  }
}

const IF_MOVED = "Si la moviste, búscala con «Abrir proyecto…»; si está en otro disco, conéctalo.";
