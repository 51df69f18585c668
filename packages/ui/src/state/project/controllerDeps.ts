import { reasonOf } from "@marlevo/core";
import type { ProjectHost } from "../../host/projectHost";
import type { TextValues } from "../../i18n/t";
import type { NoticeKey, NoticeOffer, ProjectNotice, ProjectState, SaveState } from "../projectState";
import { isNamed } from "./failure";
import { createUnsavedWork } from "./unsavedWork";

/** What every subject of the controller is handed. */
export interface ControllerDeps {
  readonly host: ProjectHost;
  readonly get: () => ProjectState;
  readonly set: (changes: Partial<ProjectState>) => void;
  /** Takes the place of the notice before. */
  readonly notify: (kind: ProjectNotice["kind"], key: NoticeKey, values?: TextValues, offer?: NoticeOffer) => void;
  /** An error's notice, with the message of what went wrong. The result takes it back, should it still show. */
  readonly fail: (key: NoticeKey, error: unknown) => () => void;
  /** The author has tried again, and it worked. */
  readonly takeBack: (key: NoticeKey) => void;
  /** For the texts and the outline, which try again by themselves: the notice stays until both are saved. */
  readonly tellUnsaved: (part: WrittenPart, error: unknown, key?: NoticeKey) => void;
  readonly tellSaved: (part: WrittenPart) => void;
  /** Every state that something of this part is in. The header shows the worst of all parts. */
  readonly showSaveStates: (part: SavedPart, states: readonly SaveState[]) => void;
  /** Every part leaves there what the project's disk refuses. */
  readonly unsaved: ReturnType<typeof createUnsavedWork>;
}

type WrittenPart = "texts" | "outline";
type SavedPart = WrittenPart | RecordKind;
export type RecordKind = "glossary" | "notes" | "bookmarks" | "assets" | "boards" | "layouts";

export function createDeps(host: ProjectHost, { getState: get, setState: set }: StateStore): ControllerDeps {
  const notify: ControllerDeps["notify"] = (kind, key, values, offer) =>
    set({ notice: { kind, key, ...(values && { values }), ...(offer && { offer }) } });
  const fail: ControllerDeps["fail"] = (key, error) => {
    notify("error", key, { message: reasonOf(error) });
    const { notice } = get();
    return () => {
      if (get().notice === notice) set({ notice: null });
    };
  };

  const takeBack: ControllerDeps["takeBack"] = (key) => {
    if (get().notice?.key === key) set({ notice: null });
  };

  const failing = new Set<WrittenPart>();
  const tellUnsaved: ControllerDeps["tellUnsaved"] = (part, error, key = "notice.saveFailed") => {
    const { notice } = get();
    const isToldOnce = failing.has(part) || notice?.values?.message === reasonOf(error);
    failing.add(part);
    const isOther = notice !== null && notice.key !== key;
    if (isToldOnce && isOther) return; // or it would push aside what else went wrong
    if (isNamed(error, "RevisionConflictError")) notify("error", key);
    else fail(key, error);
  };
  const tellSaved: ControllerDeps["tellSaved"] = (part) => {
    failing.delete(part);
    if (failing.size === 0) takeBack("notice.saveFailed");
  };

  const shown = new Map<SavedPart, readonly SaveState[]>();
  const showSaveStates: ControllerDeps["showSaveStates"] = (part, states) => {
    const all = [...shown.set(part, states).values()].flat();
    const saveState = (["error", "pending", "saving"] as const).find((state) => all.includes(state)) ?? "saved";
    if (saveState !== get().saveState) set({ saveState });
  };
  const unsaved = createUnsavedWork(host);
  return { host, get, set, notify, fail, takeBack, tellUnsaved, tellSaved, showSaveStates, unsaved };
}

interface StateStore {
  getState(): ProjectState;
  setState(changes: Partial<ProjectState>): void;
}
