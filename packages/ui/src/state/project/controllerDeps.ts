import type { ProjectHost } from "../../host/projectHost";
import type { TextValues } from "../../i18n/t";
import type { NoticeKey, ProjectNotice, ProjectState } from "../projectState";
import { messageOf } from "./failure";

/** What every subject of the controller is handed. */
export interface ControllerDeps {
  readonly host: ProjectHost;
  readonly get: () => ProjectState;
  readonly set: (changes: Partial<ProjectState>) => void;
  /** Takes the place of the notice before. */
  readonly notify: (kind: ProjectNotice["kind"], key: NoticeKey, values?: TextValues) => void;
  /** An error's notice, with the message of what went wrong. */
  readonly fail: (key: NoticeKey, error: unknown) => void;
  /** After a save: a notice that something could not be saved has had its day. */
  readonly calm: () => void;
}

export function createDeps(host: ProjectHost, { getState: get, setState: set }: StateStore): ControllerDeps {
  const notify: ControllerDeps["notify"] = (kind, key, values) =>
    set({ notice: values ? { kind, key, values } : { kind, key } });
  const fail: ControllerDeps["fail"] = (key, error) => notify("error", key, { message: messageOf(error) });
  const calm = () => {
    const { notice, saveState } = get();
    if (notice?.key === "notice.saveFailed" && saveState !== "error") set({ notice: null });
  };
  return { host, get, set, notify, fail, calm };
}

interface StateStore {
  getState(): ProjectState;
  setState(changes: Partial<ProjectState>): void;
}
