import { isSame } from "../record/isSame";
import { changedBlocks } from "./changedBlocks";
import { commonPairs } from "./editScript";
import { findSpotAgain, lettersAround } from "./findSpotAgain";
import { nodesIn } from "./nodeText";
import type { SceneContent, SceneNode } from "./sceneContent";
import { editRuns, mergeAdjacent, type TextRun } from "./textRuns";
import { withoutDefaults } from "./withoutDefaults";

/** What an author has made of some blocks while their text was given another one behind the page. */
export interface TypedMeanwhile {
  /** The place of the first one. */
  readonly block: number;
  /** At least one: the place is known by it. */
  readonly before: readonly SceneNode[];
  readonly after: readonly SceneNode[];
}

/**
 * In reading order, to be carried from the last one up. Each place stands for itself, or all that lies between two of them would
 * count as typed.
 */
export function typedSince(text: SceneContent, typed: SceneContent): readonly TypedMeanwhile[] {
  const [before, after] = [withoutDefaults(text), withoutDefaults(typed)];
  const { from, removed, blocks } = changedBlocks(before, after, isSame);
  const first = Math.max(0, from - 1);
  const old = piecesOf(before.content.slice(first, from + removed + 1), WORDS);
  const now = piecesOf(after.content.slice(first, from + blocks.length + 1), WORDS);
  /** The old text as far as a place, and behind it the typed one. */
  const typedBehind = (i: number, j: number) => blocksFrom([...old.slice(0, i), ...now.slice(j)]);
  const found: TypedMeanwhile[] = [];
  let [i, j] = [0, 0];
  for (const [nextI, nextJ, length] of [...sameRuns(old, now), [old.length, now.length, 0] as const]) {
    if (nextI > i || nextJ > j) found.push(...changeOf(first, typedBehind(nextI, nextJ), typedBehind(i, j)));
    [i, j] = [nextI + length, nextJ + length];
  }
  return found;
}

/** Where a block of the typed text stood before. */
export function blockBefore(typed: readonly TypedMeanwhile[], block: number): number {
  return typed.reduce(
    (place, { block: first, before, after }) =>
      place < first ? place : Math.max(first, place + before.length - after.length),
    block,
  );
}

/** The new text with what was typed into the old one. `block` is where the first block that was written in belongs by now. */
export function withTyped(content: SceneContent, block: number, typed: TypedMeanwhile): SceneContent {
  const { before, after } = typed;
  const blocks = withoutDefaults(content).content;
  const isAsBefore = isSame(blocks.slice(block, block + before.length), before);
  const made = isAsBefore ? blocks.toSpliced(block, before.length, ...after) : withLetters(blocks, block, typed);
  return { ...content, content: made };
}

const WORDS = /\s+|\S+/g;
const LETTERS = /./gsu;
/** Two words and what parts them. */
const SHORTEST_RUN = 3;

/** What stands in both, piece after piece. */
function sameRuns(before: readonly SceneNode[], after: readonly SceneNode[]) {
  const [old = [], now = []] = [before, after].map((pieces) => pieces.map((piece) => JSON.stringify(piece)));
  const runs: [inBefore: number, inAfter: number, length: number][] = [];
  for (const [i, j] of commonPairs(old, now)) {
    const last = runs.at(-1);
    if (last && last[0] + last[2] === i && last[1] + last[2] === j) last[2]++;
    else runs.push([i, j, 1]);
  }
  return runs.filter(([, , length]) => length >= SHORTEST_RUN);
}

function changeOf(first: number, old: readonly SceneNode[], now: readonly SceneNode[]): readonly TypedMeanwhile[] {
  const { from, removed, blocks } = changedBlocks({ type: "doc", content: old }, { type: "doc", content: now }, isSame);
  if (removed > 0) return [{ block: first + from, before: old.slice(from, from + removed), after: blocks }];
  if (blocks.length === 0) return [];
  const above = Math.max(0, from - 1); // whoever presses Enter goes on below a paragraph
  const before = old.slice(above, above + 1);
  return [{ block: first + above, before, after: from > 0 ? [...before, ...blocks] : [...blocks, ...before] }];
}

/** The paragraph itself has become another one: what was typed goes where the letters around it are now. */
function withLetters(blocks: readonly SceneNode[], block: number, { before, after }: TypedMeanwhile) {
  const old = lettersOf(before);
  const { from, removed, blocks: typed } = changedBlocks(old, lettersOf(after), isSame);
  const passed = old.content.slice(0, from);
  const line = Math.max(0, passed.filter(isBlock).length - 1);
  const offset = textOf(passed.slice(passed.findLastIndex(isBlock) + 1)).length;
  const text = textIn(before[line]);
  const spot = findSpotAgain((i) => textIn(blocks[i]), blocks.length, {
    block: block + line,
    offset,
    ...lettersAround(text, offset),
  });

  const place = Math.min(spot.block, blocks.length - 1);
  const target = blocks[place];
  if (target?.type !== "paragraph" && textIn(target) === "")
    return blocks.toSpliced(place + 1, 0, ...blocksFrom([{ type: "paragraph", content: [] }, ...typed]));
  const { content: letters } = lettersOf(blocks.slice(place, place + before.length));
  const found = isInWord(text, offset) ? spot.offset : endOfWord(textIn(target), spot.offset);
  const at = from === 0 ? 0 : letterAt(letters, found);
  const isStillThere = isSame(letters.slice(at, at + removed), old.content.slice(from, from + removed));
  const made = blocksFrom(letters.toSpliced(at, isStillThere ? removed : 0, ...typed));
  return blocks.toSpliced(place, before.length, ...made);
}

/** All in one line: each block without what it holds, and behind it its words or letters, breaks and markers. */
function piecesOf(blocks: readonly SceneNode[], piece: RegExp): readonly SceneNode[] {
  return blocks.flatMap((block) => [
    { ...block, content: [] },
    ...nodesIn(block).flatMap((node) => node.text?.match(piece)?.map((text) => ({ ...node, text })) ?? [node]),
  ]);
}

function lettersOf(blocks: readonly SceneNode[]): SceneContent {
  return { type: "doc", content: piecesOf(blocks, LETTERS) };
}

function blocksFrom(letters: readonly SceneNode[]): readonly SceneNode[] {
  const blocks: SceneNode[][] = [];
  for (const letter of letters) {
    if (isBlock(letter)) blocks.push([letter]);
    else blocks.at(-1)?.push(letter);
  }
  return blocks.flatMap(([block, ...inside]) => {
    if (!block) return [];
    const { content: _, ...empty } = block;
    const join = (run: TextRun) => ({ result: mergeAdjacent(run), count: 1 });
    return inside.length > 0 ? editRuns({ ...empty, content: inside }, join).result : empty;
  });
}

function isBlock({ content }: SceneNode): boolean {
  return content !== undefined;
}

function endOfWord(text: string, offset: number): number {
  return offset + (isInWord(text, offset) ? text.slice(offset).search(/[^\p{L}\p{N}]|$/u) : 0);
}

function isInWord(text: string, offset: number): boolean {
  return offset > 0 && /^[\p{L}\p{N}]{2}/u.test(text.slice(offset - 1));
}

function letterAt(letters: readonly SceneNode[], offset: number): number {
  let passed = 0;
  const place = letters.findIndex((letter, i) => {
    if (i > 0 && passed >= offset) return true;
    passed += textOf([letter]).length;
    return false;
  });
  return place < 0 ? letters.length : place;
}

function textIn(block: SceneNode | undefined): string {
  return block ? textOf(nodesIn(block)) : "";
}

/** As the places of carets are counted: markers come and go without moving them. */
function textOf(letters: readonly SceneNode[]): string {
  return letters.map(({ type, text = "" }) => (type === "hardBreak" ? "\n" : text)).join("");
}
