import { type Board, type BoardKind, boardCount, mapTrail } from "@marlevo/core";
import { Button, EmptyText, Entry, Grid, Screen, ScreenHead } from "@marlevo/kit";
import { useState } from "react";
import { Question } from "../../../components/Question";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import { MagicCreator } from "../../maps/creator/MagicCreator";
import { MapThumb } from "../../maps/MapThumb";
import { usePageKeyboard } from "../usePageKeyboard";
import "./BoardsSection.css";
import { NewBoard } from "./NewBoard";
import { RecentMaps } from "./RecentMaps";

export interface BoardListProps {
  readonly kind: BoardKind;
  /** The oldest first. */
  readonly boards: readonly Board[];
  readonly onOpen: (id: string) => void;
}

export function BoardList({ kind, boards, onOpen }: BoardListProps) {
  const { remove } = useController().boards;
  const [isNaming, setIsNaming] = useState(false);
  const [name, setName] = useState(""); // stays when the author thinks better of it
  const [isWishing, setIsWishing] = useState(false);
  const [leavingId, setLeavingId] = useState<string | null>(null);
  const page = usePageKeyboard();

  return (
    <Screen ref={page} aria-label={t(`boards.title.${kind}`)} className="mlv-boards">
      <ScreenHead title={t(`boards.title.${kind}`)} hint={t(`boards.hint.${kind}`)}>
        {!isNaming && (
          <>
            {kind === "sketch" && <Button onClick={() => setIsWishing(true)}>{t("magic.title")}</Button>}
            <Button kind="primary" onClick={() => setIsNaming(true)}>
              {t(`boards.new.${kind}`)}
            </Button>
          </>
        )}
      </ScreenHead>
      {isNaming && (
        <NewBoard
          kind={kind}
          name={name}
          onName={setName}
          onCancel={() => setIsNaming(false)}
          onCreated={(id) => {
            setName("");
            setIsNaming(false);
            onOpen(id);
          }}
        />
      )}
      {kind === "sketch" && <RecentMaps maps={boards} onOpen={onOpen} />}
      {boards.length === 0 && <EmptyText>{t(`boards.empty.${kind}`)}</EmptyText>}
      <Grid of="entries">
        {boards.map((board) => (
          <li key={board.id} className={kind === "sketch" ? "mlv-boards__map" : undefined}>
            {kind === "sketch" && (
              // The button below says the same.
              <button type="button" tabIndex={-1} aria-hidden="true" onClick={() => onOpen(board.id)}>
                <MapThumb board={board} />
              </button>
            )}
            <Entry
              title={board.name}
              actions={
                leavingId !== board.id && (
                  <>
                    <Button
                      kind="link"
                      aria-label={t("boards.open", { name: board.name })}
                      onClick={() => onOpen(board.id)}
                    >
                      {t("boards.openButton")}
                    </Button>
                    <Button
                      kind="link"
                      aria-label={t("boards.remove", { name: board.name })}
                      onClick={() => setLeavingId(board.id)}
                    >
                      {t("boards.removeButton")}
                    </Button>
                  </>
                )
              }
            >
              <p className="mlv-small">
                {[t(`boards.summary.${kind}`, { count: boardCount(board) }), ...placeOf(board, boards)].join(" · ")}
              </p>
              {leavingId === board.id && (
                <Question
                  text={t("boards.removeQuestion", { name: board.name })}
                  yes={t("boards.removeButton")}
                  no={t("boards.cancel")}
                  onYes={() => {
                    setLeavingId(null); // it may come back
                    void remove(board.id);
                  }}
                  onNo={() => setLeavingId(null)}
                />
              )}
            </Entry>
          </li>
        ))}
      </Grid>
      {isWishing && (
        <MagicCreator
          onClose={() => setIsWishing(false)}
          onCreated={(id) => {
            setIsWishing(false);
            onOpen(id);
          }}
        />
      )}
    </Screen>
  );
}

/** The maps around a nested one. */
function placeOf(board: Board, boards: readonly Board[]): readonly string[] {
  const above = board.kind === "sketch" ? mapTrail(boards, board.id).slice(0, -1) : [];
  return above.length > 0 ? [above.map(({ name }) => name).join(" › ")] : [];
}
