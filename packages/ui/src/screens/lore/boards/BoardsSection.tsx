import { type BoardKind, boardsOfKind } from "@marlevo/core";
import { useEffect } from "react";
import { rememberMap } from "../../../state/recentMaps";
import { useProject } from "../../../state/useProject";
import { BoardList } from "./BoardList";
import { BOARD_EDITORS } from "./boardEditors";
import { OpenBoard } from "./OpenBoard";
import { useOpenBoard } from "./useOpenBoard";

export interface BoardsSectionProps {
  readonly kind: BoardKind;
  /** The board to begin with. */
  readonly foundId?: string | null;
}

/** The maps, trees, networks or timelines of the project, or the one that is open. */
export function BoardsSection({ kind, foundId = null }: BoardsSectionProps) {
  const projectId = useProject((state) => state.manifest?.id) ?? "";
  const boards = boardsOfKind(
    useProject((state) => state.boards),
    kind,
  );
  const [openId, setOpenId] = useOpenBoard(kind, foundId);
  const Editor = BOARD_EDITORS[kind];
  const open = Editor && boards.find(({ id }) => id === openId);
  const mapId = kind === "sketch" ? open?.id : undefined;
  useEffect(() => {
    if (mapId && projectId) rememberMap(projectId, mapId);
  }, [projectId, mapId]);

  if (!open) return <BoardList kind={kind} boards={boards} onOpen={setOpenId} />;
  return (
    <OpenBoard key={open.id} board={open} onClose={() => setOpenId(null)}>
      <Editor boardId={open.id} onOpenBoard={setOpenId} />
    </OpenBoard>
  );
}
