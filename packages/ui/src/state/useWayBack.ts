import { stepsFrom } from "./records/history";
import { useController, useProject } from "./useProject";

export interface WayBack {
  readonly canUndo: boolean;
  readonly canRedo: boolean;
  readonly onUndo: () => void;
  readonly onRedo: () => void;
}

/** Undo and redo for what is drawn on a record, which holds `data` now. */
export function useWayBack(kind: "boards" | "layouts", id: string, data: object): WayBack {
  const { undo, redo } = useController()[kind];
  const steps = stepsFrom(
    useProject(({ history }) => history[id]),
    data,
  );
  return {
    canUndo: steps.undo.length > 0,
    canRedo: steps.redo.length > 0,
    onUndo: () => void undo(id),
    onRedo: () => void redo(id),
  };
}
