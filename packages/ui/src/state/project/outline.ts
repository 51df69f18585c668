import {
  ancestorsOf,
  type Binder,
  type BinderNode,
  childrenOf,
  createNode,
  customKindIds,
  findRoot,
  isDeleted,
  moveNode,
  type NodeInfoPatch,
  renameNode,
  restoreNode,
  setNodeInfo,
  trashNode,
  withWords,
} from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ProjectState } from "../projectState";
import type { Step } from "../records/history";
import { takeWriteFocus } from "../writeFocus";
import { nodeAtHand } from "../writingPositions";
import type { ControllerDeps } from "./controllerDeps";
import { isNamed } from "./failure";
import type { ManifestSaves } from "./manifestSaves";
import type { OutlineSteps } from "./outlineSteps";
import type { Selection } from "./selection";

type Operations = Pick<
  ProjectController,
  "toggle" | "expand" | "addNode" | "startRename" | "rename" | "move" | "trash" | "restore" | "setNodeInfo"
>;

export function createOutline(
  deps: ControllerDeps,
  manifest: ManifestSaves,
  selection: Selection,
  { remember, forget }: OutlineSteps,
): Operations {
  const { get, set, notify } = deps;
  const nodeWith = (id: string) => get().manifest?.binder.find((node) => node.id === id);

  function expand(id: string): void {
    if (!get().expanded.has(id)) set({ expanded: new Set([...get().expanded, id]) });
  }

  function startRename(renamingId: string | null): void {
    if (renamingId) takeWriteFocus(); // a scene still on its way must not take the keyboard from the name
    set({ renamingId });
  }

  /** Another computer may have thrown away what the author writes about here. */
  function bringBack(id: string): void {
    if (nodeWith(id)?.deletedAt) manifest.keepInOutline(id);
  }

  /** A key pressed by mistake would otherwise take a scene away without a word. */
  function leaveTrashed(id: string): void {
    const node = get().manifest?.binder.find((one) => one.id === id);
    if (!node || !isDeleted(node)) return;
    notify("info", "notice.trashed", { title: node.title }, { kind: "restore", nodeId: id });
    selection.leaveTrashed();
  }

  // Each gives the way back.

  function rename(id: string, title: string): Step | null {
    const before = nodeWith(id)?.title;
    changeByRules(deps, manifest, (binder) => renameNode(binder, id, title));
    return before === undefined || nodeWith(id)?.title === before ? null : () => rename(id, before);
  }

  function move(id: string, parentId: string, index: number): Step | null {
    const before = placeOf(get(), id);
    if (!changeByRules(deps, manifest, (binder) => moveNode(binder, id, parentId, index))) return null;
    expand(parentId);
    leaveTrashed(id);
    if (nodeWith(id)?.deletedAt) return () => restoreOpen(id);
    const after = placeOf(get(), id);
    const hasMoved = after.parentId !== before.parentId || after.index !== before.index;
    return hasMoved && before.parentId ? () => move(id, before.parentId, before.index) : null;
  }

  function trash(id: string): Step | null {
    if (!changeByRules(deps, manifest, (binder) => trashNode(binder, id))) return null;
    leaveTrashed(id);
    return () => restoreOpen(id);
  }

  function restore(id: string): Step | null {
    const offer = get().notice?.offer;
    if (offer && "nodeId" in offer && offer.nodeId === id) set({ notice: null });
    return changeByRules(deps, manifest, (binder) => restoreNode(binder, id)) ? () => trash(id) : null;
  }

  /** A scene that went while it was open opens again. */
  function restoreOpen(id: string): Step | null {
    const back = restore(id);
    if (get().selectedId === null) void selection.operations.select(id);
    return back;
  }

  function changeInfo(id: string, patch: NodeInfoPatch): void {
    const ownKinds = customKindIds(get().manifest?.lore);
    changeByRules(deps, manifest, (binder) => setNodeInfo(binder, id, patch, new Date(), ownKinds));
  }

  function choose(id: string, patch: NodeInfoPatch): Step | null {
    const before = nodeWith(id);
    changeInfo(id, patch);
    if (!before || nodeWith(id) === before) return null;
    const { status = "", tags = [], goal = null, color = null } = before;
    return () => choose(id, { status, tags, goal, color });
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
      bringBack(id);
      remember(rename(id, title));
    },
    move: (id, parentId, index) => remember(move(id, parentId, index)),
    trash: (id) => remember(trash(id)),
    restore: (id) => remember(restore(id)),
    setNodeInfo(id, patch) {
      bringBack(id);
      if (CHOSEN.some((field) => field in patch)) return remember(choose(id, patch));
      forget(); // whoever wants to take something back now means what was written, which its box does
      changeInfo(id, patch);
    },
  };
}

/** What outline and corkboard show of a node and nobody has to write again. */
const CHOSEN = ["status", "tags", "goal", "color"] as const;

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

/** As `moveNode` takes it. */
function placeOf({ manifest }: ProjectState, id: string) {
  const binder = manifest?.binder ?? [];
  const parentId = binder.find((node) => node.id === id)?.parentId ?? "";
  return { parentId, index: childrenOf(binder, parentId).findIndex((node) => node.id === id) };
}

/** Where a new node goes when nobody says: into the selected folder, or beside the selected scene. */
function folderAtHand({ manifest, selectedId }: ProjectState): string {
  const binder = manifest?.binder ?? [];
  const node = manifest && nodeAtHand(binder, manifest.id, selectedId);
  if (node?.kind === "folder") return node.id;
  return node?.parentId ?? findRoot(binder, "manuscript").id;
}
