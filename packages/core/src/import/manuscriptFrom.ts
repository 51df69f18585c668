import { partingLines } from "../scene/partingLines";
import { EMPTY_DOCUMENT, type SceneContent, type SceneNode } from "../scene/sceneContent";
import { wordsOfContent } from "../scene/wordsOfContent";
import type { ImportBlock, ImportSection, ParsedManuscript } from "./importBlock";
import { textNodes, textOfInlines } from "./importInlines";
import type { ImportOptions } from "./importReport";
import type { ImportFormat } from "./importScan";
import type { Warnings } from "./importWarnings";

/** How every reader ends. */
export function manuscriptFrom(
  format: ImportFormat,
  blocks: readonly ImportBlock[],
  options: ImportOptions,
  warnings: Warnings,
): ParsedManuscript {
  const sections = sectionsFromBlocks(withPartingLines(blocks), options);
  const words = sections.reduce((sum, section) => sum + section.words, 0);
  return { format, sections, words, warnings: warnings.list() };
}

/** One section for the whole file or, when asked, one for each chapter. A single title is that of the file, not a chapter's. */
export function sectionsFromBlocks(
  blocks: readonly ImportBlock[],
  { splitByChapters }: ImportOptions,
): readonly ImportSection[] {
  const starts = splitByChapters ? blocks.flatMap((block, i) => (isChapter(block) ? [i] : [])) : [];
  if (starts.length < 2) return [sectionOf(null, blocks)];
  const chapters = starts.map((start, i) => {
    const title = blocks[start];
    const text = title && "text" in title ? textOfInlines(title.text).trim() : null;
    return sectionOf(text, blocks.slice(start, starts[i + 1]));
  });
  return starts[0] === 0 ? chapters : [sectionOf(null, blocks.slice(0, starts[0])), ...chapters];
}

export function blocksToDoc(blocks: readonly ImportBlock[]): SceneContent {
  if (blocks.length === 0) return EMPTY_DOCUMENT;
  return {
    type: "doc",
    content: blocks.map((block): SceneNode => {
      if (block.type === "sceneBreak") return { type: block.type };
      if (block.type === "blankLine") return { type: "paragraph", attrs: { keepBlank: true } };
      return { type: block.type, content: textNodes(block.text) };
    }),
  };
}

/** Without the blank lines that part nothing. */
function withPartingLines(blocks: readonly ImportBlock[]): readonly ImportBlock[] {
  const parting = partingLines(
    blocks.map((block) => {
      if (block.type === "blankLine") return "";
      return block.type === "paragraph" ? textOfInlines(block.text).trim() : null;
    }),
  );
  return blocks.filter(({ type }, place) => type !== "blankLine" || parting.has(place));
}

function sectionOf(title: string | null, blocks: readonly ImportBlock[]): ImportSection {
  const content = blocksToDoc(blocks);
  return { title, content, words: wordsOfContent(content) };
}

function isChapter(block: ImportBlock): boolean {
  return block.type === "chapterTitle" && block.level === 1;
}
