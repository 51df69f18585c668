import { useSyncExternalStore } from "react";

let held = 0;
const listeners = new Set<() => void>();

function add(count: 1 | -1): void {
  held += count;
  for (const listener of listeners) listener();
}

/** A box calls it when it holds words that are stored nowhere yet, and the result when they are. */
export function holdText(): () => void {
  let release = () => {
    release = () => {};
    add(-1);
  };
  add(1);
  return () => release();
}

/** Whether any box holds such words. */
export function useHeldTexts(): boolean {
  return useSyncExternalStore(listen, () => held > 0);
}

function listen(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
