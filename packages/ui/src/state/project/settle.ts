import type { ControllerDeps } from "./controllerDeps";

/** A part of the project that saves by itself, and now and then is asked to make sure. */
export interface Saved {
  /** Completes when the disk has everything, and fails otherwise. */
  saveAll(): Promise<void>;
  isSaved(): boolean;
}

/** Two or three do. More would mean that something changes with every save, and nobody should wait for that. */
const MAX_PASSES = 20;

/** Saving one part may change another, as a conflict copy changes the outline; so it goes on until all of them rest. */
export function createSettle(
  { get, notify }: ControllerDeps,
  parts: readonly Saved[],
  lookAtDisk: () => Promise<void>,
) {
  const boxes = new Set<() => void>();
  let running: Promise<boolean> | null = null;

  function registerTextBox(handIn: () => void): () => void {
    boxes.add(handIn);
    return () => void boxes.delete(handIn);
  }

  /** Two at once would keep each other from ever finding all at rest. */
  function settle(): Promise<boolean> {
    running ??= settleAll().finally(() => {
      running = null;
    });
    return running;
  }

  async function settleAll(): Promise<boolean> {
    const { notice } = get();
    await lookAtDisk();
    for (let pass = 0; pass < MAX_PASSES; pass++) {
      const isHandedIn = await allDo([...boxes].map((handIn) => async () => handIn()));
      // Only right after the boxes: the author may go on typing in one for as long as the disk takes.
      if (isHandedIn && parts.every((part) => part.isSaved())) return true;
      const isSaved = await allDo(parts.map((part) => part.saveAll));
      if (!isHandedIn || !isSaved) break;
    }
    if (get().notice === notice) notify("error", "notice.saveFailed");
    return false;
  }

  return { registerTextBox, settle };
}

/** What goes wrong in one part must not keep the others from the disk. */
async function allDo(tasks: readonly (() => Promise<void>)[]): Promise<boolean> {
  const results = await Promise.allSettled(tasks.map((task) => task()));
  return results.every(({ status }) => status === "fulfilled");
}
