import { clamp, isSame, type LayoutBundle, type LayoutFrame, MIN_FRAME_MM } from "@marlevo/core";
import { coverCrop, imagePlacement } from "../images/crop";
import { halvesOf, partnerOf, spreadPair } from "../images/spreadImage";
import { isManaged, isStoryFrame } from "../masters/managedFrames";
import { masterSideFrames } from "../masters/masterSides";
import { isSamePlace, type Rect, roundMm } from "../pages/measures";
import { edgesOn, type PageSide, sideBox, sideOfPage } from "../pages/pageGeometry";
import { stamped } from "../pages/stamped";

/** The pages' own frames lie to the edges and margins of their pages as they did before those changed, or changed sides. */
export function fitFrames(before: LayoutBundle, after: LayoutBundle, now: Date): LayoutBundle {
  const places = new Map(before.pages.map(({ id }, index) => [id, index]));
  const pages = after.pages.map((page, index) => {
    const place = places.get(page.id);
    if (place === undefined || page.frames.length === 0) return page;
    const from = linesOf(before, sideOfPage(before.document, place));
    const to = linesOf(after, sideOfPage(after.document, index));
    if (isSame(from, to)) return page;
    const frames = page.frames.map((frame) => halfOfSpread(after, index, frame, from) ?? placeOn(frame, from, to));
    return frames.some((frame, at) => frame !== page.frames[at]) ? stamped({ ...page, frames }, now) : page;
  });
  return { ...after, pages };
}

/** So do those that the author put on a master. */
export function fitMasters(before: LayoutBundle, after: LayoutBundle): LayoutBundle {
  const masters = after.masters.map((master) => {
    const old = before.masters.find(({ id }) => id === master.id);
    const framesOn = (side: PageSide) => {
      const frames = masterSideFrames(before.document, old, side);
      const [from, to] = [linesOf(before, side), linesOf(after, side)];
      return masterSideFrames(after.document, master, side).map((frame) =>
        isManaged(frame) ? frame : placeOn(frames.find(({ id }) => id === frame.id) ?? frame, from, to),
      );
    };
    const isPlain = master.frames.every(isManaged) && (master.leftFrames ?? []).every(isManaged);
    return isPlain ? master : { ...master, frames: framesOn("right"), leftFrames: framesOn("left") };
  });
  return { ...after, masters };
}

/** The bleed, the edges and the margins of a page, from the left and from the top. */
interface PageLines {
  readonly side: PageSide;
  readonly across: Lines;
  readonly down: Lines;
}
type Lines = [bleed: number, edge: number, margin: number, margin: number, edge: number, bleed: number];

function linesOf(bundle: LayoutBundle, side: PageSide): PageLines {
  const { width, height, left, right, top, bottom } = sideBox(bundle, side);
  const bleed = edgesOn(side, bundle.document.bleed);
  return {
    side,
    across: [-bleed.left, 0, left, width - right, width, width + bleed.right],
    down: [-bleed.top, 0, top, height - bottom, height, height + bleed.bottom],
  };
}

/** A picture over two pages covers them again. */
function halfOfSpread(after: LayoutBundle, index: number, frame: LayoutFrame, from: PageLines): LayoutFrame | null {
  const pair = spreadPair(after, index);
  const facing = pair && after.pages[pair.left + pair.right - index];
  const isHalf = facing?.frames.some(({ id }) => id === partnerOf(frame.id));
  if (!pair || !isHalf || !isSamePlace(frame, sheetOf(from))) return null;
  return { ...frame, ...halvesOf(after, pair, imagePlacement(frame))[index === pair.left ? "left" : "right"] };
}

function sheetOf({ across, down }: PageLines): Rect {
  return { x: across[0], y: down[0], width: across[5] - across[0], height: down[5] - down[0] };
}

function placeOn(frame: LayoutFrame, from: PageLines, to: PageLines): LayoutFrame {
  const place = placeFor(frame, from, to);
  return isSamePlace(frame, place) ? frame : { ...frame, ...place };
}

function placeFor(frame: LayoutFrame, from: PageLines, to: PageLines): Rect & Pick<LayoutFrame, "imageCrop"> {
  const mirrors = from.side !== to.side && runsOff(frame, from);
  const [x, across] = mirrors ? mirrored(frame, from) : [frame.x, from.across];
  const [left, right] = moved(x, frame.width, across, to.across);
  const [top, bottom] = moved(frame.y, frame.height, from.down, to.down);
  const place = { x: roundMm(left), y: roundMm(top), width: lengthOf(right - left), height: lengthOf(bottom - top) };
  // Letters don't shrink with the page, so a text of its own needs its lines.
  if (frame.kind === "text") return isStoryFrame(frame) ? place : { ...place, height: frame.height };
  if (frame.kind !== "image") return place;
  const frameBottom = frame.y + frame.height;
  if (frame.y <= 0 && frameBottom >= from.down[4]) {
    return { ...place, imageCrop: coverCrop(imagePlacement(frame), place, frame.imageCrop) };
  }
  const height = lengthOf((frame.height * place.width) / frame.width);
  const standsBelow = frame.y > from.down[2] && frameBottom > from.down[3] - 0.05;
  return { ...place, height, y: standsBelow || top + height > to.down[4] ? roundMm(bottom - height) : place.y };
}

/** A margin may leave nothing of what lies in it, and a frame without a size could not be saved. */
function lengthOf(mm: number): number {
  return Math.max(roundMm(mm), MIN_FRAME_MM);
}

/** Over one edge alone. On the other side of the leaf the fore edge lies opposite. */
function runsOff({ x, width }: LayoutFrame, { across }: PageLines): boolean {
  return x <= 0 !== x + width >= across[4];
}

function mirrored({ x, width }: LayoutFrame, { across }: PageLines): readonly [x: number, across: Lines] {
  const mirror = (place: number) => across[4] - place;
  return [mirror(x + width), across.map(mirror).reverse() as Lines];
}

/** Where a frame begins and ends between the lines of the new page. */
function moved(start: number, length: number, from: Lines, to: Lines): readonly [start: number, end: number] {
  const isAt = (place: number) => (line: number) => Math.abs(line - place) < 0.05;
  const [first, last] = [from.findIndex(isAt(start)), from.findLastIndex(isAt(start + length))];
  return [to[first] ?? between(start, from, to), to[last] ?? between(start + length, from, to)];
}

function between(place: number, from: Lines, to: Lines): number {
  const index = clamp(
    from.findLastIndex((line) => line <= place),
    0,
    from.length - 2,
  );
  const [start = 0, end = 0] = from.slice(index);
  const [newStart = 0, newEnd = 0] = to.slice(index);
  if (place < start || place > end || start === end)
    return place < start ? newStart + place - start : newEnd + place - end;
  return newStart + ((place - start) * (newEnd - newStart)) / (end - start);
}
