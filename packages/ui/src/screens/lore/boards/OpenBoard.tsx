import { type Board, MAX_TITLE } from "@marlevo/core";
import { Button, leaveOnEnter, TextInput, takeFreeKeyboard, useDraft } from "@marlevo/kit";
import { type ReactNode, useLayoutEffect, useRef } from "react";
import { t } from "../../../i18n/t";
import { useKeptOpen } from "../../../state/useKeptOpen";
import { useController } from "../../../state/useProject";

export interface OpenBoardProps {
  readonly board: Board;
  readonly onClose: () => void;
  /** Stands before the name. */
  readonly trail?: ReactNode;
  /** Its editor. */
  readonly children: ReactNode;
}

/** A board under its name. */
export function OpenBoard({ board: { id, name }, onClose, trail, children }: OpenBoardProps) {
  const { boards } = useController();
  useKeptOpen("boards", id);
  const draft = useDraft<HTMLInputElement>(name, (typed) => void boards.rename(id, typed));
  const box = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    takeFreeKeyboard(box.current?.querySelector("aside input") ?? null); // where the first thing gets its name
    takeFreeKeyboard(box.current);
  }, []);
  return (
    <section ref={box} tabIndex={-1} aria-label={name} className="mlv-board">
      <header className="mlv-board__head">
        <Button kind="link" onClick={onClose}>
          {t("boards.back")}
        </Button>
        {trail}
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
