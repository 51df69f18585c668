import { zoomActionFor } from "../shared/zoomAction";
import { afterPage } from "./afterPage";
import type { Link } from "./link";

/** A notch of a mouse wheel turns further than this; a pinch comes in many small turns. */
const TURN_OF_A_STEP = 40;
const NEW_GESTURE_AFTER_MS = 300;

/** Zoom keys never reach the page. A wheel does, since maps and diagrams zoom in their own way. */
export function watchZoom(link: Link): void {
  window.addEventListener(
    "keydown",
    (press) => {
      const action = zoomActionFor(press);
      if (!action) return;
      press.preventDefault();
      press.stopImmediatePropagation();
      void link.ask("shell:zoom", action);
    },
    { capture: true },
  );

  let turned = 0;
  let lastTurnAt = 0;
  afterPage("wheel", (event) => {
    if (!event.ctrlKey) return;
    event.preventDefault();
    if (event.timeStamp - lastTurnAt > NEW_GESTURE_AFTER_MS) turned = 0;
    lastTurnAt = event.timeStamp;
    turned += event.deltaY;
    if (Math.abs(turned) < TURN_OF_A_STEP) return;
    void link.ask("shell:zoom", turned < 0 ? "in" : "out");
    turned = 0;
  });
}
