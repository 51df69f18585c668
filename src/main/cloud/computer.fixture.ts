import {
  createNode,
  type DocumentRecord,
  findRoot,
  isMissingFile,
  joinPath,
  LocalFolderStore,
  MemoryFiles,
  NotFoundError,
  newDocumentRecord,
  newId,
  type ProjectManifest,
  RevisionConflictError,
} from "@marlevo/core";
import { type StandInCloud, settingsOf } from "../../../e2e/cloud/standInCloud";
import { type CloudSettings, SIGNED_OUT } from "./cloudSettings";
import { createCloud } from "./createCloud";
import { readFirebaseConfig } from "./firebaseConfig";

export const BOOK = "/libros/Faro.marlevo";
export const EMAIL = "ana@example.com";
export const PASSWORD = "marea alta";

/** A computer of the author's, with a disk in memory, the real store and the real service. */
export function createComputer(
  cloud: StandInCloud,
  name: string,
  { knowsCloud = true, retryMs = 3_600_000, lookMs = 3_600_000, now = () => new Date() } = {},
) {
  const files = new MemoryFiles();
  const keyring = { isOpen: true };
  let settings: CloudSettings = { ...SIGNED_OUT, enabledProjects: [], enabledFor: {}, books: {} };
  let store = openStore();
  let taken: readonly string[] = [];
  let clouds = startService();

  function openStore(): LocalFolderStore {
    return new LocalFolderStore(files, BOOK, { deviceId: name, now, heartbeatMs: 0, trustSameDevice: true });
  }

  function startService() {
    return createCloud({
      config: knowsCloud ? readFirebaseConfig(settingsOf("http://nube.test")) : null,
      settings: {
        stored: settings,
        write: async (changed) => {
          settings = changed;
        },
      },
      deviceId: name,
      fs: files,
      secrets: {
        available: async () => keyring.isOpen,
        encrypt: async (text) => btoa(text),
        decrypt: async (text) => atob(text),
      },
      foreignFilesOf: (folder) => (folder === BOOK ? store : new LocalFolderStore(files, folder)).foreign,
      onTaken: (_folder, relPaths) => {
        taken = relPaths;
      },
      http: cloud.fetch,
      pauseMs: 1,
      now,
      pushDebounceMs: 3_600_000,
      retryMs,
      lookMs,
    });
  }

  async function changeOutline(edit: (manifest: ProjectManifest) => ProjectManifest): Promise<void> {
    for (;;) {
      const manifest = await store.getManifest();
      try {
        await store.saveManifest(edit(manifest), manifest.rev);
        return clouds.cloud.notifyLocalWrite();
      } catch (error) {
        if (!(error instanceof RevisionConflictError)) throw error;
      }
    }
  }

  /** Adds a paragraph to a scene, as an author who reads what stands there. */
  async function write(id: string, line: string): Promise<void> {
    for (;;) {
      const scene = await store.loadDocument(id).catch((error) => {
        if (error instanceof NotFoundError) return newDocumentRecord(id, { type: "doc", content: [] }, now());
        throw error;
      });
      const paragraph = { type: "paragraph", content: [{ type: "text", text: line }] };
      const content = { ...scene.content, content: [...scene.content.content, paragraph] };
      try {
        await store.saveDocument({ ...scene, content } as DocumentRecord, scene.rev);
        return clouds.cloud.notifyLocalWrite();
      } catch (error) {
        if (!(error instanceof RevisionConflictError)) throw error;
      }
    }
  }

  return {
    name,
    files,
    keyring,
    get cloud() {
      return clouds.cloud;
    },
    get books() {
      return clouds.cloudBooks;
    },
    /** What the window was told last of files from elsewhere. */
    get taken() {
      return taken;
    },
    get store() {
      return store;
    },
    changeOutline,
    write,
    async createBook(title: string): Promise<void> {
      ({ store } = await LocalFolderStore.create(files, BOOK, { title }, { deviceId: name, now, heartbeatMs: 0 }));
    },
    async signIn(): Promise<void> {
      await clouds.cloud.signInEmail(EMAIL, PASSWORD);
    },
    /** Of a file of the book; null when it is not there. */
    async read(relPath: string): Promise<string | null> {
      return files.readText(joinPath(BOOK, relPath)).catch((error) => {
        if (isMissingFile(error)) return null;
        throw error;
      });
    },
    /** The process ends between two steps, and starts again. */
    async dies(): Promise<void> {
      files.fails = () => "EIO";
      await clouds.cloud.setActiveProject(null).catch(() => {});
      files.fails = () => undefined;
      store = openStore();
      await store.open({ takeOverLock: true });
      clouds = startService();
      await clouds.cloud.setActiveProject(BOOK);
    },
  };
}

export type Computer = ReturnType<typeof createComputer>;

/** Answers the id of the new scene. */
export async function addScene(computer: Computer, title: string): Promise<string> {
  const id = newId();
  await computer.changeOutline((manifest) => {
    const parentId = findRoot(manifest.binder, "manuscript").id;
    return { ...manifest, binder: createNode(manifest.binder, { id, kind: "text", title, parentId }).binder };
  });
  return id;
}
