import { classifyParagraph } from "./classifyParagraph";
import type { ImportBlock, ImportInline, ParsedManuscript } from "./importBlock";
import { ImportError } from "./importError";
import { isWritten, mergeInlines, partsAtPageEnds } from "./importInlines";
import type { ImportOptions } from "./importReport";
import { Warnings } from "./importWarnings";
import { listMarkers } from "./listMarkers";
import { manuscriptFrom } from "./manuscriptFrom";
import { readWordFile, type WordFile } from "./readWordFile";
import { childOf, settingOf, type XmlElement } from "./readXml";
import { withOwnKind } from "./returnedCopy";
import { nearestShown } from "./shownInWord";
import { type WordRun, wordRuns } from "./wordRuns";
import { kindOfStyle, type WordKind } from "./wordStyles";

/** The author's Word styles decide what each paragraph is. Whatever is not known here is read through for the words in it. */
export function parseDocx(bytes: Uint8Array, options: ImportOptions = {}): ParsedManuscript {
  const warnings = new Warnings();
  const word = openWordFile(bytes);
  const runsOf = wordRuns(word, warnings);
  const markerOf = listMarkers(word);
  const unknownStyles = new Set<string>();
  const paragraph = (runs: readonly ImportInline[]): ImportBlock =>
    classifyParagraph(runs, options, warnings) ?? { type: "blankLine" };

  /** Those of the text, of a cell or of a box. */
  function blocksOf(place: XmlElement): readonly ImportBlock[] {
    let begun: readonly WordRun[] = [];
    return nearestShown(place, ["p", "tbl", "altChunk"]).flatMap((element, i, all): readonly ImportBlock[] => {
      if (element.name === "altChunk") {
        warnings.add("insertedFiles");
        return [];
      }
      if (element.name === "tbl") {
        warnings.add("tables");
        return nearestShown(element, ["tc"]).flatMap(blocksOf);
      }
      const properties = childOf(element, "pPr");
      const next = all[i + 1]?.name === "p" ? all[i + 1] : undefined;
      const runs = [...begun, ...runsOf(element)];
      const boxes = nearestShown(element, ["txbxContent"]).flatMap(blocksOf);
      const isBegun = next !== undefined && goesOn(properties);
      begun = isBegun ? runs : [];
      if (isBegun) return boxes;
      const isTitle = /^(?:Heading|Title|T.?tulo)/.test(settingOf(properties, "pStyle"));
      const isBreak = hasLineBelow(properties) && !isTitle && !hasLineBelow(childOf(next, "pPr"));
      return [...paragraphsOf(runs, properties), ...boxes, ...(isBreak ? [paragraph([{ text: "***" }])] : [])];
    });
  }

  function paragraphsOf(all: readonly WordRun[], properties: XmlElement | undefined): readonly ImportBlock[] {
    const shown = all.filter(({ hidden }) => !hidden);
    if (isWritten(all.filter(({ hidden }) => hidden))) {
      warnings.add("hiddenText");
      if (!isWritten(shown)) return [];
    }
    const marker = markerOf(properties);
    const found = {
      kind: kindOf(settingOf(properties, "pStyle")),
      runs: mergeInlines(marker ? [{ text: `${marker} ` }, ...shown] : shown),
    };
    const isStyled = options.styles !== "none";
    const { kind, runs } = isStyled && word.isReturnedCopy ? withOwnKind(found, properties) : found;
    if (kind.type === "tableOfContents") return [];
    const parts = partsAtPageEnds(runs);
    if (kind.type !== "paragraph" && isStyled) return parts.map((text) => ({ ...kind, text }));
    return parts.length > 0 ? parts.map(paragraph) : [paragraph([])];
  }

  function kindOf(style: string): WordKind {
    const kind = style ? kindOfStyle(style, settingOf(word.styles.get(style), "name")) : ORDINARY;
    if (!kind) unknownStyles.add(style);
    return kind ?? ORDINARY;
  }

  const blocks = blocksOf(word.body);
  warnings.add("unrecognizedStyles", unknownStyles.size);
  return manuscriptFrom("docx", blocks, options, warnings);
}

const ORDINARY: WordKind = { type: "paragraph" };

function openWordFile(bytes: Uint8Array): WordFile {
  try {
    return readWordFile(bytes);
  } catch (error) {
    if (error instanceof ImportError) throw error;
    throw new ImportError("corrupt", "No se pudo leer el .docx (dañado, protegido o no es de Word).");
  }
}

/** Whether the next paragraph is one with this: a large first letter, or one whose end was deleted or moved away. */
function goesOn(properties: XmlElement | undefined): boolean {
  const { dropCap } = childOf(properties, "framePr")?.attributes ?? {};
  const end = childOf(properties, "rPr");
  return /^(?:drop|margin)$/.test(dropCap ?? "") || (childOf(end, "del") ?? childOf(end, "moveFrom")) !== undefined;
}

/**
 * Whoever types three asterisks or hyphens and Enter gets a line below the paragraph before, and the signs are gone. Below a title it
 * is only an ornament. Paragraphs that were parted later share one line, below the last.
 */
function hasLineBelow(properties: XmlElement | undefined): boolean {
  const [border, ...others] = childOf(properties, "pBdr")?.children ?? [];
  const isBelow =
    border?.name === "bottom" && others.length === 0 && !/^(?:nil|none)$/.test(border.attributes.val ?? "");
  return isBelow || settingOf(properties, "pStyle") === "HorizontalLine";
}
