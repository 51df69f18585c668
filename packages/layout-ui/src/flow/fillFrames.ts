import type { SizeMm } from "@marlevo/core";
import {
  beginsPage,
  blockCss,
  type FillFrames,
  type FlowOffset,
  type FlowPlace,
  type FlowSlice,
  type FlowSlot,
  MM_PER_PT,
  type PreparedBlock,
  sliceContent,
} from "@marlevo/layout-engine";
import "../pages/page.css";
import { appendInlines } from "./appendInlines";
import { cutBlock } from "./cutBlock";

/**
 * Has the engine itself fill the frames: it lays the text out of sight, in columns as large as a frame, and is then
 * asked what each column holds.
 */
export const fillFrames: FillFrames = (blocks, from, frame, count) => {
  for (let wanted = count; ; wanted *= 2) {
    const { slices, isEnd } = textFor(wanted, blocks, from, frame);
    const slots = fillColumns(slices, frame);
    // What follows a page decides where it ends, so the last one counts only when nothing does.
    const done = isEnd ? slots : slots.slice(0, -1);
    if (done.length > 0) return done.slice(0, count);
  }
};

/** Keeps the columns apart, so that a hanging line is still found in its own. */
const GAP_MM = 20;

function fillColumns(slices: readonly FlowSlice[], frame: SizeMm): readonly FlowSlot[] {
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
    box.append(...elements);
    return columnsOf(slices, elements, box, frame);
  } finally {
    holder.remove();
  }
}

function elementOf(slice: FlowSlice, previous: FlowSlice | undefined): HTMLElement {
  const { style, indentFirst, text } = slice.block;
  const element = document.createElement("div");
  const atTop = !previous || Boolean(previous.block.style.pageBreakAfter);
  Object.assign(element.style, blockCss(style, { indentFirst, first: slice.start === 0, atTop }));
  // A page's end would cut off a drop cap that reaches below its own text.
  if (text.length < (style.dropCapLines ?? 0) * FULL_LINE) element.style.breakInside = "avoid-column";
  appendInlines(element, sliceContent(slice));
  return element;
}

/** Letters. */
const FULL_LINE = 90;

function columnsOf(
  slices: readonly FlowSlice[],
  elements: readonly HTMLElement[],
  box: HTMLElement,
  frame: SizeMm,
): readonly FlowSlot[] {
  const { left, width } = box.getBoundingClientRect();
  const pxPerMm = width / frame.width;
  const columnAt = (x: number) => Math.max(0, Math.floor(((x - left) / pxPerMm + GAP_MM / 2) / (frame.width + GAP_MM)));
  const columnsOfElement = (element: HTMLElement) => {
    const rects = [...element.getClientRects()];
    return [...new Set(rects.map((rect) => columnAt(rect.left)))].sort((a, b) => a - b);
  };
  const spans = elements.map(columnsOfElement);
  // A paragraph is balanced only as a whole. It has as many lines without, so nothing else moves.
  for (const [index, span] of spans.entries()) if (span.length > 1) elements[index]?.style.removeProperty("text-wrap");

  const columns: FlowSlice[][] = [];
  for (const [index, slice] of slices.entries()) {
    const element = elements[index];
    const span = spans[index] ?? [];
    const cuts = element && span.length > 1 ? cutBlock(element, span.slice(1), columnAt) : [];
    const ends = [...cuts.map((cut) => slice.start + cut), slice.end] as FlowOffset[];
    let { start } = slice;
    for (const [part, end] of ends.entries()) {
      const column = span[part] ?? Math.max(0, columns.length - 1);
      while (columns.length <= column) columns.push([]);
      if (end > start) columns[column]?.push({ ...slice, start, end });
      start = end;
    }
  }
  return columns;
}

/**
 * Text for so many frames and the one behind them, but none beyond the next block that begins a page in any case.
 * Letters are taken for narrower than they are.
 */
function textFor(count: number, blocks: readonly PreparedBlock[], { block: first, offset }: FlowPlace, frame: SizeMm) {
  const slices: FlowSlice[] = [];
  let leftMm = (count + 1) * frame.height;
  for (const block of blocks.slice(first)) {
    const { fontSize = 10.5, lineHeight = fontSize * 1.2 } = block.style;
    const isFirst = slices.length === 0;
    if (!isFirst && count < Number.POSITIVE_INFINITY && beginsPage(block.style)) return { slices, isEnd: true };
    if (leftMm <= 0) return { slices, isEnd: false };
    const start = isFirst ? offset : (0 as FlowOffset);
    const lines = ((block.text.length - start) * fontSize * NARROW_EM * MM_PER_PT) / frame.width;
    leftMm -= Math.max(1, lines) * lineHeight * MM_PER_PT;
    slices.push({ block, start, end: block.text.length as FlowOffset });
  }
  return { slices, isEnd: true };
}

const NARROW_EM = 0.35;
