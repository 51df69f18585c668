import { clamp, type EdgesMm, type LayoutBundle } from "@marlevo/core";
import { MAIN } from "../masters/managedFrames";
import { roundMm } from "../pages/measures";

/** Text needs this much of a page, across and down. */
const MIN_TEXT_MM = 10;

/** For a master from which the author took the text frame. */
const USUAL: EdgesMm = { top: 19, bottom: 22, inside: 23, outside: 16 };

/** The margins that the text frame of the first master leaves on a right-hand page. */
export function currentMargins({ document, masters }: LayoutBundle): EdgesMm {
  const { width, height } = document.defaultPageSize;
  const main = masters[0]?.frames.find((frame) => frame.id === MAIN) ?? {
    x: USUAL.inside,
    y: USUAL.top,
    width: width - USUAL.inside - USUAL.outside,
    height: height - USUAL.top - USUAL.bottom,
  };
  const [inside, outside] = marginsAround(main.x, main.width, width);
  const [top, bottom] = marginsAround(main.y, main.height, height);
  return { top, bottom, inside, outside };
}

/** The author may drag the frame over the edge of the page, but no page can have a negative margin. */
function marginsAround(startMm: number, lengthMm: number, pageMm: number): readonly [before: number, after: number] {
  const before = clamp(startMm, 0, pageMm - MIN_TEXT_MM);
  const after = clamp(pageMm - startMm - lengthMm, 0, pageMm - MIN_TEXT_MM - before);
  return [roundMm(before), roundMm(after)];
}
