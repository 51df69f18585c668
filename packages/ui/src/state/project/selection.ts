import { ancestorsOf, type BinderNode, EMPTY_DOCUMENT, findNode, isDeleted, newDocumentRecord } from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ProjectState } from "../projectState";
import type { ControllerDeps } from "./controllerDeps";
import { RETRY_DELAY_MS } from "./failure";
import { loadScene } from "./loadScene";
import type { SceneTexts } from "./sceneTexts";

/** What is selected and open, and what the editor is asked to show of it. */
export function createSelection({ get, set, notify, fail }: ControllerDeps, texts: SceneTexts, nextKey: () => number) {
  let latest: { readonly id: string | null; isLoading: boolean } = { id: null, isLoading: false };

  async function select(id: string | null, isBegunAnew = false, load = loadScene): Promise<void> {
    if (get().glossaryView) set({ glossaryView: null });
    const isScene = isLiveScene(selectedNode({ ...get(), selectedId: id }));
    const isOpen = !isScene || get().editing?.nodeId === id || (latest.isLoading && latest.id === id);
    if (id === get().selectedId && isOpen) return;

    void texts.save(); // the scene that is left; its text goes to its own file, however long that takes
    void texts.lookAtDisk();
    const own = { id, isLoading: isScene };
    latest = own;
    if (!isScene || id === null) {
      set({ selectedId: id, editing: null, loading: "done", words: 0 });
      return;
    }
    set({ selectedId: id, loading: "running", expanded: withFoldersAround(id, get()) });
    const isWanted = () => latest === own && get().loading !== "done"; // a sync may have brought it meanwhile
    async function open(): Promise<void> {
      const loading = await texts.open(own.id ?? "", isWanted, isBegunAnew, load);
      if (isWanted()) set(loading === "done" ? { loading } : { editing: null, loading, words: 0 });
    }
    try {
      await open();
    } catch (error) {
      if (!isWanted()) return;
      set({ editing: null, loading: "failed", words: 0 }); // or the author would write in another scene under this one's name
      const takeBack = fail("notice.loadFailed", error);
      void tryAgain(open, isWanted).then(takeBack);
    }
    own.isLoading = false;
  }

  /** A scene made just now: on a slow disk the first words typed into it would be gone before the disk says that it has none. */
  function selectNew(id: string): Promise<void> {
    return select(id, false, async () => newDocumentRecord(id, EMPTY_DOCUMENT));
  }

  /** After a change of the outline: what lies in the trash is no longer open. */
  function leaveTrashed(): void {
    const node = selectedNode(get());
    if (node && isDeleted(node)) void select(null);
  }

  /**
   * The outline may tell that the open scene has grown on another computer, and can't come. This one's older text makes way for
   * that news, unless the author is writing in it.
   */
  async function followOutline(readOutline: () => Promise<void>): Promise<void> {
    const before = selectedNode(get());
    await readOutline();
    const node = selectedNode(get());
    if (node && node.id === before?.id && isDeleted(node) && !isDeleted(before)) {
      notify("info", "notice.trashed", { title: node.title }, { kind: "restore", nodeId: node.id });
    }
    if (!node || node.id !== before?.id || node.unsentRev === before.unsentRev || !texts.lacksLatest(node)) return;
    set({ editing: null });
    await select(node.id);
  }

  function reset(): void {
    latest = { id: null, isLoading: false };
  }

  const operations: Pick<
    ProjectController,
    | "select"
    | "beginAnew"
    | "setSelectionWords"
    | "focusNote"
    | "consumeNoteFocus"
    | "focusBookmark"
    | "consumeBookmarkFocus"
    | "openOccurrence"
    | "consumeFind"
  > = {
    select: (id) => select(id),
    beginAnew: () => select(get().selectedId, true),
    setSelectionWords: (selectionWords) => {
      if (selectionWords !== get().selectionWords) set({ selectionWords });
    },
    async focusNote({ id: noteId, anchor: { docId: nodeId } }) {
      await select(nodeId);
      set({ openNoteId: null, noteFocus: { nodeId, noteId, key: nextKey() } });
    },
    consumeNoteFocus: () => {
      if (get().noteFocus) set({ noteFocus: null });
    },
    async focusBookmark({ id: bookmarkId, anchor: { docId: nodeId } }) {
      await select(nodeId);
      set({ openBookmarkId: null, bookmarkFocus: { nodeId, bookmarkId, key: nextKey() } });
    },
    consumeBookmarkFocus: () => {
      if (get().bookmarkFocus) set({ bookmarkFocus: null });
    },
    async openOccurrence(nodeId, query) {
      await select(nodeId);
      set({ find: { nodeId, query, key: nextKey() } });
    },
    consumeFind: () => {
      if (get().find) set({ find: null });
    },
  };
  return { operations, selectNew, leaveTrashed, followOutline, reset };
}

export type Selection = ReturnType<typeof createSelection>;

export function selectedNode({ manifest, selectedId }: ProjectState): BinderNode | undefined {
  return manifest?.binder.find((node) => node.id === selectedId);
}

/** Whatever led to a scene, the outline shows where it is. */
function withFoldersAround(id: string, { manifest, expanded }: ProjectState): ReadonlySet<string> {
  const binder = manifest?.binder ?? [];
  const folders = ancestorsOf(binder, findNode(binder, id));
  return folders.every((folder) => expanded.has(folder.id))
    ? expanded
    : new Set([...expanded, ...folders.map((folder) => folder.id)]);
}

/** The disk may be out for a moment only. */
async function tryAgain(open: () => Promise<void>, isWanted: () => boolean): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS));
  if (isWanted()) await open().catch(() => tryAgain(open, isWanted));
}

function isLiveScene(node: BinderNode | undefined): boolean {
  return node?.kind === "text" && !isDeleted(node);
}
