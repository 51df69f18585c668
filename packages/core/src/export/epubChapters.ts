import { withLineIndents } from "../text/lineIndents";
import { type ExportScene, LINE_BREAK, type ReadingBlock, type ReadingRun, readingScene } from "./readingScene";
import { escapeXml } from "./xmlText";

/** A page of the e-book. */
export interface EpubChapter {
  /** As the table of contents lists it; never empty. */
  readonly title: string;
  /** Its body, one element a line. */
  readonly html: string;
}

/** Every scene begins a chapter, and so does every chapter title inside it. */
export function chaptersOf(
  scenes: readonly ExportScene[],
  sceneTitleAsChapter = true,
): { readonly chapters: readonly EpubChapter[]; readonly words: number } {
  const written = scenes.map(readingScene).filter((scene) => scene !== null);
  const chapters = written.flatMap(({ title, opensWithChapter, isFrontMatter, blocks }) => {
    const opened: { title: string; lines: string[] }[] = [];
    if (!opensWithChapter) {
      const hasHeading = sceneTitleAsChapter && title !== "" && !isFrontMatter;
      opened.push({ title, lines: hasHeading ? [`<h1>${escapeXml(title)}</h1>`] : [] });
    }
    for (const block of blocks) {
      if (block.type === "chapterTitle") opened.push({ title: block.text.trim(), lines: [] });
      opened.at(-1)?.lines.push(lineOf(block));
    }
    return opened;
  });
  return {
    chapters: chapters.map(({ title, lines }) => ({ title: title || UNTITLED, html: lines.join("\n") })),
    words: written.reduce((sum, { words }) => sum + words, 0),
  };
}

/** A link without a text is no valid one, and nobody could press it. */
export const UNTITLED = "Sin título";

function lineOf({ type, runs, isFlush }: ReadingBlock): string {
  const text = withLineIndents(runs).map(markup).join("") || markup({ text: LINE_BREAK }); // or a blank line would have no height
  switch (type) {
    case "chapterTitle":
      return `<h1>${text}</h1>`;
    case "subtitle":
      return `<h2>${text}</h2>`;
    case "epigraph":
      return `<p class="epigrafe">${text}</p>`;
    case "sceneBreak":
      return '<p class="escena">* * *</p>';
    case "paragraph":
      return isFlush ? `<p class="sin-sangria">${text}</p>` : `<p>${text}</p>`;
  }
}

function markup({ text, bold, italic, underline }: ReadingRun): string {
  if (text === LINE_BREAK) return "<br/>";
  let html = escapeXml(text);
  if (underline) html = `<u>${html}</u>`;
  if (italic) html = `<em>${html}</em>`;
  return bold ? `<strong>${html}</strong>` : html;
}
