import { makeLocator } from "@marlevo/core";
import { create } from "zustand";
import type { ProjectController } from "./projectController";
import type { ProjectState } from "./projectState";
import { useController } from "./useProject";
import { useWorkspace, type WorkMode, type WorkspaceState } from "./workspace";
import { requestWriteFocus } from "./writeFocus";

/** Somewhere in the project that the author can come back to. */
export interface Place {
  readonly view: WorkMode | "glossary";
  /** What is open there: a scene, a glossary entry, a section of the lore, a folder of the corkboard. */
  readonly id: string | null;
}

export interface PlaceHistory {
  /** Oldest first. */
  readonly places: readonly Place[];
  /** The current one; -1 without any. */
  readonly index: number;
}

interface NavigationState {
  readonly history: PlaceHistory;
  record(place: Place): void;
  /** Leaves out what can no longer be gone to, such as scenes in the trash. */
  forget(isGone: (place: Place) => boolean): void;
  /** Moves along the history. null where it ends. */
  step(delta: -1 | 1): Place | null;
  clear(): void;
}

const MAX_PLACES = 100;
const NOWHERE: PlaceHistory = { places: [], index: -1 };

export const useNavigation = create<NavigationState>()((set, get) => ({
  history: NOWHERE,
  record: (place) => set({ history: visit(get().history, place) }),
  forget: (isGone) => set({ history: without(get().history, isGone) }),
  step(delta) {
    const { places, index } = get().history;
    const place = places[index + delta];
    if (place) set({ history: { places, index: index + delta } });
    return place ?? null;
  },
  clear: () => set({ history: NOWHERE }),
}));

export function canGoBack({ index }: PlaceHistory): boolean {
  return index > 0;
}

export function canGoForward({ places, index }: PlaceHistory): boolean {
  return index < places.length - 1;
}

/** Goes one place back or forward. */
export function useNavigator(): (delta: -1 | 1) => void {
  const controller = useController();
  return (delta) => {
    const { record, forget, step } = useNavigation.getState();
    const project = controller.store.getState();
    const locate = makeLocator(project.manifest?.binder ?? []);
    record(placeOf(useWorkspace.getState(), project)); // the author may have only just come here
    forget(({ view, id }) => view === "write" && id !== null && !locate(id)?.alive);
    const place = step(delta);
    // The button that led away still has the keyboard, and nobody presses it again now.
    if (place?.view === "write" && document.activeElement?.closest("header nav")) requestWriteFocus();
    if (place) goToPlace(place, controller);
  };
}

export function placeOf(
  { mode, loreSection, corkFolderId }: WorkspaceState,
  { selectedId, glossaryView }: ProjectState,
): Place {
  switch (mode) {
    case "write":
      return glossaryView ? { view: "glossary", id: glossaryView.selectedId } : { view: mode, id: selectedId };
    case "lore":
      return { view: mode, id: loreSection };
    case "corkboard":
      return { view: mode, id: corkFolderId };
    default:
      return { view: mode, id: null };
  }
}

/** Going somewhere new forgets the places ahead. */
export function visit(history: PlaceHistory, place: Place): PlaceHistory {
  const { places, index } = history;
  const current = places[index];
  if (current?.view === place.view && current.id === place.id) return history;
  // The text area without a scene, as it is for a moment when a project opens, is nothing to come back to.
  if (current?.view === "write" && current.id === null) {
    return visit({ places: places.slice(0, index), index: index - 1 }, place);
  }
  const visited = [...places.slice(0, index + 1), place].slice(-MAX_PLACES);
  return { places: visited, index: visited.length - 1 };
}

/** Two places that become neighbours because of it and are the same count once. */
export function without({ places, index }: PlaceHistory, isGone: (place: Place) => boolean): PlaceHistory {
  const left = (part: readonly Place[], from: PlaceHistory) =>
    part.filter((place) => !isGone(place)).reduce(visit, from);
  const behind = left(places.slice(0, index + 1), NOWHERE);
  return { places: left(places.slice(index + 1), behind).places, index: behind.index };
}

/** Everything changes at once, so whoever records places sees only the one arrived at, however long a scene loads. */
export function goToPlace({ view, id }: Place, { select, glossary }: ProjectController): void {
  const { setMode, setLoreSection, setCorkFolder } = useWorkspace.getState();
  setMode(view === "glossary" ? "write" : view);
  if (view === "lore" && id) setLoreSection(id);
  if (view === "corkboard") setCorkFolder(id);
  if (view === "glossary") glossary.openView(id ?? undefined);
  if (view === "write") {
    // What had the keyboard goes with the old place, so the text takes it. Only the header's buttons stay.
    if (!document.activeElement?.closest("header")) requestWriteFocus();
    glossary.closeView();
    if (id) void select(id);
  }
}
