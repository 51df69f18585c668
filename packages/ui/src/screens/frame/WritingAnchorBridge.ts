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
    if (press.defaultPrevented || !isPlainEscape(press) || isBoxOpen() || isInText(press.target)) return;
    if (goToManuscript(controller)) press.preventDefault();
  });

  return null;
}

function isBoxOpen(which = ""): boolean {
  const boxes = ["dialog", "alertdialog", "menu"].map((role) => `[role="${role}"]${which}`);
  return document.querySelector(boxes.join()) !== null;
}

/** Fields have uses of their own for Escape, and in the open scene the author is already there. */
function isInText(target: EventTarget | null): boolean {
  if (!(target instanceof Element)) return false;
  if (target.matches("input, textarea, select")) return true;
  return useWorkspace.getState().mode === "write" && target.closest(".mlv-manuscript") !== null;
}
