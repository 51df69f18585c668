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

/** In reading order. Each place stands for itself, or all that lies between two of them would count as typed. */
export function typedSince(text: SceneContent, typed: SceneContent): readonly TypedMeanwhile[] {
  const [old, now] = [withoutDefaults(text), withoutDefaults(typed)];
  const { from, removed, blocks } = changedBlocks(old, now, isSame);
  const changed = old.content.slice(from, from + removed);
  const found: TypedMeanwhile[] = [];
  let [i, j] = [0, 0];
  for (const [nextI, nextJ] of [...samePairs(changed, blocks), [removed, blocks.length] as const]) {
    found.push(...typedAt(old.content, from + i, changed.slice(i, nextI), blocks.slice(j, nextJ)));
    [i, j] = [nextI + 1, nextJ + 1];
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

function samePairs(...texts: readonly [readonly SceneNode[], readonly SceneNode[]]) {
  const [before, after] = texts.map((blocks) => blocks.map((block) => JSON.stringify(block)));
  return commonPairs(before ?? [], after ?? []);
}

function typedAt(
  old: readonly SceneNode[],
  block: number,
  before: readonly SceneNode[],
  after: readonly SceneNode[],
): readonly TypedMeanwhile[] {
  if (before.length === after.length)
    return before.map((one, i) => ({ block: block + i, before: [one], after: after.slice(i, i + 1) }));
  if (before.length > 0) return [{ block, before, after }];
  const above = Math.max(0, block - 1); // whoever presses Enter goes on below a paragraph
  const known = old.slice(above, above + 1);
  return [{ block: above, before: known, after: block > 0 ? [...known, ...after] : [...after, ...known] }];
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

/** All in one line: each block without what it holds, and behind it its letters, breaks and markers. */
function lettersOf(blocks: readonly SceneNode[]): SceneContent {
  const letters = blocks.flatMap((block) => [
    { ...block, content: [] },
    ...nodesIn(block).flatMap((node) => (node.text ? [...node.text].map((text) => ({ ...node, text })) : [node])),
  ]);
  return { type: "doc", content: letters };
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
