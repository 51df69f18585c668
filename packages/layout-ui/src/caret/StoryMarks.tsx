import type { PreparedBlock, StoryCaret } from "@marlevo/layout-engine";
import { useLayoutEffect, useRef } from "react";
import "../pages/page.css";
import { caretBox, type StorySelection, selectionBoxes } from "./storyBoxes";

interface StoryMarksProps {
  readonly blocks: readonly PreparedBlock[];
  /** For the page that shows it. */
  readonly caret: StoryCaret | null;
  readonly selection: StorySelection | null;
}

/** The caret and the selection in the book's text, over the page that shows them. */
export function StoryMarks({ blocks, caret, selection }: StoryMarksProps) {
  const layer = useRef<HTMLDivElement>(null);
  // Only the drawn page knows its lines. They are asked before anything is painted, or the marks would lag behind.
  useLayoutEffect(() => {
    const page = layer.current?.parentElement;
    const [selected, shown] = layer.current?.children ?? [];
    if (!page || !selected || !(shown instanceof HTMLElement)) return;
    selected.replaceChildren(
      ...(selection ? selectionBoxes(page, blocks, selection) : []).map((box) => markAt(box, page)),
    );
    const box = caret && caretBox(page, blocks, caret);
    shown.hidden = !box;
    if (box) Object.assign(shown.style, partOf(box, page));
  });
  return (
    <div className="mlv-page-marks" ref={layer} aria-hidden="true">
      <div className="mlv-page-marks__selection" />
      <div className="mlv-page-marks__caret" hidden />
    </div>
  );
}

function markAt(box: DOMRect, page: Element): HTMLElement {
  const mark = document.createElement("div");
  Object.assign(mark.style, partOf(box, page), { width: `${(100 * box.width) / page.getBoundingClientRect().width}%` });
  return mark;
}

/** Measured in parts of the page, a place holds at every zoom. */
function partOf(box: DOMRect, page: Element) {
  const { left, top, width, height } = page.getBoundingClientRect();
  return {
    left: `${(100 * (box.left - left)) / width}%`,
    top: `${(100 * (box.top - top)) / height}%`,
    height: `${(100 * box.height) / height}%`,
  };
}
