import { isSceneBreakText } from "../scene/printedScene";
import { isChapterLine, isHeadline, isNumberLine } from "../scene/titles";
import type { ImportBlock } from "./importBlock";
import { textOfInlines } from "./importInlines";

/**
 * Keeps the blank lines that part scenes, which would run into each other without them. An author who leaves one below each
 * paragraph parts nothing with it, and around a title it is only room.
 */
export function withPartingLines(blocks: readonly ImportBlock[]): readonly ImportBlock[] {
  const single = blocks.filter((block, i) => !isBlank(block) || !isBlank(blocks[i - 1]));
  const parted = single.filter(
    (block, i) => !isBlank(block) || (endsScene(single[i - 1]) && opensScene(single[i + 1])),
  );
  const written = parted.filter((block) => !isBlank(block));
  return (parted.length - written.length) * MIN_PARAGRAPHS_A_SCENE <= written.length ? parted : written;
}

/** On average. */
const MIN_PARAGRAPHS_A_SCENE = 4;

function isBlank(block: ImportBlock | undefined): boolean {
  return block?.type === "blankLine";
}

function endsScene(block: ImportBlock | undefined): boolean {
  return opensScene(block) && !isHeadline(textOf(block));
}

/** Maybe with its place and year, which look like a title. */
function opensScene(block: ImportBlock | undefined): boolean {
  const text = textOf(block);
  return block?.type === "paragraph" && !isChapterLine(text) && !isNumberLine(text) && !isSceneBreakText(text);
}

function textOf(block: ImportBlock | undefined): string {
  return block && "text" in block ? textOfInlines(block.text).trim() : "";
}
