import { isPlainEscape, keepPress, useWindowKeys } from "@marlevo/kit";
import { goToManuscript } from "../../state/goToManuscript";
import { shortcutLetter } from "../../state/shortcutLetter";
import { useController } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";

/** One key leads back to the sentence the author was writing. */
export function WritingAnchorBridge() {
  const controller = useController();

  useWindowKeys("first", (press) => {
    const { immersive, toggleImmersive } = useWorkspace.getState();
    if (isPlainEscape(press) && immersive && !isBoxOpen()) {
      keepPress(press);
      toggleImmersive();
    }
    if (shortcutLetter(press) === "e" && !press.shiftKey && !isBoxOpen(":not([data-map-switcher])")) {
      if (goToManuscript(controller)) keepPress(press);
    }
  });

  useWindowKeys("last", (press) => {
    if (!isPlainEscape(press) || isBoxOpen() || isTaken(press)) return;
    if (goToManuscript(controller)) press.preventDefault();
  });

  return null;
}

/** The card of a note beside the text holds the author only while it has the keyboard. */
function isBoxOpen(which = ""): boolean {
  const boxes = ['[aria-modal="true"]', '[role="menu"]', '[role$="dialog"]:focus-within'].map((box) => box + which);
  return document.querySelector(boxes.join()) !== null;
}

/** Fields have uses of their own for Escape, unless there is nothing to clear. */
function isTaken({ target, defaultPrevented }: KeyboardEvent): boolean {
  if (!(target instanceof Element)) return defaultPrevented;
  // Editors mark each Escape as theirs. In the open scene the author is already there; the boxes of a ficha lead back to it.
  const isEditor = useWorkspace.getState().mode === "write" && target.closest('[contenteditable="true"]') !== null;
  if (isEditor) return target.closest(".mlv-manuscript:not(.mlv-sheet *)") !== null;
  const isField = target.matches("input, textarea, select");
  return defaultPrevented || (isField && !target.matches('[type="search"]:placeholder-shown'));
}
