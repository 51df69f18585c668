/*
 * Builds a Word document from the scenes of a book and returns its bytes with the counts. Each
 * scene goes through readingScene, which yields typed blocks of text runs or null, and the rest is
 * turned into paragraphs after a title page. paragraphFrom handles the blocks, while paragraph
 * serves texts that are a single run. The looks sit in two tables at the end, which are read only
 * once a build is running.
 */
import {
  AlignmentType,
  Document,
  HeadingLevel,
  type IParagraphOptions,
  type IRunOptions,
  LineRuleType,
  Packer,
  Paragraph,
  TextRun,
} from "docx";
import { READING_COPY } from "./readingCopy";
import { type ExportScene, LINE_BREAK, type ReadingBlock, type ReadingRun, readingScene } from "./readingScene";
import { withoutForbidden } from "./xmlText";

export interface DocxExportOptions {
  readonly title: string;
  readonly author?: string | undefined;
  readonly font?: string;
  /** A scene that opens without a chapter title gets its own title as one. */
  readonly sceneTitleAsChapter?: boolean;
}

export interface BuiltBook {
  readonly bytes: Uint8Array;
  /**
   * Scenes that made it into the document; those for which readingScene gave null are not counted.
   */
  readonly scenes: number;
  /**
   * Adds up what readingScene counted; the title page is not part of it.
   */
  readonly words: number;
}

/** A copy to read, review or send: title page, chapters and text, and nothing of the author's working material. */
export async function buildDocx(exported: readonly ExportScene[], options: DocxExportOptions): Promise<BuiltBook> {
  const { title, author, font = "Garamond", sceneTitleAsChapter = true } = options;
  const scenes = exported.map(readingScene).filter((scene) => scene !== null);
  // A scene title becomes a chapter heading only if the option is on, the title is not empty, the
  // scene does not open with a chapter title already, and it is not front matter. Front matter
  // gets no heading, so its first block is given a page break instead, to keep it off the page
  // before.
  const document = new Document({
    title: withoutForbidden(title),
    ...signedBy(author),
    description: READING_COPY,
    compatibility: { version: 15, doNotExpandShiftReturn: true }, // or Word would stretch every line of a poem to the margin
    styles: {
      default: {
        // Without its rule, some programs take the height for an exact one, and print long titles over themselves.
        document: { run: { font, size: 24 }, paragraph: { spacing: { line: 360, lineRule: LineRuleType.AUTO } } },
        heading1: { run: { font, size: 36, bold: true } },
        heading2: { run: { font, size: 28, bold: true } },
      },
    },
    sections: [
      {
        properties: { page: { margin: { top: 1440, right: 1440, bottom: 1440, left: 1440 } } },
        children: [
          ...titlePage(title, author),
          ...scenes.flatMap(({ title: sceneTitle, opensWithChapter, isFrontMatter, blocks }) => [
            ...(sceneTitleAsChapter && sceneTitle !== "" && !opensWithChapter && !isFrontMatter
              ? [paragraph(CHAPTER, { text: sceneTitle, bold: true })]
              : []),
            ...blocks.map((block, index) => paragraphFrom(block, isFrontMatter && index === 0)),
          ]),
        ],
      },
    ],
  });
  return {
    bytes: await Packer.pack(document, "uint8array"),
    scenes: scenes.length,
    words: scenes.reduce((sum, { words }) => sum + words, 0),
  };
}

/** Left out, they would name somebody called "Un-named". */
export function signedBy(author = "") {
  const name = withoutForbidden(author);
  return { creator: name, lastModifiedBy: name };
}

function titlePage(title: string, author: string | undefined): readonly Paragraph[] {
  // Spacing is in twentieths of a point and size in half points: 4000 moves the title 200 points
  // down the page, and 56 prints it at 28.
  const name = paragraph(
    { heading: HeadingLevel.TITLE, alignment: AlignmentType.CENTER, spacing: { before: 4000, after: 400 } },
    { text: title, bold: true, size: 56 },
  );
  // An empty author counts as none, so no blank line is left under the title.
  return author ? [name, paragraph({ alignment: AlignmentType.CENTER }, { text: author, size: 32 })] : [name];
}

function paragraphFrom({ type, runs, isFlush }: ReadingBlock, pageBreakBefore: boolean): Paragraph {
  // Whatever runs the block carries are replaced by the three asterisks.
  if (type === "sceneBreak") return paragraph(LOOKS.sceneBreak, { text: "* * *" });
  // Only body text is indented, and not where the block is marked as flush. 567 twentieths of a
  // point are about one centimetre.
  const isIndented = type === "paragraph" && !isFlush;
  // The look comes first, so the keys after it win. Spreading false adds nothing, which leaves
  // unset options out altogether.
  return new Paragraph({
    ...LOOKS[type],
    ...(pageBreakBefore && { pageBreakBefore }),
    ...(isIndented && { indent: { firstLine: 567 } }),
    children: runs.map(wordRun),
  });
}

function wordRun({ text, bold, italic, underline }: ReadingRun): TextRun {
  // The comparison is with the whole text of the run: a line break has to arrive as a run of its
  // own.
  if (text === LINE_BREAK) return new TextRun({ break: 1 });
  return new TextRun({
    text,
    ...(bold && { bold }),
    ...(italic && { italics: true }),
    ...(underline && { underline: {} }),
  });
}

function paragraph(look: IParagraphOptions, run: IRunOptions & { readonly text: string }): Paragraph {
  // Titles and the author's name come straight from the caller, so they pass through
  // withoutForbidden here.
  return new Paragraph({ ...look, children: [new TextRun({ ...run, text: withoutForbidden(run.text) })] });
}

/**
 * Used both for chapter titles in the text and for scene titles put in their place, so the two
 * look alike and each starts a new page.
 */
const CHAPTER: IParagraphOptions = {
  heading: HeadingLevel.HEADING_1,
  alignment: AlignmentType.CENTER,
  spacing: { after: 480 },
  pageBreakBefore: true,
};

const LOOKS: Readonly<Record<ReadingBlock["type"], IParagraphOptions>> = {
  chapterTitle: CHAPTER,
  subtitle: {
    heading: HeadingLevel.HEADING_2,
    alignment: AlignmentType.CENTER,
    spacing: { before: 240, after: 240 },
  },
  epigraph: { alignment: AlignmentType.RIGHT, spacing: { after: 240 }, indent: { left: 3000 } },
  sceneBreak: { alignment: AlignmentType.CENTER, spacing: { before: 240, after: 240 } },
  paragraph: { alignment: AlignmentType.JUSTIFIED },
};
