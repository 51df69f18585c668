import { boardSketch } from "@marlevo/core";
import type { OpenEditorProps } from "../lore/boards/boardEditors";
import { useBoard } from "../lore/boards/editor/useBoard";
import { useMapEdits } from "./desk/useMapEdits";
import { PlanEditor } from "./plan/PlanEditor";
import { SketchEditor } from "./sketch/SketchEditor";

/** A building opens as a floor plan, everything else as a map. The way back leads from one to the other. */
export function DrawnMapEditor({ boardId, onOpenBoard }: OpenEditorProps) {
  const board = useBoard(boardId);
  const edits = useMapEdits(boardId);
  if (!board) return null;
  if (boardSketch(board).level === "building") return <PlanEditor board={board} edits={edits} />;
  return <SketchEditor board={board} edits={edits} onOpenBoard={onOpenBoard} />;
}
