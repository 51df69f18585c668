import { fieldsOf, listOf } from "../record/storedValues";
import { nodesIn, nodeText } from "../scene/nodeText";
import { printedScene } from "../scene/printedScene";
import type { SceneContent, SceneNode } from "../scene/sceneContent";
import { isFrontMatterName } from "../scene/titles";
import { countWords } from "../text/countWords";
import { withoutForbidden } from "./xmlText";

/** A scene on its way into a book, in reading order. */
export interface ExportScene {
  readonly title: string;
  /** null when nobody has written in it, or when its text is in the trash. */
  readonly content: SceneContent | null;
}

/** What a reader gets of a scene: its words with bold, italics and underline, and none of the author's working marks. */
export interface ReadingScene {
  /** Empty when it has none. */
  readonly title: string;
  readonly opensWithChapter: boolean;
  /** Its title is not for readers, who find a page without a heading and lines that all begin at its edge. */
  readonly isFrontMatter: boolean;
  readonly blocks: readonly ReadingBlock[];
  readonly words: number;
}

export interface ReadingBlock {
  readonly type: BlockType;
  readonly text: string;
  readonly runs: readonly ReadingRun[];
  /** Its first line is not set in: nothing has to part it from a paragraph before. */
  readonly isFlush: boolean;
}

export interface ReadingRun {
  /** `LINE_BREAK` alone breaks the line. */
  readonly text: string;
  readonly bold?: boolean;
  readonly italic?: boolean;
  readonly underline?: boolean;
}

export const LINE_BREAK = "\n";

/** null for a scene without any text. */
export function readingScene({ title, content }: ExportScene): ReadingScene | null {
  const written = content ? nodesIn(printedScene(content, title)).filter(isKept).map(blockFrom) : [];
  const first = written.find(({ type, text }) => type === "sceneBreak" || text.trim() !== "");
  if (!first) return null;
  const opensWithChapter = first.type === "chapterTitle";
  const isFrontMatter = !opensWithChapter && isFrontMatterName(title);
  let isFlush = true;
  const blocks = written.map((block) => {
    const placed = { ...block, isFlush: isFlush || isFrontMatter };
    isFlush = block.type !== "paragraph";
    return placed;
  });
  return {
    title: withoutForbidden(title).trim(),
    opensWithChapter,
    isFrontMatter,
    blocks,
    words: blocks.reduce((words, { text }) => words + countWords(text), 0),
  };
}

type BlockType = "paragraph" | "chapterTitle" | "subtitle" | "epigraph" | "sceneBreak";

const BLOCK_TYPES = ["chapterTitle", "subtitle", "epigraph", "sceneBreak"] as const;

function blockFrom(node: SceneNode): Omit<ReadingBlock, "isFlush"> {
  const type = BLOCK_TYPES.find((known) => known === node.type) ?? "paragraph";
  if (type === "sceneBreak") return { type, text: "", runs: [] };
  const runs = runsIn(node);
  return {
    type,
    text: withoutForbidden(nodeText(node)),
    runs: type === "epigraph" ? runs.map((run) => ({ ...run, italic: true })) : runs,
  };
}

function runsIn(parent: SceneNode): readonly ReadingRun[] {
  return nodesIn(parent).flatMap((node): ReadingRun | readonly ReadingRun[] => {
    if (node.type === "hardBreak") return { text: LINE_BREAK };
    if (node.type !== "text") return runsIn(node);
    const marks = new Set(listOf(node.marks).map((mark) => fieldsOf(mark).type));
    return {
      text: withoutForbidden(nodeText(node)),
      bold: marks.has("bold"),
      italic: marks.has("italic"),
      underline: marks.has("underline"),
    };
  });
}

/** An empty paragraph is only room while writing, unless it was made to be seen. */
function isKept(node: SceneNode): boolean {
  if (node.type === "sceneBreak" || (node.type === "paragraph" && node.attrs?.keepBlank === true)) return true;
  return nodeText(node).trim() !== "" || nodesIn(node).some(({ type }) => type === "hardBreak");
}
