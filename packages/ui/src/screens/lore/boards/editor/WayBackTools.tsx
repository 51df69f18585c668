import type { Board } from "@marlevo/core";
import { IconButton, isInDialog, RedoIcon, UndoIcon, useWindowKeys } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { useWayBack } from "../../../../state/useWayBack";

/** The way back and forth through what was done to a board, and its keys. */
export function WayBackTools({ board: { id, data } }: { readonly board: Board }) {
  const { canUndo, canRedo, onUndo, onRedo } = useWayBack("boards", id, data);
  useWindowKeys("last", (press) => {
    if (!(press.ctrlKey || press.metaKey) || press.altKey || isInDialog(press) || isWritten(press.target)) return;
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
        disabled={!canUndo}
        onClick={onUndo}
      />
      <IconButton
        icon={<RedoIcon />}
        label={t("boards.sketch.redo")}
        hint="Ctrl+Y"
        disabled={!canRedo}
        onClick={onRedo}
      />
    </>
  );
}

/** A box for text has its own way back. A slider has none, and is where the author notices having gone too far. */
function isWritten(target: EventTarget | null): boolean {
  if (!(target instanceof HTMLElement)) return false;
  return target.isContentEditable || target.matches("textarea, input:not([type=range], [type=checkbox], [type=radio])");
}
