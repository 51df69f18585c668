/*
 * Sets the text anew in a box of the frame's size and compares heights. The box hangs in the
 * document meanwhile, since a detached element has no layout to measure.
 */
import type { FrameView } from "@marlevo/layout-engine";

/** Whether a frame holds more text of its own than it shows. */
export function isCutOff({ content, width, height }: FrameView): boolean {
  if (content.kind !== "text") return false;
  const holder = document.body.appendChild(document.createElement("div"));
  holder.className = "mlv-page-measure";
  const clip = holder.appendChild(document.createElement("div"));
  clip.className = "mlv-page-text";
  Object.assign(clip.style, { width: `${width}mm`, height: `${height}mm`, overflow: "hidden" });
  const text = clip.appendChild(document.createElement("div"));
  Object.assign(text.style, content.css);
  text.textContent = content.text;
  // Both heights are rounded to whole pixels, so one pixel more may be mere rounding.
  const isCut = clip.scrollHeight > clip.clientHeight + 1;
  holder.remove();
  return isCut;
}
