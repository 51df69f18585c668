import { isSame } from "../record/isSame";
import { countWords } from "../text/countWords";
import { type DiffPart, editScript } from "./editScript";
import { contentPlainText } from "./nodeText";
import type { SceneContent } from "./sceneContent";
import { withoutDefaults } from "./withoutDefaults";

/** What differs between two versions of a scene, in reading order. */
export interface ContentDiff {
  readonly blocks: readonly DiffBlock[];
  readonly addedWords: number;
  readonly removedWords: number;
  readonly changedBlocks: number;
  /** Also bold, italics and styles. */
  readonly isSameFormat: boolean;
}

/** A paragraph. Only a changed one has several parts: the words that stayed, went and came. */
export interface DiffBlock {
  readonly kind: "same" | "changed" | "removed" | "added";
  readonly parts: readonly DiffPart[];
}

export function diffContent(before: SceneContent, after: SceneContent): ContentDiff {
  const blocks = diffBlocks(editScript(linesOf(before), linesOf(after)));
  const parts = blocks.flatMap((block) => block.parts);
  return {
    blocks,
    addedWords: wordsIn(parts, "added"),
    removedWords: wordsIn(parts, "removed"),
    changedBlocks: blocks.filter((block) => block.kind !== "same").length,
    isSameFormat: isSame(withoutDefaults(before), withoutDefaults(after)),
  };
}

function linesOf(content: SceneContent): readonly string[] {
  const text = contentPlainText(content);
  return text === "" ? [] : text.split("\n");
}

function diffBlocks(lines: readonly DiffPart[]): readonly DiffBlock[] {
  const blocks: DiffBlock[] = [];
  for (let i = 0; i < lines.length; ) {
    const same = runFrom(lines, i, "same");
    const removed = runFrom(lines, i + same.length, "removed");
    const added = runFrom(lines, i + same.length + removed.length, "added");
    blocks.push(...same.map(wholeBlock), ...diffRuns(removed, added));
    i += same.length + removed.length + added.length;
  }
  return blocks;
}

function runFrom(lines: readonly DiffPart[], start: number, kind: DiffPart["kind"]): readonly DiffPart[] {
  let end = start;
  while (lines[end]?.kind === kind) end++;
  return lines.slice(start, end);
}

/** Paragraphs that went and came at one place are compared in pairs, so that an edited one shows its words. */
function diffRuns(removed: readonly DiffPart[], added: readonly DiffPart[]): readonly DiffBlock[] {
  const pairs = removed.slice(0, added.length).flatMap((old, i) => diffPair(old, added[i] ?? old));
  return [...pairs, ...removed.slice(added.length).map(wholeBlock), ...added.slice(removed.length).map(wholeBlock)];
}

function diffPair(removed: DiffPart, added: DiffPart): readonly DiffBlock[] {
  const parts = joinRuns(editScript(wordsAndSpaces(removed.text), wordsAndSpaces(added.text)));
  const same = wordsIn(parts, "same");
  const changed = Math.max(wordsIn(parts, "removed"), wordsIn(parts, "added"));
  const isEdited = same > 0 && same / (same + changed) >= MIN_KEPT;
  return isEdited ? [{ kind: "changed", parts }] : [wholeBlock(removed), wholeBlock(added)];
}

function wholeBlock(part: DiffPart): DiffBlock {
  return { kind: part.kind, parts: [part] };
}

function wordsAndSpaces(text: string): readonly string[] {
  return text.match(/\s+|\S+/g) ?? [];
}

function joinRuns(parts: readonly DiffPart[]): readonly DiffPart[] {
  const joined: DiffPart[] = [];
  for (const { kind, text } of parts) {
    const last = joined.at(-1);
    if (last?.kind === kind) joined[joined.length - 1] = { kind, text: last.text + text };
    else joined.push({ kind, text });
  }
  return joined;
}

function wordsIn(parts: readonly DiffPart[], kind: DiffPart["kind"]): number {
  return parts.reduce((words, part) => (part.kind === kind ? words + countWords(part.text) : words), 0);
}

/** A paragraph that keeps less of its words reads better as one that went and one that came. */
const MIN_KEPT = 0.3;
