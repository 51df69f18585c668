/*
 * Builds the starting styles of a book from the body type of its preset. Each of the other styles
 * is based on the body style and states only what differs, so the rest is looked up there when a
 * style is resolved. The semantic map then ties kinds of text to these styles by id; header and
 * page number are not in it.
 */
import type { LayoutStyles } from "@marlevo/core";
import { STYLE_IDS } from "../styles/styleIds";
import type { PagePreset } from "./pagePresets";

/** What every book begins with. */
export function factoryStyles({ body }: PagePreset): LayoutStyles {
  const { fontSize, lineHeight } = body;
  const basedOn = STYLE_IDS.body;
  // With a body of 10.5 on 12.7, a footnote gets 8.5 on 10.7 and a header 9 on 10.7, while the
  // page number gets 9.5 and keeps the body's 12.7. The lower limits act only on smaller type: a
  // body of 8 would give footnotes of 7, not 6. Titles, subtitles and epigraphs have fixed sizes
  // whatever the preset.
  return {
    paragraphStyles: [
      {
        id: STYLE_IDS.body,
        name: "Cuerpo",
        fontFamily: body.fontFamily,
        fontSize,
        lineHeight,
        align: "justify",
        firstLineIndent: body.indent,
        hyphenate: true,
        noIndentAfterBreak: true,
        orphans: 2,
        widows: 2,
      },
      { id: STYLE_IDS.dialogue, name: "Diálogo", basedOn },
      {
        id: STYLE_IDS.chapterTitle,
        name: "Título de capítulo",
        basedOn,
        fontSize: 24,
        lineHeight: 28,
        ...CENTERED,
        spaceBefore: 30,
        spaceAfter: 14,
        pageBreakBefore: true,
        keepWithNext: true,
      },
      {
        id: STYLE_IDS.subtitle,
        name: "Subtítulo",
        basedOn,
        fontSize: 13,
        lineHeight: 16,
        ...CENTERED,
        italic: true,
        spaceAfter: 8,
        keepWithNext: true,
      },
      {
        id: STYLE_IDS.epigraph,
        name: "Epígrafe",
        basedOn,
        fontSize: 11,
        lineHeight: 13.5,
        align: "right",
        italic: true,
        firstLineIndent: 0,
        indentLeft: 22,
        hyphenate: false,
        spaceAfter: 10,
      },
      {
        id: STYLE_IDS.sceneBreak,
        name: "Separador de escena",
        basedOn,
        ...CENTERED,
        spaceBefore: lineHeight,
        spaceAfter: lineHeight,
      },
      {
        id: STYLE_IDS.footnote,
        name: "Nota al pie",
        basedOn,
        fontSize: Math.max(7, fontSize - 2),
        lineHeight: Math.max(9, lineHeight - 2),
        firstLineIndent: 0,
      },
      {
        id: STYLE_IDS.header,
        name: "Encabezado",
        basedOn,
        fontSize: Math.max(7, fontSize - 1.5),
        lineHeight: Math.max(9, lineHeight - 2),
        italic: true,
        ...CENTERED,
      },
      {
        id: STYLE_IDS.pageNumber,
        name: "Número de página",
        basedOn,
        fontSize: Math.max(8, fontSize - 1),
        ...CENTERED,
      },
    ],
    characterStyles: [],
    semanticMap: {
      paragraph: STYLE_IDS.body,
      dialogue: STYLE_IDS.dialogue,
      chapterTitle: STYLE_IDS.chapterTitle,
      subtitle: STYLE_IDS.subtitle,
      epigraph: STYLE_IDS.epigraph,
      sceneBreak: STYLE_IDS.sceneBreak,
      footnote: STYLE_IDS.footnote,
    },
    separatesFrontMatter: true,
  };
}

/**
 * The body style indents and hyphenates, so centred styles must switch both off, or the indent
 * would push their first line off centre. It can stand below the function, which reads it only
 * when called.
 */
const CENTERED = { align: "center", firstLineIndent: 0, hyphenate: false } as const;
