import type { Board } from "@marlevo/core";
import { IconButton, isInDialog, isInTextBox, RedoIcon, UndoIcon, useWindowKeys } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { useWayBack } from "../../../../state/useWayBack";

interface WayBackToolsProps {
  readonly board: Board;
  /** Before each step. */
  readonly onStep?: () => void;
}

/** The way back and forth through what was done to a board, and its keys. */
export function WayBackTools({ board: { id, data }, onStep }: WayBackToolsProps) {
  const way = useWayBack("boards", id, data);
  const stepping = (go: () => void) => () => {
    onStep?.();
    go();
  };
  const [onUndo, onRedo] = [stepping(way.onUndo), stepping(way.onRedo)];
  useWindowKeys("middle", (press) => {
    if (!(press.ctrlKey || press.metaKey) || press.altKey || isInDialog(press) || isInTextBox(press)) return;
    const letter = press.key.toLowerCase();
    if (letter === "z" && !press.shiftKey) onUndo();
    else if (letter === "z" || letter === "y") onRedo();
    else return;
    press.preventDefault();
  });
  return (
    <>
      <IconButton
        icon={<UndoIcon />}
        label={t("boards.sketch.undo")}
        hint="Ctrl+Z"
        disabled={!way.canUndo}
        onClick={onUndo}
      />
      <IconButton
        icon={<RedoIcon />}
        label={t("boards.sketch.redo")}
        hint="Ctrl+Y"
        disabled={!way.canRedo}
        onClick={onRedo}
      />
    </>
  );
}
