import type { ControllerDeps } from "./controllerDeps";

/** While the project or the window closes no scene takes typing: what was typed would have no place to go. */
export function createSceneLocks({ get, set }: ControllerDeps) {
  const locks = new Set<object>();

  /** Also a scene that is still being opened then is locked when it shows. The result lets the author write again. */
  function lockAll(): () => void {
    const lock = {};
    locks.add(lock);
    show();
    return () => {
      locks.delete(lock);
      show();
    };
  }

  function isLocked(): boolean {
    return locks.size > 0;
  }

  function show(): void {
    const { editing } = get();
    if (editing && editing.isLocked !== isLocked()) set({ editing: { ...editing, isLocked: isLocked() } });
  }

  return { lockAll, isLocked };
}

export type SceneLocks = ReturnType<typeof createSceneLocks>;
