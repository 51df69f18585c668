import { useSyncExternalStore } from "react";

/**
 * What the author is just dragging, or null. It lies outside React's state, so that each move draws those who look at it,
 * and not the whole workspace.
 */
export interface Cell<Value> {
  get(): Value | null;
  set(value: Value | null): void;
  subscribe(onChange: () => void): () => void;
}

export function createCell<Value>(): Cell<Value> {
  let held: Value | null = null;
  const listeners = new Set<() => void>();
  return {
    get: () => held,
    set(value) {
      held = value;
      for (const listener of listeners) listener();
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}

/** Only what concerns the caller draws it anew. */
export function useCell<Value>({ subscribe, get }: Cell<Value>, concerns: (value: Value) => boolean): Value | null {
  return useSyncExternalStore(subscribe, () => {
    const value = get();
    return value && concerns(value) ? value : null;
  });
}
