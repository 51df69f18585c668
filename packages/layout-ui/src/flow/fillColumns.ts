import type { SizeMm } from "@marlevo/core";
import { blockCss, type FlowSlice, type FlowSlot, sliceContent } from "@marlevo/layout-engine";
import "../pages/page.css";
import { appendInlines } from "./appendInlines";
import { type FrameToFill, withLines } from "./chosenLines";
import { cutBlock } from "./cutBlock";
import { cutSlice } from "./cutSlice";
import { isTooShortToCut } from "./isTooShortToCut";
import { keepLastLines } from "./keepLastLines";

/** Lays the text out of sight, in columns as large as a frame, and finds out what each column holds. */
export function fillColumns(texts: readonly FlowSlice[], frame: FrameToFill): readonly FlowSlot[] {
  const slices = texts.map((text) => withLines(text, frame));
  const holder = document.body.appendChild(document.createElement("div"));
  try {
    holder.className = "mlv-page-measure";
    const box = holder.appendChild(document.createElement("div"));
    box.className = "mlv-page-text";
    Object.assign(box.style, {
      width: `${frame.width}mm`,
      height: `${frame.height}mm`,
      columns: `${frame.width}mm auto`,
      columnGap: `${GAP_MM}mm`,
      columnFill: "auto",
      // Lines would break otherwise than in print where a screen has more than one point to the pixel.
      zoom: `${1 / devicePixelRatio}`,
    });
    const elements = slices.map((slice, index) => elementOf(slice, slices[index - 1]));
    if (frame.goesOn) letEndAnywhere(slices, elements, frame);
    else keepLastLines(slices, elements);
    keepShortWhole(slices, elements);
    box.append(...elements);
    keepDropCaps(elements, columnFinder(box, frame));
    return columnsOf(slices, elements, columnFinder(box, frame), frame);
  } finally {
    holder.remove();
  }
}

/** Keeps the columns apart, so that a hanging line is still found in its own. */
const GAP_MM = 20;

/** So many letters fill a line in any book. */
const FULL_LINE = 90;

function elementOf(slice: FlowSlice, previous: FlowSlice | undefined): HTMLElement {
  const { style, indentFirst, text } = slice.block;
  const element = document.createElement("div");
  const atTop = !previous || Boolean(previous.block.style.pageBreakAfter);
  Object.assign(element.style, blockCss(style, { indentFirst, first: slice.start === 0, atTop }));
  // A page's end would cut off a drop cap that reaches below its own text.
  if (text.length < (style.dropCapLines ?? 0) * FULL_LINE) element.style.breakInside = "avoid-column";
  if (slice.lines) element.textContent = "\n".repeat(slice.lines.length);
  else appendInlines(element, sliceContent(slice));
  return element;
}

/**
 * Only the lines beside a drop cap stay with it, or it would stand in another place than they. And below a picture a last
 * line alone looks as lost as on the next page.
 */
function letEndAnywhere(slices: readonly FlowSlice[], elements: readonly HTMLElement[], { goesOn }: FrameToFill): void {
  for (const [index, { style }] of elements.entries()) {
    const { block, start } = slices[index] as FlowSlice;
    if (goesOn === "near") style.widows = "1";
    if (start > 0 || !block.style.dropCapLines) style.orphans = "1";
    if (block.style.keepWithNext) style.breakInside = "avoid-column";
  }
}

/** Chosen lines can be counted before the text is laid out, so that it needn't be laid out twice. */
function keepShortWhole(slices: readonly FlowSlice[], elements: readonly HTMLElement[]): void {
  for (const [index, element] of elements.entries()) {
    const { lines } = slices[index] as FlowSlice;
    if (lines && isTooShortToCut(element, lines.length)) element.style.breakInside = "avoid-column";
  }
}

/** Behind a title the engine rather parts a paragraph too early than from it, and its large letter would be cut in half. */
function keepDropCaps(elements: readonly HTMLElement[], columnAt: (x: number) => number): void {
  for (const element of elements) {
    const letter = element.querySelector(".mlv-dropcap");
    const [part] = element.getClientRects();
    if (!letter || !part) continue;
    const { left, height } = letter.getBoundingClientRect();
    if (columnAt(left) !== columnAt(part.left) || part.height < height - 1) element.style.breakBefore = "column";
  }
}

/** Tells the column by a place on screen. */
function columnFinder(box: HTMLElement, frame: SizeMm): (x: number) => number {
  const { left, width } = box.getBoundingClientRect();
  const pitch = (width * (frame.width + GAP_MM)) / frame.width;
  return (x) => Math.max(0, Math.floor((x - left) / pitch + GAP_MM / 2 / (frame.width + GAP_MM)));
}

function columnsOf(
  slices: readonly FlowSlice[],
  elements: readonly HTMLElement[],
  columnAt: (x: number) => number,
  frame: FrameToFill,
): readonly FlowSlot[] {
  const spansOf = () =>
    elements.map((element) => {
      const columns = [...element.getClientRects()].map(({ left }) => columnAt(left));
      return [...new Set(columns)].sort((a, b) => a - b);
    });
  let spans = spansOf();
  // Of three lines the engine leaves two on a page and lets the last one begin the next, rather than move them all.
  const isTooShort = (element: HTMLElement, index: number) => !slices[index]?.lines && isTooShortToCut(element);
  if (elements.some((element, index) => (spans[index]?.length ?? 0) > 1 && isTooShort(element, index))) {
    for (const element of elements.filter(isTooShort)) element.style.breakInside = "avoid-column";
    spans = spansOf();
  }
  // A paragraph is balanced only as a whole. It has as many lines without, so nothing else moves.
  for (const [index, span] of spans.entries()) if (span.length > 1) elements[index]?.style.removeProperty("text-wrap");

  const columns: FlowSlice[][] = [];
  for (const [index, slice] of slices.entries()) {
    const [first = 0, ...later] = spans[index] ?? [];
    const element = elements[index];
    const cuts = element && later.length > 0 ? cutBlock(element, later, columnAt) : [];
    for (const [part, piece] of cutSlice(slice, cuts, frame).entries()) {
      const column = later[part - 1] ?? first;
      while (columns.length <= column) columns.push([]);
      if (piece.end > piece.start) columns[column]?.push(piece);
    }
  }
  return columns;
}
