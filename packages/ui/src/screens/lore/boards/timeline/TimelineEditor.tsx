import { type Board, boardTimeline } from "@marlevo/core";
import { Toolbar } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import type { OpenEditorProps } from "../boardEditors";
import { BoardWithPanel } from "../editor/BoardWithPanel";
import { useBoard, useBoardEdit, useLinked } from "../editor/useBoard";
import { useChosen } from "../editor/useChosen";
import { WayBackTools } from "../editor/WayBackTools";
import { EventList } from "./EventList";
import { EventSection } from "./EventSection";
import { NewEvent } from "./NewEvent";

/** What happened in the book's world, in the author's order. */
export function TimelineEditor({ boardId, foundId }: Pick<OpenEditorProps, "boardId" | "foundId">) {
  const board = useBoard(boardId);
  return board && <Timeline board={board} foundId={foundId} />;
}

function Timeline({ board, foundId }: { readonly board: Board; readonly foundId: string | undefined }) {
  const { events } = boardTimeline(board);
  const edit = useBoardEdit(board.id, boardTimeline);
  const linked = useLinked();
  const { chosenId, setChosenId, choose, details } = useChosen(foundId);
  const chosen = events.find(({ id }) => id === chosenId);

  return (
    <BoardWithPanel
      label={t("boards.timeline.label", { name: board.name })}
      panelLabel={t("boards.timeline.panel")}
      panel={
        <>
          <NewEvent boardId={board.id} edit={edit} canSort={events.length > 1} onAdd={setChosenId} />
          {chosen && (
            <EventSection ref={details} event={chosen} linked={linked} edit={edit} onRemove={() => setChosenId(null)} />
          )}
        </>
      }
    >
      <Toolbar aria-label={t("boards.timeline.tools")}>
        <WayBackTools board={board} />
      </Toolbar>
      <EventList events={events} linked={linked} chosenId={chosenId} onChoose={choose} />
    </BoardWithPanel>
  );
}
