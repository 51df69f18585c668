import { isSame } from "../record/isSame";
import { changedBlocks } from "./changedBlocks";
import { commonPairs } from "./editScript";
import { type CaretSpot, findSpotAgain, lettersAround, lettersAroundSpot } from "./findSpotAgain";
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
export function typedSince(text: SceneContent, typed: SceneContent, caret?: CaretSpot): readonly TypedMeanwhile[] {
  if (caret) {
    const changes = typedSince(text, withCaret(typed, caret));
    const isTypedAt = ({ before, after }: TypedMeanwhile) => {
      if (!hasCaret(after) || hasCaret(before)) return false;
      const typedText = withoutCaret(after);
      return !isSame(typedText, before) && goneWords(before, after) === goneWords(before, typedText);
    };
    return changes.some(isTypedAt) ? changes : typedSince(text, typed);
  }
  const [before, after] = [withoutDefaults(text).content, withoutDefaults(typed).content];
  const [old = [], now = []] = [before, after].map((blocks) => blocks.map((block) => JSON.stringify(block)));
  const found: TypedMeanwhile[] = [];
  let [i, j] = [0, 0];
  const same = commonPairs(old, now).filter(([place]) => textIn(before[place]).length >= TELLING_LENGTH);
  for (const [nextI, nextJ] of [...same, [old.length, now.length] as const]) {
    // With a paragraph on each side, to know the place by.
    const [first, firstNow] = [Math.max(0, i - 1), Math.max(0, j - 1)];
    const isTyped = nextI > i || nextJ > j;
    if (isTyped) found.push(...typedIn(first, before.slice(first, nextI + 1), after.slice(firstNow, nextJ + 1)));
    [i, j] = [nextI + 1, nextJ + 1];
  }
  return found;
}

function typedIn(first: number, before: readonly SceneNode[], after: readonly SceneNode[]): readonly TypedMeanwhile[] {
  const [old, now] = [piecesOf(before, WORDS), piecesOf(after, WORDS)];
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

/** The text without the caret that came along with what was typed around it, and where that is. null when none came. */
export function takeCaret(content: SceneContent): { readonly text: SceneContent; readonly caret: CaretSpot | null } {
  const block = content.content.findIndex((each) => hasCaret([each]));
  if (block < 0) return { text: content, caret: null };
  const text = { ...content, content: withoutCaret(content.content) };
  const letters = content.content.slice(block, block + 1).flatMap(nodesIn);
  const spot = { block, offset: textOf(letters.slice(0, letters.findIndex(isCaret))).length };
  const around = lettersAroundSpot((i) => textIn(text.content[i]), text.content.length, spot);
  return { text, caret: { ...spot, ...around } };
}

/** The new text with what was typed into the old one. `block` is where the first block that was written in belongs by now. */
export function withTyped(content: SceneContent, block: number, typed: TypedMeanwhile): SceneContent {
  const { before, after } = typed;
  const blocks = withoutDefaults(content).content;
  const isAsBefore = isSame(blocks.slice(block, block + before.length), before);
  const made = isAsBefore ? blocks.toSpliced(block, before.length, ...after) : withLetters(blocks, block, typed);
  return { ...content, content: made };
}

/** One empty paragraph, or one «—Sí.», is like another. */
const TELLING_LENGTH = 20;
const WORDS = /\s+|\S+/g;
const LETTERS = /./gsu;
const WHOLE_WORDS = /[\p{L}\p{N}]+|[^\p{L}\p{N}]/gu;
/** Two words and what parts them, unless a paragraph begins there. */
const SHORTEST_RUN = 3;

/** What stands in both, piece after piece. Of several alike, the one beside what follows: all paragraphs begin the same. */
function sameRuns(before: readonly SceneNode[], after: readonly SceneNode[]) {
  const [old = [], now = []] = [before, after].map((pieces) => pieces.map((piece) => JSON.stringify(piece)));
  const runs: [inBefore: number, inAfter: number, length: number][] = [];
  for (const [i, j] of commonPairs(old, now).toReversed()) {
    const [inBefore, inAfter, length] = runs[0] ?? [i + 1, j + 1, 0];
    if (old[inBefore - 1] === now[inAfter - 1]) runs[0] = [inBefore - 1, inAfter - 1, length + 1];
    else runs.unshift([i, j, 1]);
  }
  return runs.filter(([i, , length]) => length >= SHORTEST_RUN || before.slice(i, i + length).some(isBlock));
}

function changeOf(first: number, old: readonly SceneNode[], now: readonly SceneNode[]): readonly TypedMeanwhile[] {
  const { from, removed, blocks } = changedBlocks({ type: "doc", content: old }, { type: "doc", content: now }, isSame);
  if (removed > 0) return [{ block: first + from, before: old.slice(from, from + removed), after: blocks }];
  if (blocks.length === 0) return [];
  const above = Math.max(0, from - 1); // whoever presses Enter goes on below a paragraph
  const before = old.slice(above, above + 1);
  return [{ block: first + above, before, after: from > 0 ? [...before, ...blocks] : [...blocks, ...before] }];
}

/** Goes along among the letters, as markers do. */
const CARET: SceneNode = { type: "caret" };

function withCaret(text: SceneContent, { block, offset }: CaretSpot): SceneContent {
  const line = text.content.slice(block, block + 1);
  if (line.flatMap(nodesIn).some(isBlock)) return text;
  const letters = piecesOf(line, LETTERS);
  const made = blocksFrom(letters.toSpliced(pieceAt(letters, offset), 0, CARET));
  return { ...text, content: text.content.toSpliced(block, line.length, ...made) };
}

function withoutCaret(blocks: readonly SceneNode[]): readonly SceneNode[] {
  return blocks.flatMap((block) =>
    hasCaret([block]) ? blocksFrom(piecesOf([block], LETTERS).filter((letter) => !isCaret(letter))) : block,
  );
}

function hasCaret(blocks: readonly SceneNode[]): boolean {
  return blocks.some((block) => nodesIn(block).some(isCaret));
}

function isCaret({ type }: SceneNode): boolean {
  return type === CARET.type;
}

/** What was typed in place of some pieces, or between two of them. */
interface Correction {
  readonly passed: readonly SceneNode[];
  readonly gone: readonly SceneNode[];
  readonly typed: readonly SceneNode[];
  readonly left: readonly SceneNode[];
}

/**
 * The paragraph itself has become another one: what was typed goes where the letters around it are now, as the caret does. A word
 * that was corrected goes as a whole, for the letters that stayed may be gone.
 */
function withLetters(blocks: readonly SceneNode[], block: number, { before, after }: TypedMeanwhile) {
  const letters = correctionOf(before, after, LETTERS);
  const { passed, gone, typed, left } = letters;
  const isNewWord = gone.length === 0 && !isGlued(passed, typed);
  if (isNewWord && !isGlued(typed, left)) return withInserted(blocks, block, letters);
  const words = correctionOf(before, after, WHOLE_WORDS);
  // The next word only touches it until a space is typed, and would come back from the older text.
  return withCorrected(blocks, block, words) ?? withInserted(blocks, block, isNewWord ? letters : words);
}

/** With a caret that stands elsewhere, all words as far as there would count as corrected. */
function goneWords(before: readonly SceneNode[], after: readonly SceneNode[]): number {
  return correctionOf(before, after, WHOLE_WORDS).gone.length;
}

function correctionOf(before: readonly SceneNode[], after: readonly SceneNode[], piece: RegExp): Correction {
  const [old, now] = [piecesOf(before, piece), piecesOf(after, piece)];
  const { from, removed, blocks } = changedBlocks({ type: "doc", content: old }, { type: "doc", content: now }, isSame);
  const start = removed > 0 ? from : startOfTyped(old, now, from);
  const behind = start + removed;
  const typed = now.slice(start, start + blocks.length);
  return { passed: old.slice(0, start), gone: old.slice(start, behind), typed, left: old.slice(behind) };
}

/**
 * In «todo tres», «odo t» may have come behind the first letter of «tres» as well as «todo » before it. The caret tells which, and
 * elsewhere a word goes on behind the one before it.
 */
function startOfTyped(old: readonly SceneNode[], now: readonly SceneNode[], from: number): number {
  const length = now.length - old.length;
  const isKnown = now.slice(from, from + length).some(isCaret);
  const isBetweenWords = (start: number) =>
    old[start - 1]?.text !== " " && !isGlued(old.slice(start - 1, start), old.slice(start, start + 1));
  let start = from;
  while (start > 0 && (isKnown || !isBetweenWords(start)) && isSame(now[start - 1], now[start + length - 1])) start--;
  return isKnown || isBetweenWords(start) ? start : from;
}

/** null when what was corrected is no longer there. */
function withCorrected(blocks: readonly SceneNode[], block: number, { passed, gone, typed, left }: Correction) {
  if (gone.length === 0) return null;
  const { place, offset } = findPlace(blocks, block, passed, [...gone, ...left]);
  const lines = 1 + gone.filter(isBlock).length;
  const words = piecesOf(blocks.slice(place, place + lines), WHOLE_WORDS);
  const at = passed.length === 0 ? 0 : pieceAt(words, offset);
  if (!isSame(words.slice(at, at + gone.length), gone)) return null;
  return blocks.toSpliced(place, lines, ...blocksFrom(words.toSpliced(at, gone.length, ...typed)));
}

function withInserted(blocks: readonly SceneNode[], block: number, { passed, gone, typed, left }: Correction) {
  if (typed.length === 0) return blocks;
  const { place, offset, isAlone, isInWord, isGone } = findPlace(blocks, block, passed, left);
  const target = blocks[place];
  const text = textIn(target);
  const hasOwnParagraph = text === "" ? target?.type !== "paragraph" : isAlone;
  if (hasOwnParagraph)
    return blocks.toSpliced(place + 1, 0, ...blocksFrom([{ type: "paragraph", content: [] }, ...typed]));

  const letters = piecesOf(blocks.slice(place, place + 1), LETTERS);
  const end = isGone ? text.length : endOfWord(text, offset);
  const at = passed.length === 0 ? 0 : pieceAt(letters, isInWord ? offset : end);
  const isApart = gone.length > 0;
  const ahead = joined(letters.slice(0, at), typed, isApart || !isGlued(passed, typed));
  const made = joined(ahead, letters.slice(at), isApart || !isGlued(typed, left));
  return blocks.toSpliced(place, 1, ...blocksFrom(made));
}

/** Where the letters that stood on both sides are now. */
function findPlace(
  blocks: readonly SceneNode[],
  block: number,
  passed: readonly SceneNode[],
  next: readonly SceneNode[],
) {
  const line = Math.max(0, passed.filter(isBlock).length - 1);
  const ahead = textOf(passed.slice(passed.findLastIndex(isBlock) + 1));
  const end = next.findIndex((piece, i) => isBlock(piece) && passed.length + i > 0);
  const text = ahead + textOf(next.slice(0, end < 0 ? next.length : end));
  const last = { block: blocks.length - 1, offset: textIn(blocks.at(-1)).length };
  const old = { block: block + line, offset: ahead.length };
  const spot = findSpotAgain((i) => textIn(blocks[i]), blocks.length, {
    ...(old.block > last.block ? last : old),
    ...lettersAround(text, ahead.length),
  });
  return {
    place: spot.block,
    offset: spot.offset,
    isGone: old.block > last.block,
    isAlone: text === "",
    isInWord: isBetweenLetters(text, ahead.length),
  };
}

/** Words that stood apart would read as one side by side. */
function joined(ahead: readonly SceneNode[], behind: readonly SceneNode[], isApart: boolean): readonly SceneNode[] {
  return [...ahead, ...(isApart && isGlued(ahead, behind) ? [{ type: "text", text: " " }] : []), ...behind];
}

/** As soon as the author writes on at the caret, a letter stands there. */
function isGlued(ahead: readonly SceneNode[], behind: readonly SceneNode[]): boolean {
  const isText = (piece: SceneNode) => !isCaret(piece);
  const sides = [ahead.slice(-1).some(isCaret) ? "a" : ahead.findLast(isText)?.text, behind.find(isText)?.text];
  return sides.every((text) => /^[\p{L}\p{N}]/u.test(text ?? ""));
}

/** All in one line: each block without what it holds, and behind it its words or letters, breaks and markers. */
function piecesOf(blocks: readonly SceneNode[], piece: RegExp): readonly SceneNode[] {
  return blocks.flatMap((block) => [
    { ...block, content: [] },
    ...nodesIn(block).flatMap((node) => node.text?.match(piece)?.map((text) => ({ ...node, text })) ?? [node]),
  ]);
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
  return offset + (isBetweenLetters(text, offset) ? text.slice(offset).search(/[^\p{L}\p{N}]|$/u) : 0);
}

function isBetweenLetters(text: string, offset: number): boolean {
  return offset > 0 && /^[\p{L}\p{N}]{2}/u.test(text.slice(offset - 1));
}

/** The first one that begins there or later. Markers stand before it. */
function pieceAt(pieces: readonly SceneNode[], offset: number): number {
  let passed = 0;
  const place = pieces.findIndex((piece, i) => {
    const { length } = textOf([piece]);
    if (i > 0 && passed >= offset && (length > 0 || isBlock(piece))) return true;
    passed += length;
    return false;
  });
  return place < 0 ? pieces.length : place;
}

function textIn(block: SceneNode | undefined): string {
  return block ? textOf(nodesIn(block)) : "";
}

/** As the places of carets are counted: markers come and go without moving them. */
function textOf(letters: readonly SceneNode[]): string {
  return letters.map(({ type, text = "" }) => (type === "hardBreak" ? "\n" : text)).join("");
}
