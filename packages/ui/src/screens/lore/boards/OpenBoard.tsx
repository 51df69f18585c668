import { type Board, MAX_TITLE } from "@marlevo/core";
import { Button, leaveOnEnter, TextInput, useDraft } from "@marlevo/kit";
import type { ReactNode } from "react";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";

export interface OpenBoardProps {
  readonly board: Board;
  readonly onClose: () => void;
  /** Its editor. */
  readonly children: ReactNode;
}

/** A board under its name. */
export function OpenBoard({ board: { id, name }, onClose, children }: OpenBoardProps) {
  const { boards } = useController();
  const draft = useDraft<HTMLInputElement>(name, (typed) => void boards.rename(id, typed));
  return (
    <section aria-label={name} className="mlv-board">
      <header className="mlv-board__head">
        <Button kind="link" onClick={onClose}>
          {t("boards.back")}
        </Button>
        <TextInput
          own
          className="mlv-name mlv-name--large"
          aria-label={t("boards.boardName")}
          maxLength={MAX_TITLE}
          onKeyDown={leaveOnEnter}
          {...draft}
        />
      </header>
      {children}
    </section>
  );
}
