import { useState } from "react";
import { type EditHistory, NO_HISTORY, redoEdit, rememberEdit, undoEdit } from "./editHistory";

export interface Edits<Data> {
  /** Saves a change and remembers what was there: `before` is what a drag began with. */
  readonly commit: (after: Data, options?: { readonly before?: Data; readonly key?: string }) => void;
  readonly undo: () => void;
  readonly redo: () => void;
  readonly canUndo: boolean;
  readonly canRedo: boolean;
}

/** The history of what one editor shows, for as long as it is open. A change that changes nothing is not saved. */
export function useEditHistory<Data>(data: Data, save: (data: Data) => void): Edits<Data> {
  const [history, setHistory] = useState<EditHistory<Data>>(NO_HISTORY);

  function go(step: typeof undoEdit): void {
    const there = step(history, data);
    if (!there) return;
    setHistory(there.history);
    save(there.data);
  }

  return {
    commit(after, { before = data, key } = {}) {
      const next = rememberEdit(history, { before, after, key, at: performance.now() });
      if (next === history) return;
      setHistory(next);
      save(after);
    },
    undo: () => go(undoEdit),
    redo: () => go(redoEdit),
    canUndo: history.past.length > 0,
    canRedo: history.future.length > 0,
  };
}
