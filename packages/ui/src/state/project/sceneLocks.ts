import type { ControllerDeps } from "./controllerDeps";

/** Scenes that take no typing for a moment, because what was typed would have no place to go. */
export function createSceneLocks({ get, set }: ControllerDeps) {
  const locks = new Set<(nodeId: string) => boolean>();

  /** The result lets the author write again. */
  function lock(isMeant: (nodeId: string) => boolean): () => void {
    locks.add(isMeant);
    show();
    return () => {
      locks.delete(isMeant);
      show();
    };
  }

  /** For when the project or the window closes. A scene that is still being opened then is locked when it shows. */
  function lockAll(): () => void {
    return lock(() => true);
  }

  async function whileLocked<T>(nodeIds: readonly string[], task: () => Promise<T>): Promise<T> {
    const unlock = lock((nodeId) => nodeIds.includes(nodeId));
    try {
      return await task();
    } finally {
      unlock();
    }
  }

  function isLocked(nodeId: string): boolean {
    return [...locks].some((isMeant) => isMeant(nodeId));
  }

  function show(): void {
    const { editing } = get();
    if (editing && editing.isLocked !== isLocked(editing.nodeId)) {
      set({ editing: { ...editing, isLocked: !editing.isLocked } });
    }
  }

  return { lockAll, whileLocked, isLocked };
}

export type SceneLocks = ReturnType<typeof createSceneLocks>;
