import type { FlowSlot, Rect } from "@marlevo/layout-engine";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { mmBox } from "../pages/mmBox";
import { SliceList } from "../pages/SliceList";

/**
 * Draws the text of a frame as its page does, out of sight, for as long as it takes to measure it: the page itself may not
 * be on the screen.
 */
export function withDrawnSlot<Result>(slices: FlowSlot, place: Rect, measure: (text: HTMLElement) => Result): Result {
  const holder = document.body.appendChild(document.createElement("div"));
  holder.className = "mlv-page-measure";
  const root = createRoot(holder);
  try {
    flushSync(() =>
      root.render(
        <div className="mlv-page-text" style={{ ...mmBox(place), position: "absolute", zoom: 1 / devicePixelRatio }}>
          <SliceList slices={slices} />
        </div>,
      ),
    );
    return measure(holder);
  } finally {
    root.unmount();
    holder.remove();
  }
}
