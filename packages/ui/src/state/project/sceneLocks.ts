import type { ControllerDeps } from "./controllerDeps";

/** Scenes that take no typing for a moment, because what was typed would have no place to go. */
export function createSceneLocks({ get, set }: ControllerDeps) {
  const lockedIds = new Set<string>();

  /** The result lets the author write again. */
  function lock(nodeIds: readonly string[]): () => void {
    const own = nodeIds.filter((id) => !lockedIds.has(id));
    for (const id of own) lockedIds.add(id);
    show();
    return () => {
      for (const id of own) lockedIds.delete(id);
      show();
    };
  }

  /** For when the project or the window closes. */
  function lockOpenScene(): () => void {
    const { editing } = get();
    return lock(editing ? [editing.nodeId] : []);
  }

  async function whileLocked<T>(nodeIds: readonly string[], task: () => Promise<T>): Promise<T> {
    const unlock = lock(nodeIds);
    try {
      return await task();
    } finally {
      unlock();
    }
  }

  function show(): void {
    const { editing } = get();
    if (!editing) return;
    const isLocked = lockedIds.has(editing.nodeId);
    if (isLocked !== editing.isLocked) set({ editing: { ...editing, isLocked } });
  }

  return { lockOpenScene, whileLocked, isLocked: (nodeId: string) => lockedIds.has(nodeId) };
}

export type SceneLocks = ReturnType<typeof createSceneLocks>;
