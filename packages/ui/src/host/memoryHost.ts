import type {
  ContextMenuAnswer,
  ContextMenuProvider,
  ContextMenuRequest,
  ImportResult,
  LocalFolderStore,
  MemoryFiles,
} from "@marlevo/core";
import { type BackEndCalls, createMemoryBackEnd, type PickedFile } from "./memoryBackEnd";
import { type Novel, plantNovel, SAMPLE_NOVEL } from "./novel";
import type { ProjectHost } from "./projectHost";

/**
 * A host without a back end, for tests and for the page in a plain browser. Its projects are real project folders on a disk in memory,
 * so revisions, conflicts, copies, versions and locks are those of the application. `outside` is the rest of the world.
 */
export interface MemoryHost extends ProjectHost {
  readonly outside: OutsideWorld;
}

type CallName = keyof BackEndCalls | "runImport";

export interface OutsideWorld {
  readonly files: MemoryFiles;
  /**
   * Does something before each call of this name: failing makes the call fail, taking long makes it slow,
   * and what it writes was written by somebody else just before. The result ends it.
   */
  before(call: CallName, action: (...args: readonly unknown[]) => unknown): () => void;
  /** Calls of this name fail until the result is called. */
  failing(call: CallName, message?: string): () => void;
  /** Calls of this name wait until the result is called. */
  holding(call: CallName): () => void;
  /** The arguments of every call of this name so far. */
  callsOf<Name extends keyof BackEndCalls>(call: Name): readonly Parameters<BackEndCalls[Name]>[];
  /** The open project, or the one in this folder, as another device writes to it. Its `open()` locks the project. */
  otherDevice(path?: string): LocalFolderStore;
  /** Puts a project among the recent ones, closed. Answers its path. */
  addNovel(title?: string, novel?: Novel): Promise<string>;
  /** What the author picks in the next dialogs that choose images or fonts; null cancels them. */
  picks(files: readonly PickedFile[] | null): void;
  /** The author wants to close the window. It stays open when something is unsaved, or when waiting for the page was given up. */
  closeWindow(): Promise<"saved" | "unsaved">;
  staysOpen(): void;
  /** A right click in the page, and the page's entries for it. */
  rightClick(request?: Partial<ContextMenuRequest>): Promise<ContextMenuAnswer>;
}

export function createMemoryHost(disk?: MemoryFiles): MemoryHost {
  let picked: readonly PickedFile[] | null = null;
  const { files, calls, runImport, storeOfOtherDevice } = createMemoryBackEnd(() => picked, disk);
  const log: { readonly name: string; readonly args: readonly unknown[] }[] = [];
  const actions = new Set<{ readonly name: string; readonly run: (...args: readonly unknown[]) => unknown }>();
  let menuProvider: ContextMenuProvider | null = null;
  let closeHandler: (() => Promise<"saved" | "unsaved">) | null = null;
  let tellStaysOpen = () => {};

  function crossing(name: string, call: (...args: never[]) => Promise<unknown>) {
    return async (...given: unknown[]) => {
      const args = structuredClone(given); // what happens to the page's objects later is no business of the back end
      log.push({ name, args });
      try {
        for (const action of [...actions]) if (action.name === name) await action.run(...args);
        return structuredClone(await call(...(args as never[])));
      } catch (error) {
        throw crossed(error);
      }
    };
  }

  function before(name: CallName, run: (...args: readonly unknown[]) => unknown): () => void {
    const action = { name, run };
    actions.add(action);
    return () => void actions.delete(action);
  }

  const outside: OutsideWorld = {
    files,
    before,
    failing: (name, message = "Disco lleno") =>
      before(name, () => {
        throw new Error(message);
      }),
    holding(name) {
      let release = () => {};
      const released = new Promise<void>((resolve) => {
        release = resolve;
      });
      const stop = before(name, () => released);
      return () => {
        stop();
        release();
      };
    },
    callsOf: <Name extends keyof BackEndCalls>(name: Name) =>
      log.flatMap((entry) => (entry.name === name ? [entry.args as Parameters<BackEndCalls[Name]>] : [])),
    otherDevice: storeOfOtherDevice,
    async addNovel(title = "El faro", novel = SAMPLE_NOVEL) {
      const { path, manifest } = await calls.createProject(title);
      const { binder, documents } = plantNovel(manifest.binder, novel);
      for (const document of documents) await calls.saveDocument(document, 0);
      await calls.saveManifest({ ...manifest, binder }, manifest.rev);
      await calls.closeProject();
      return path;
    },
    picks(next) {
      picked = next;
    },
    async closeWindow() {
      const answer = (await closeHandler?.()) ?? "saved";
      if (answer === "unsaved") tellStaysOpen();
      return answer;
    },
    staysOpen: () => tellStaysOpen(),
    rightClick: async (request) =>
      (await menuProvider?.({ ...PLAIN_CLICK, ...request })) ?? { items: [], run: () => {} },
  };

  return {
    ...(Object.fromEntries(Object.entries(calls).map(([name, call]) => [name, crossing(name, call)])) as BackEndCalls),
    runImport: (path, options, onProgress) =>
      crossing("runImport", () => runImport(path, options, onProgress))(path, options) as Promise<ImportResult>,
    setContextMenuProvider(provider) {
      menuProvider = provider;
      return () => {
        menuProvider = null;
      };
    },
    onBeforeClose(handler) {
      closeHandler = handler;
      return () => {
        closeHandler = null;
      };
    },
    onStaysOpen(listener) {
      tellStaysOpen = listener;
      return () => {
        tellStaysOpen = () => {};
      };
    },
    outside,
  };
}

const PLAIN_CLICK: ContextMenuRequest = {
  requestId: "clic",
  x: 0,
  y: 0,
  selectionText: "",
  isEditable: true,
  misspelledWord: "",
};

const TOLD_APART = ["ProjectLockedError", "RevisionConflictError", "NotFoundError", "InvalidProjectError"];

/** Classes stay behind; of an error only its message, its facts and these four names reach the page. */
function crossed(error: unknown): Error {
  if (!(error instanceof Error)) return new Error(String(error));
  const name = TOLD_APART.includes(error.name) ? error.name : "Error";
  return Object.assign(new Error(error.message), error, { name });
}
