import { classifyParagraph } from "./classifyParagraph";
import { decodeText } from "./decodeText";
import type { ImportBlock, ParsedManuscript } from "./importBlock";
import type { ImportOptions } from "./importReport";
import { Warnings } from "./importWarnings";
import { joinLines, lineBlocks, looksHardWrapped } from "./lineBlocks";
import { manuscriptFrom } from "./manuscriptFrom";

export function parseTxt(bytes: Uint8Array, options: ImportOptions = {}): ParsedManuscript {
  const warnings = new Warnings();
  const { text, usedFallback } = decodeText(bytes);
  if (usedFallback) warnings.add("encodingFallback");
  const blocks = splitTextParagraphs(text).map(
    (paragraph): ImportBlock =>
      classifyParagraph([{ text: paragraph.replaceAll("\t", " ") }], options, warnings) ?? { type: "blankLine" },
  );
  return manuscriptFrom("txt", blocks, options, warnings);
}

/** With the blank lines between them. */
function splitTextParagraphs(text: string): readonly string[] {
  const blocks = lineBlocks(text.replaceAll("\u00a0", " "));
  if (looksHardWrapped(blocks)) return blocks.flatMap(joinLines);
  return blocks.flatMap((lines, i) => (i === 0 ? lines : ["", ...lines]));
}
