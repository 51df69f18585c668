import {
  ancestorsOf,
  type Binder,
  type BinderNode,
  createNode,
  customKindIds,
  findRoot,
  isDeleted,
  moveNode,
  renameNode,
  restoreNode,
  setNodeInfo,
  trashNode,
  withWords,
} from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ProjectState } from "../projectState";
import { takeWriteFocus } from "../writeFocus";
import { nodeAtHand } from "../writingPositions";
import type { ControllerDeps } from "./controllerDeps";
import { isNamed } from "./failure";
import type { ManifestSaves } from "./manifestSaves";
import type { Selection } from "./selection";

type Operations = Pick<
  ProjectController,
  "toggle" | "expand" | "addNode" | "startRename" | "rename" | "move" | "trash" | "restore" | "setNodeInfo"
>;

export function createOutline(deps: ControllerDeps, manifest: ManifestSaves, selection: Selection): Operations {
  const { get, set, notify } = deps;

  function expand(id: string): void {
    if (!get().expanded.has(id)) set({ expanded: new Set([...get().expanded, id]) });
  }

  function startRename(renamingId: string | null): void {
    if (renamingId) takeWriteFocus(); // a scene still on its way must not take the keyboard from the name
    set({ renamingId });
  }

  /** A key pressed by mistake would otherwise take a scene away without a word. */
  function leaveTrashed(id: string): void {
    const node = get().manifest?.binder.find((one) => one.id === id);
    if (!node || !isDeleted(node)) return;
    notify("info", "notice.trashed", { title: node.title }, { kind: "restore", nodeId: id });
    selection.leaveTrashed();
  }

  return {
    expand,
    startRename,
    toggle(id) {
      const open = new Set(get().expanded);
      if (!open.delete(id)) open.add(id);
      set({ expanded: open });
    },
    addNode(kind, parentId) {
      let node: BinderNode | undefined;
      const isMade = changeByRules(deps, manifest, (binder) => {
        const made = createNode(binder, { kind, title: "", parentId: parentId ?? folderAtHand(get()) });
        node = made.node;
        return kind === "text" ? withWords(made.binder, node.id, 0) : made.binder;
      });
      if (!isMade || !node) return;
      for (const folder of ancestorsOf(get().manifest?.binder ?? [], node)) expand(folder.id); // or its name could not be typed
      startRename(node.id);
      if (kind === "text") void selection.selectNew(node.id);
    },
    rename(id, title) {
      set({ renamingId: null });
      changeByRules(deps, manifest, (binder) => renameNode(binder, id, title));
    },
    move(id, parentId, index) {
      if (!changeByRules(deps, manifest, (binder) => moveNode(binder, id, parentId, index))) return;
      expand(parentId);
      leaveTrashed(id);
    },
    trash(id) {
      if (changeByRules(deps, manifest, (binder) => trashNode(binder, id))) leaveTrashed(id);
    },
    restore(id) {
      if (get().notice?.offer?.nodeId === id) set({ notice: null });
      changeByRules(deps, manifest, (binder) => restoreNode(binder, id));
    },
    setNodeInfo(id, patch) {
      const ownKinds = customKindIds(get().manifest?.lore);
      changeByRules(deps, manifest, (binder) => setNodeInfo(binder, id, patch, new Date(), ownKinds));
    },
  };
}

/** A rule of the outline that refuses the change is told to the author, and the answer is false. */
export function changeByRules(
  { get, notify }: ControllerDeps,
  manifest: ManifestSaves,
  edit: (binder: Binder) => Binder,
): boolean {
  if (!get().manifest) return false;
  try {
    manifest.changeBinder(edit);
    return true;
  } catch (error) {
    if (!isNamed(error, "BinderRuleError")) throw error;
    notify("warning", "notice.binderRule", { message: error.message });
    return false;
  }
}

/** Where a new node goes when nobody says: into the selected folder, or beside the selected scene. */
function folderAtHand({ manifest, selectedId }: ProjectState): string {
  const binder = manifest?.binder ?? [];
  const node = manifest && nodeAtHand(binder, manifest.id, selectedId);
  if (node?.kind === "folder") return node.id;
  return node?.parentId ?? findRoot(binder, "manuscript").id;
}
