import {
  AlignmentType,
  BorderStyle,
  Document,
  HeadingLevel,
  Packer,
  Paragraph,
  ShadingType,
  Table,
  TableCell,
  TableRow,
  TextRun,
  WidthType,
} from "docx";
import { definitionText, isDefined } from "../glossary/definition";
import { sortEntries } from "../glossary/filterEntries";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import { liveEntries } from "../glossary/liveEntries";
import { countWords } from "../text/countWords";
import { signedBy } from "./buildDocx";
import { withoutForbidden } from "./xmlText";

export interface GlossaryDocxOptions {
  readonly title: string;
  readonly font?: string;
  readonly onlyDefined?: boolean;
}

export interface BuiltGlossary {
  readonly bytes: Uint8Array;
  readonly entries: number;
  /** Of the definitions. */
  readonly words: number;
}

/** The author's own dictionary as a table, in alphabetical order. */
export async function buildGlossaryDocx(
  glossary: readonly GlossaryEntry[],
  { title: givenTitle, font = "Garamond", onlyDefined = false }: GlossaryDocxOptions,
): Promise<BuiltGlossary> {
  const title = withoutForbidden(givenTitle);
  const entries = sortEntries(liveEntries(glossary)).filter((entry) => !onlyDefined || isDefined(entry.definition));
  const document = new Document({
    title,
    ...signedBy(),
    styles: { default: { document: { run: { font, size: 22 } } } },
    sections: [
      {
        children: [
          new Paragraph({
            heading: HeadingLevel.TITLE,
            alignment: AlignmentType.CENTER,
            spacing: { after: 300 },
            children: [new TextRun({ text: title, bold: true })],
          }),
          new Table({
            width: { size: 100, type: WidthType.PERCENTAGE },
            rows: [headings(), ...entries.map(rowOf)],
          }),
        ],
      },
    ],
  });
  return {
    bytes: await Packer.pack(document, "uint8array"),
    entries: entries.length,
    words: entries.reduce((sum, { definition }) => sum + countWords(definitionText(definition)), 0),
  };
}

/** Repeated at the top of every page. */
function headings(): TableRow {
  const cells = ["Palabra", "Categoría", "Definición"].map((text, column) =>
    cell(text, column, { bold: true, shaded: true }),
  );
  return new TableRow({ tableHeader: true, children: cells });
}

function rowOf({ term, aliases, category = "", definition }: GlossaryEntry): TableRow {
  const forms = aliases.length > 0 ? `\n(${aliases.join(", ")})` : "";
  return new TableRow({
    cantSplit: true,
    children: [
      cell(term + forms, 0, { bold: true }),
      cell(category, 1),
      cell(definitionText(definition) || "(sin definir)", 2),
    ],
  });
}

/** A paragraph for each line of the text. */
function cell(text: string, column: number, { bold = false, shaded = false } = {}): TableCell {
  const lines = withoutForbidden(text).split("\n");
  return new TableCell({
    width: { size: COLUMN_PERCENTS[column] ?? 0, type: WidthType.PERCENTAGE },
    borders: { top: EDGE, bottom: EDGE, left: EDGE, right: EDGE },
    margins: { top: 60, bottom: 60, left: 100, right: 100 },
    ...(shaded && { shading: { type: ShadingType.CLEAR, fill: "EFEDE6" } }),
    children: lines.map((line) => new Paragraph({ children: [new TextRun({ text: line, bold })] })),
  });
}

const COLUMN_PERCENTS = [22, 16, 62];
const EDGE = { style: BorderStyle.SINGLE, size: 4, color: "BBBBBB" };
