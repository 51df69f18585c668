import type { ControllerDeps } from "./controllerDeps";
import { slowDisk } from "./failure";

/** A part of the project that saves by itself, and now and then is asked to make sure. */
export interface Saved {
  /** Completes when the disk has everything, and fails otherwise. */
  saveAll(): Promise<void>;
  isSaved(): boolean;
}

/** Two or three do. More would mean that something changes with every save, and nobody should wait for that. */
const MAX_PASSES = 20;

/** Saving one part may change another, as a conflict copy changes the outline; so it goes on until all of them rest. */
export function createSettle({ get, fail }: ControllerDeps, parts: readonly Saved[], lookAtDisk: () => Promise<void>) {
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
    let failures: readonly unknown[] = [];
    for (let pass = 0; pass < MAX_PASSES; pass++) {
      const unread = await failuresOf([...boxes].map((handIn) => async () => handIn()));
      // Only right after the boxes: the author may go on typing in one for as long as the disk takes.
      if (unread.length === 0 && parts.every((part) => part.isSaved())) return true;
      failures = [...unread, ...(await failuresOf(parts.map((part) => part.saveAll)))];
      if (failures.length > 0) break;
    }
    if (get().notice === notice) fail("notice.saveFailed", failures[0] ?? slowDisk());
    return false;
  }

  return { registerTextBox, settle };
}

/** What goes wrong in one part must not keep the others from the disk. */
async function failuresOf(tasks: readonly (() => Promise<void>)[]): Promise<readonly unknown[]> {
  const results = await Promise.allSettled(tasks.map((task) => task()));
  return results.flatMap((result) => (result.status === "rejected" ? [result.reason] : []));
}
