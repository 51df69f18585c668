import type { ProjectHost } from "../host/projectHost";
import type { TextValues } from "../i18n/t";
import { messageOf } from "./failure";
import type { NoticeKey, ProjectNotice, ProjectState } from "./projectState";

/** What every subject of the controller is handed. */
export interface ControllerDeps {
  readonly host: ProjectHost;
  readonly get: () => ProjectState;
  readonly set: (changes: Partial<ProjectState>) => void;
  /** Takes the place of the notice before. */
  readonly notify: (kind: ProjectNotice["kind"], key: NoticeKey, values?: TextValues) => void;
  /** An error's notice, with the message of what went wrong. */
  readonly fail: (key: NoticeKey, error: unknown) => void;
}

export function createDeps(host: ProjectHost, { getState: get, setState: set }: StateStore): ControllerDeps {
  const notify: ControllerDeps["notify"] = (kind, key, values) =>
    set({ notice: values ? { kind, key, values } : { kind, key } });
  return { host, get, set, notify, fail: (key, error) => notify("error", key, { message: messageOf(error) }) };
}

interface StateStore {
  getState(): ProjectState;
  setState(changes: Partial<ProjectState>): void;
}
