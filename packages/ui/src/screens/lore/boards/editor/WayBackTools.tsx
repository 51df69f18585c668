import type { Board } from "@marlevo/core";
import { IconButton, isInDialog, isInTextBox, RedoIcon, UndoIcon, useWindowKeys } from "@marlevo/kit";
import { useRef } from "react";
import { stepKey } from "../../../../components/stepKey";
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
  /** Where the held key was pressed: a box may go away with the first step, and the key would take back all others. */
  const isFromBox = useRef(false);
  useWindowKeys("middle", (press) => {
    if (!press.repeat) isFromBox.current = isInTextBox(press);
    const way = stepKey(press);
    const step = way === "undo" ? onUndo : onRedo;
    if (!way || press.defaultPrevented || isInDialog(press)) return;
    if (!isInTextBox(press)) {
      press.preventDefault();
      if (!isFromBox.current) step();
    } else if (!press.repeat) afterOwnWay(step); // held a moment too long, it would go on in texts that nobody sees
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

/** A box for text has its own way back and forth. Where that ends, the engine says nothing: the texts stay as they are. */
function afterOwnWay(step: () => void): void {
  const texts = () =>
    [...document.querySelectorAll("textarea, input")].map((box) => (box as HTMLInputElement).value).join();
  const before = texts();
  setTimeout(() => texts() === before && step());
}
