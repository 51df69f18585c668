import { remembered, round } from "@marlevo/core";
import type { FlowOffset } from "../text/textOffset";

/** A place where a line of a text may end. */
export interface LineEnd {
  readonly offset: FlowOffset;
  /** The width of all letters before it, without spaces. */
  readonly lettersPx: number;
  /** The spaces before the next letter. The end of the text counts as one. */
  readonly spaces: number;
  /** The width of the hyphen that a line gets there, or 0. */
  readonly hyphenPx: number;
}

export interface LineRoom {
  readonly firstPx: number;
  readonly otherPx: number;
  /** The usual space between two words. */
  readonly spacePx: number;
  readonly fontPx: number;
}

export interface ChosenLine {
  readonly end: FlowOffset;
  /** By how much each of its spaces is narrower than usual. */
  readonly tighterPx?: number;
  /** How far each letter is set apart from the next, so that the spaces needn't fill the line alone. */
  readonly apartPx?: number;
}

/** Hardly anybody sees spaces that are so much narrower or wider than usual, in parts of the usual one. */
const TIGHTER = 0.15;
const WIDER = 0.5;
/** A line with such spaces is chosen only where there is no other. */
const MUCH_WIDER = 2;
const MOST_HYPHENS = 3; // in a row
const HYPHEN_COST = 100 ** 2;
/** A last line that fills less than this part of its room looks lost. */
const SHORT = 0.1;
const SHORT_COST = 100 ** 2;
/** Nor does anybody see letters set apart by this part of their size. They are where spaces would be much wider than usual. */
const APART = 0.02;
const WIDE = 1.3;
/** The engine draws lines a little wider or narrower than the sum of their letters. */
const ROUNDING = 0.02;

/** Where a line begins and where it ends. */
export type LineSpan = readonly [start: FlowOffset, end: FlowOffset];

/**
 * Chooses where the lines of a justified paragraph end, from a place of it on, so that the spaces of all lines are as even as
 * they can be. The first place is the start of the paragraph and the last its end. Null when a word is too long for a line.
 *
 * Behind a page's end it gives the lines that it gave for the whole paragraph, so each page can be filled by itself.
 * Lines that are to stay as they are cost the others what they may.
 */
export function chooseLines(
  places: readonly LineEnd[],
  room: LineRoom,
  start: FlowOffset,
  kept: readonly LineSpan[] = [],
): readonly ChosenLine[] | null {
  const best = stepsOf(places)(room).steps;
  const steps = best && kept.length > 0 ? keepLines(kept, places, best.slice()) : best;
  const all = steps && linesFrom(0, places, room, steps);
  if (!all || start === 0) return all;
  const before = all.findIndex(({ end }) => end === start);
  if (before >= 0) return all.slice(before + 1);
  const index = places.findIndex(({ offset }) => offset === start);
  return index < 0 ? null : linesFrom(index, places, room, steps);
}

/** The same places without those inside the word that is parted at one of them. */
export function withWholeWord(places: readonly LineEnd[], parted: FlowOffset): readonly LineEnd[] {
  const index = places.findIndex(({ offset }) => offset === parted);
  const before = places.findLastIndex(({ hyphenPx }, at) => at < index && hyphenPx === 0);
  const behind = places.findIndex(({ hyphenPx }, at) => at > index && hyphenPx === 0);
  return places.toSpliced(before + 1, behind - before - 1);
}

function keepLines(kept: readonly LineSpan[], places: readonly LineEnd[], steps: Int32Array): Int32Array {
  const indexes = new Map(places.map(({ offset }, index) => [offset, index]));
  for (const [start, end] of kept) {
    const [from, to] = [indexes.get(start), indexes.get(end)];
    if (from !== undefined && to !== undefined) steps.fill(to, from * STATES, (from + 1) * STATES);
  }
  return steps;
}

/** A paragraph may go on for many pages, and each of them asks. */
const stepsOf = remembered((places: readonly LineEnd[]) =>
  remembered((room: LineRoom) => ({ steps: bestSteps(places, room) })),
);

/**
 * From each place, with each number of hyphens in a row before it, the next place on the best way to the end; 0 where no way
 * leads there.
 */
function bestSteps(places: readonly LineEnd[], room: LineRoom): Int32Array | null {
  const last = places.length - 1;
  const steps = new Int32Array(places.length * STATES);
  const costs = new Float64Array(places.length * STATES).fill(Number.POSITIVE_INFINITY);
  costs.fill(0, last * STATES);
  let farthest = last;
  for (let from = last - 1; from >= 0; from--) {
    if (from === 0 && room.firstPx > room.otherPx) farthest = last; // a hanging line holds more than the others
    while (farthest > from && spaceIn(places, room, from, farthest) < 1 - TIGHTER) farthest--;
    const isParted = hyphenAt(places, from);
    let isLast = false;
    for (let to = farthest; to > from && !isLast; to--) {
      const space = spaceIn(places, room, from, to);
      const parts = hyphenAt(places, to);
      isLast = !parts && space > 1 + MUCH_WIDER;
      const cost = to === last ? lastLineCost(places, room, from, space) : lineCost(space) + parts * HYPHEN_COST;
      for (let row: number = isParted; row <= isParted * MOST_HYPHENS; row++) {
        if (parts && row === MOST_HYPHENS) continue;
        const total = cost + (costs[to * STATES + parts * (row + 1)] ?? 0);
        if (total >= (costs[from * STATES + row] ?? 0)) continue;
        costs[from * STATES + row] = total;
        steps[from * STATES + row] = to;
      }
    }
    farthest = Math.max(farthest, from);
  }
  return costs[0] === Number.POSITIVE_INFINITY ? null : steps;
}

const STATES = MOST_HYPHENS + 1;

function hyphenAt(places: readonly LineEnd[], index: number): 0 | 1 {
  return (places[index] as LineEnd).hyphenPx > 0 ? 1 : 0;
}

/** How wide the spaces of a line are, in usual ones. */
function spaceIn(places: readonly LineEnd[], room: LineRoom, from: number, to: number): number {
  const start = places[from] as LineEnd;
  const end = places[to] as LineEnd;
  const leftPx = (from === 0 ? room.firstPx : room.otherPx) - (end.lettersPx - start.lettersPx + end.hyphenPx);
  return leftPx / (Math.max(spacesIn(start, end), 0.1) * room.spacePx);
}

function spacesIn(start: LineEnd, end: LineEnd): number {
  return end.spaces - start.spaces - (end.hyphenPx > 0 ? 0 : 1);
}

function lineCost(space: number): number {
  const strain = space < 1 ? (1 - space) / TIGHTER : (space - 1) / WIDER;
  const badness = 1 + 100 * strain * strain * strain; // powers take three times as long
  return badness * badness;
}

function lastLineCost(places: readonly LineEnd[], { otherPx }: LineRoom, from: number, space: number): number {
  if (space < 1) return lineCost(space);
  const lettersPx = (places.at(-1) as LineEnd).lettersPx - (places[from] as LineEnd).lettersPx;
  return from > 0 && lettersPx < SHORT * otherPx ? SHORT_COST : 0;
}

function linesFrom(
  start: number,
  places: readonly LineEnd[],
  room: LineRoom,
  steps: Int32Array,
): readonly ChosenLine[] | null {
  const lines: ChosenLine[] = [];
  let row: number = hyphenAt(places, start);
  for (let from = start; from < places.length - 1; ) {
    const to = steps[from * STATES + row] ?? 0;
    if (to === 0) return null;
    lines.push(lineBetween(places, room, from, to));
    row = hyphenAt(places, to) ? Math.min(row + 1, MOST_HYPHENS) : 0;
    from = to;
  }
  return lines;
}

function lineBetween(places: readonly LineEnd[], room: LineRoom, from: number, to: number): ChosenLine {
  const [before, { offset: end }] = [places[from] as LineEnd, places[to] as LineEnd];
  const space = spaceIn(places, room, from, to);
  if (space < 1 + ROUNDING) return { end, tighterPx: round((1 + ROUNDING - space) * room.spacePx, 3) };
  if (space < WIDE || to === places.length - 1) return { end };
  const tooWidePx = (space - WIDE) * spacesIn(before, places[to] as LineEnd) * room.spacePx;
  return { end, apartPx: round(Math.min(APART * room.fontPx, tooWidePx / (end - before.offset)), 3) };
}
