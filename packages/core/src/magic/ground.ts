import { bounds, type Point, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { pointInPolygon } from "./outlines";

// The canvas as a net of places one step apart: heights are measured there, and rivers and roads find their way along it.

const STEP = 25;
const COLUMNS = SKETCH_W / STEP + 1;
const ROWS = SKETCH_H / STEP + 1;

/** One value for each place, row by row. */
export type Field = readonly number[];

export const PLACES: readonly Point[] = Array.from({ length: COLUMNS * ROWS }, (_, place) => [
  (place % COLUMNS) * STEP,
  Math.floor(place / COLUMNS) * STEP,
]);

/** The area that belongs to one place. */
export const PLACE_AREA = STEP * STEP;

export function placeAt([x, y]: Point): number {
  return Math.round(y / STEP) * COLUMNS + Math.round(x / STEP);
}

export interface Wave {
  readonly height: number;
  /** Radians for each unit of the canvas. */
  readonly eastward: number;
  readonly southward: number;
  readonly phase: number;
}

/** Sines of the columns and of the rows are enough for all places: one for each place would take ten times as long. */
export function addWave(field: number[], { height, eastward, southward, phase }: Wave): void {
  const columns = Array.from({ length: COLUMNS }, (_, column) => column * STEP * eastward + phase);
  const [sines, cosines] = [columns.map(Math.sin), columns.map(Math.cos)];
  for (let row = 0; row < ROWS; row++) {
    const [sine, cosine] = [height * Math.sin(row * STEP * southward), height * Math.cos(row * STEP * southward)];
    for (let column = 0; column < COLUMNS; column++) {
      const place = row * COLUMNS + column;
      field[place] = (field[place] ?? 0) + (sines[column] ?? 0) * cosine + (cosines[column] ?? 0) * sine;
    }
  }
}

/** The places inside an outline. */
export function placesIn(outline: readonly Point[]): number[] {
  const { left, top, right, bottom } = bounds(outline);
  const places: number[] = [];
  for (let y = Math.ceil(top / STEP) * STEP; y <= bottom; y += STEP) {
    for (let x = Math.ceil(left / STEP) * STEP; x <= right; x += STEP) {
      if (pointInPolygon([x, y], outline)) places.push(placeAt([x, y]));
    }
  }
  return places;
}

/** Everything above the level that can be reached from a place without going under it. */
export function reachable(heights: Field, from: number, level: number): number[] {
  const seen = new Uint8Array(PLACES.length);
  const reached = [from];
  seen[from] = 1;
  // The list grows while it is walked.
  for (const place of reached) {
    for (const next of [place - COLUMNS, place - 1, place + 1, place + COLUMNS]) {
      if (seen[next] !== 0 || (heights[next] ?? 0) <= level) continue;
      seen[next] = 1;
      reached.push(next);
    }
  }
  return reached;
}

/** The closed lines where a field crosses zero, the longest first. */
export function contours(field: Field): Point[][] {
  const next = new Map<number, number>();
  for (let row = 0; row < ROWS - 1; row++) {
    for (let column = 0; column < COLUMNS - 1; column++) {
      const place = row * COLUMNS + column;
      const isIn = (corner: number) => (field[corner] ?? 0) > 0;
      const corners = [isIn(place), isIn(place + 1), isIn(place + COLUMNS + 1), isIn(place + COLUMNS)];
      if (!corners.includes(!corners[0])) continue;
      // The sides of this square, named by the place they start at: even to the right, odd downwards.
      const sides = [2 * place, 2 * (place + 1) + 1, 2 * (place + COLUMNS), 2 * place + 1];
      let entered = -1;
      for (let turn = 0; turn < 8; turn++) {
        const side = sides[turn % 4] ?? 0;
        if (corners[turn % 4] === corners[(turn + 1) % 4]) continue;
        if (!corners[turn % 4]) entered = side;
        else if (entered >= 0) next.set(side, entered);
      }
    }
  }
  const rings: Point[][] = [];
  for (const start of next.keys()) {
    const ring: Point[] = [];
    for (let side: number | undefined = start; side !== undefined; ) {
      const following = next.get(side);
      if (following === undefined) break;
      next.delete(side);
      ring.push(crossing(field, side));
      side = following;
    }
    rings.push(ring);
  }
  return rings.sort((a, b) => b.length - a.length);
}

function crossing(field: Field, side: number): Point {
  const from = side >> 1;
  const to = side % 2 === 0 ? from + 1 : from + COLUMNS;
  const [a, b] = [field[from] ?? 0, field[to] ?? 0];
  const along = a / (a - b);
  const [[x, y], [toX, toY]] = [PLACES[from] ?? [0, 0], PLACES[to] ?? [0, 0]];
  return [x + (toX - x) * along, y + (toY - y) * along];
}

/** A step aside is 1 long. */
const NEIGHBOURS = [-COLUMNS - 1, -COLUMNS, -COLUMNS + 1, -1, 1, COLUMNS - 1, COLUMNS, COLUMNS + 1].map((offset) => ({
  offset,
  length: Math.abs(offset) === 1 || Math.abs(offset) === COLUMNS ? 1 : Math.SQRT2,
}));

export interface Ways {
  /** What it takes to get from each place to the nearest goal. */
  readonly effort: Field;
  /** All the places on the easiest way from one to its goal. */
  from(place: number): number[];
}

/** A field says how hard each place is to cross; Infinity can't be crossed at all. */
export function easiestWays(hardness: Field, goals: Iterable<number>): Ways {
  const effort = PLACES.map(() => Infinity);
  const onward = new Int32Array(PLACES.length).fill(-1);
  // Places wait in order of their rounded effort. One that turns out easier waits once more, further ahead.
  const waiting: number[][] = [];
  const wait = (place: number, total: number) => {
    const turn = Math.floor(total);
    effort[place] = total;
    waiting[turn] ??= [];
    waiting[turn].push(place);
  };
  for (const goal of goals) wait(goal, 0);
  for (let round = 0; round < waiting.length; round++) {
    for (const place of waiting[round] ?? []) {
      if (Math.floor(effort[place] ?? 0) < round) continue;
      for (const { offset, length } of NEIGHBOURS) {
        const next = place + offset;
        const total = (effort[place] ?? 0) + length * (hardness[next] ?? Infinity);
        if (total >= (effort[next] ?? 0)) continue;
        onward[next] = place;
        wait(next, total);
      }
    }
  }
  return {
    effort,
    from(start) {
      const way = [start];
      for (let place = onward[start] ?? -1; place >= 0; place = onward[place] ?? -1) way.push(place);
      return way;
    },
  };
}

/** Small unevenness of the ground, from 0 to 2, so that no way and no border runs straight. */
export const RIPPLES: Field = PLACES.map(
  ([x, y]) => 1 + Math.sin(x / 37 + 2 * Math.sin(y / 61)) * Math.sin(y / 43 + 2 * Math.sin(x / 71)),
);
