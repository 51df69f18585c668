import { type LayoutFrame, round } from "@marlevo/core";
import type { Rect } from "../pages/measures";

/** Kept clear on every side of a picture. */
const GAP_MM = 3;
/** Text needs a place at least this wide and high. */
const MIN_WIDTH_MM = 28;
const MIN_HEIGHT_MM = 8;
const EPSILON_MM = 0.000001;

/** A place exactly as high as its lines would hold one less. */
const ROUNDING_MM = 0.1;

/**
 * The places that pictures leave to the text of a frame, in reading order: band by band from the top, and in each band
 * from the left. Each is as high as whole lines, so that all text of a page stands on the same lines as that of the next.
 * Null when nothing touches the frame.
 */
export function placesAround(frame: Rect, pictures: readonly LayoutFrame[], lineMm: number): readonly Rect[] | null {
  const touching = pictures.filter((picture) => overlaps(frame, picture));
  if (touching.length === 0) return null;
  const boxes = touching.map((picture) => boxWithin(frame, picture, lineMm));
  const frameEnd = frame.y + frame.height;
  return joinLow(joinAlike(bandsOf(frame, boxes)))
    .filter((band) => !isLow(band))
    .flatMap(({ top, bottom, free }) =>
      free.map(([left, right]) => ({
        x: round(left, 2),
        y: round(top, 2),
        width: round(right - left, 2),
        height: round(Math.min(bottom + ROUNDING_MM, frameEnd) - top, 2),
      })),
    );
}

type Interval = readonly [left: number, right: number];

/** What a picture takes from the text. */
interface Box {
  readonly top: number;
  readonly bottom: number;
  readonly taken: Interval;
}

/** A strip across the frame and what is free in it. */
interface Band {
  readonly top: number;
  readonly bottom: number;
  readonly free: readonly Interval[];
}

/** Touching edges don't count. */
function overlaps(a: Rect, b: Rect): boolean {
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

function boxWithin(frame: Rect, picture: LayoutFrame, lineMm: number): Box {
  const [left, right] = [frame.x, frame.x + frame.width];
  const linesBefore = Math.floor((picture.y - GAP_MM - frame.y) / lineMm);
  const linesWithin = Math.ceil((picture.y + picture.height + GAP_MM - frame.y) / lineMm);
  return {
    top: frame.y + Math.max(0, linesBefore) * lineMm,
    bottom: Math.min(frame.y + frame.height, frame.y + linesWithin * lineMm),
    taken:
      picture.wrap === "jump"
        ? [left, right]
        : [Math.max(left, picture.x - GAP_MM), Math.min(right, picture.x + picture.width + GAP_MM)],
  };
}

function bandsOf(frame: Rect, boxes: readonly Box[]): readonly Band[] {
  const cuts = [frame.y, frame.y + frame.height, ...boxes.flatMap(({ top, bottom }) => [top, bottom])].sort(
    (a, b) => a - b,
  );
  return cuts.slice(1).flatMap((bottom, index) => {
    const top = cuts[index] ?? bottom;
    if (bottom - top < EPSILON_MM) return [];
    const middle = (top + bottom) / 2;
    const taken = boxes.filter((box) => box.top <= middle && middle < box.bottom).map((box) => box.taken);
    return [{ top, bottom, free: freeParts([frame.x, frame.x + frame.width], taken) }];
  });
}

function freeParts([from, to]: Interval, taken: readonly Interval[]): readonly Interval[] {
  const free: Interval[] = [];
  let reached = from;
  for (const [left, right] of taken.toSorted((a, b) => a[0] - b[0])) {
    free.push([reached, left]);
    reached = Math.max(reached, right);
  }
  free.push([reached, to]);
  return free.filter(([left, right]) => right - left >= MIN_WIDTH_MM - EPSILON_MM);
}

function joinAlike(bands: readonly Band[]): readonly Band[] {
  const joined: Band[] = [];
  for (const band of bands) {
    const last = joined.at(-1);
    if (last && isAlike(last.free, band.free)) joined[joined.length - 1] = { ...last, bottom: band.bottom };
    else joined.push(band);
  }
  return joined;
}

function isLow({ top, bottom }: Band): boolean {
  return bottom - top < MIN_HEIGHT_MM - EPSILON_MM;
}

/** A band too low for a place of its own goes with the lines beside a picture, or a page would begin with an empty line. */
function joinLow(bands: readonly Band[]): readonly Band[] {
  const joined = [...bands];
  for (const [index, low] of bands.entries()) {
    if (!isLow(low)) continue;
    const place = [index + 1, index - 1].find((other) => bands[other] && takesIn(bands[other], low)) ?? index;
    const { top, bottom, free } = joined[place] ?? low;
    joined[place] = { top: Math.min(top, low.top), bottom: Math.max(bottom, low.bottom), free };
  }
  return joined;
}

/** Whether a place in one band may go on in the other. */
function takesIn(band: Band, { free }: Band): boolean {
  const isFree = ([from, to]: Interval) => free.some(([left, right]) => left <= from && to <= right);
  return !isLow(band) && band.free.length > 0 && band.free.every(isFree);
}

function isAlike(a: readonly Interval[], b: readonly Interval[]): boolean {
  const [ends, others] = [a.flat(), b.flat()];
  return ends.length === others.length && ends.every((end, i) => Math.abs(end - (others[i] ?? end)) < 0.01);
}
