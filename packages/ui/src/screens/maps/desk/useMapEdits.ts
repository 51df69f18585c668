import { boardSketch, type SketchData } from "@marlevo/core";
import { type EditHistory, NO_HISTORY, redoEdit, rememberEdit, undoEdit } from "@marlevo/kit";
import { useRef, useState } from "react";
import { useController } from "../../../state/useProject";

/** A change of a map. It is made on what the map holds when it is saved, which may be newer than what is drawn. */
export type MapChange = (data: SketchData) => SketchData;

export interface MapEdits {
  /** Changes under one `key` in quick succession are one step back. A change that changes nothing is none, and gives false. */
  readonly edit: (change: MapChange, key?: string) => boolean;
  readonly undo: () => void;
  readonly redo: () => void;
  readonly canUndo: boolean;
  readonly canRedo: boolean;
}

/** Saves what the author does to a drawn map or a floor plan, with the way back for as long as its editor is open. */
export function useMapEdits(boardId: string): MapEdits {
  const { store, boards } = useController();
  const history = useRef<EditHistory<SketchData>>(NO_HISTORY);
  const [steps, setSteps] = useState({ canUndo: false, canRedo: false });

  function read(): SketchData | undefined {
    const board = store.getState().boards.find(({ id }) => id === boardId);
    return board && boardSketch(board);
  }

  function save(data: SketchData, after: EditHistory<SketchData>): void {
    history.current = after;
    setSteps({ canUndo: after.past.length > 0, canRedo: after.future.length > 0 });
    void boards.update(boardId, data);
  }

  function go(step: typeof undoEdit): void {
    const now = read();
    const there = now && step(history.current, now);
    if (there) save(there.data, there.history);
  }

  return {
    edit(change, key) {
      const before = read();
      if (!before) return false;
      const after = change(before);
      const next = rememberEdit(history.current, { before, after, key, at: performance.now() });
      if (next === history.current) return false;
      save(after, next);
      return true;
    },
    undo: () => go(undoEdit),
    redo: () => go(redoEdit),
    ...steps,
  };
}
