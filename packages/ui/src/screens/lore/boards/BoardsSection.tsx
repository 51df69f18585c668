import { type BoardHit, type BoardKind, boardsOfKind, mapTrail } from "@marlevo/core";
import { useEffect } from "react";
import { rememberMap } from "../../../state/recentMaps";
import { useProject } from "../../../state/useProject";
import { MapTrail } from "../../maps/MapTrail";
import { BoardList } from "./BoardList";
import { BOARD_EDITORS } from "./boardEditors";
import { OpenBoard } from "./OpenBoard";
import { useOpenBoard } from "./useOpenBoard";

export interface BoardsSectionProps {
  readonly kind: BoardKind;
  /** What the author has looked for, to begin with. */
  readonly found?: BoardHit | null;
}

/** The maps, trees, networks or timelines of the project, or the one that is open. */
export function BoardsSection({ kind, found = null }: BoardsSectionProps) {
  const projectId = useProject((state) => state.manifest?.id) ?? "";
  const all = useProject((state) => state.boards);
  const boards = boardsOfKind(all, kind);
  const [openId, setOpenId] = useOpenBoard(kind, found?.board.id ?? null);
  const Editor = BOARD_EDITORS[kind];
  const open = boards.find(({ id }) => id === openId);
  const mapId = kind === "sketch" ? open?.id : undefined;
  useEffect(() => {
    if (mapId && projectId) rememberMap(projectId, mapId);
  }, [projectId, mapId]);

  if (!open) return <BoardList kind={kind} boards={boards} onOpen={setOpenId} />;
  return (
    <OpenBoard
      key={open.id}
      board={open}
      onClose={() => setOpenId(null)}
      trail={mapId && <MapTrail trail={mapTrail(all, mapId)} onOpen={setOpenId} />}
    >
      <Editor boardId={open.id} foundId={found?.thingId} onOpenBoard={setOpenId} />
    </OpenBoard>
  );
}
