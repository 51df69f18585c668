import { type Board, boardTimeline } from "@marlevo/core";
import { t } from "../../../../i18n/t";
import { BoardWithPanel } from "../editor/BoardWithPanel";
import { useBoard, useBoardEdit, useLinked } from "../editor/useBoard";
import { useChosen } from "../editor/useChosen";
import { EventList } from "./EventList";
import { EventSection } from "./EventSection";
import { NewEvent } from "./NewEvent";

/** What happened in the book's world, in the author's order. */
export function TimelineEditor({ boardId }: { readonly boardId: string }) {
  const board = useBoard(boardId);
  return board && <Timeline board={board} />;
}

function Timeline({ board }: { readonly board: Board }) {
  const { events } = boardTimeline(board);
  const edit = useBoardEdit(board.id, boardTimeline);
  const linked = useLinked();
  const { chosenId, setChosenId, choose, details } = useChosen();
  const chosen = events.find(({ id }) => id === chosenId);

  return (
    <BoardWithPanel
      label={t("boards.timeline.label", { name: board.name })}
      panelLabel={t("boards.timeline.panel")}
      panel={
        <>
          <NewEvent edit={edit} canSort={events.length > 1} onAdd={setChosenId} />
          {chosen && (
            <EventSection ref={details} event={chosen} linked={linked} edit={edit} onRemove={() => setChosenId(null)} />
          )}
        </>
      }
    >
      <EventList events={events} linked={linked} chosenId={chosenId} onChoose={choose} />
    </BoardWithPanel>
  );
}
