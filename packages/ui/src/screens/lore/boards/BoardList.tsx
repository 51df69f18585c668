import { type Board, type BoardKind, boardCount } from "@marlevo/core";
import { Button, EmptyText, Entry, Grid, Screen, ScreenHead } from "@marlevo/kit";
import { useState } from "react";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import { usePageKeyboard } from "../usePageKeyboard";
import { BOARD_EDITORS } from "./boardEditors";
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
  const page = usePageKeyboard();
  const isBuilt = BOARD_EDITORS[kind] !== undefined;

  return (
    <Screen ref={page} aria-label={t(`boards.title.${kind}`)} className="mlv-boards">
      <ScreenHead title={t(`boards.title.${kind}`)} hint={isBuilt && t(`boards.hint.${kind}`)}>
        {isBuilt && !isNaming && (
          <Button kind="primary" onClick={() => setIsNaming(true)}>
            {t(`boards.new.${kind}`)}
          </Button>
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
            if (id) onOpen(id);
          }}
        />
      )}
      {kind === "sketch" && isBuilt && <RecentMaps maps={boards} onOpen={onOpen} />}
      {(boards.length === 0 || !isBuilt) && (
        <EmptyText>{t(isBuilt ? `boards.empty.${kind}` : "boards.toCome")}</EmptyText>
      )}
      <Grid of="entries">
        {boards.map((board) => (
          <li key={board.id}>
            <Entry
              title={board.name}
              actions={
                isBuilt && (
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
                      onClick={() => void remove(board.id)}
                    >
                      {t("boards.removeButton")}
                    </Button>
                  </>
                )
              }
            >
              <p className="mlv-small">{t(`boards.summary.${kind}`, { count: boardCount(board) })}</p>
            </Entry>
          </li>
        ))}
      </Grid>
    </Screen>
  );
}
