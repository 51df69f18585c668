import { boardSketch } from "@marlevo/core";
import { EmptyText } from "@marlevo/kit";
import { t } from "../../i18n/t";
import type { OpenEditorProps } from "../lore/boards/boardEditors";
import { useBoard } from "../lore/boards/editor/useBoard";
import { MapThumb } from "./MapThumb";
import { SketchEditor } from "./sketch/SketchEditor";

/** A building opens as a floor plan, everything else as a map. */
export function DrawnMapEditor({ boardId, onOpenBoard }: OpenEditorProps) {
  const board = useBoard(boardId);
  if (!board) return null;
  if (boardSketch(board).level !== "building") return <SketchEditor board={board} onOpenBoard={onOpenBoard} />;
  return (
    <div className="mlv-screen">
      <EmptyText>{t("boards.toCome")}</EmptyText>
      <MapThumb board={board} />
    </div>
  );
}
