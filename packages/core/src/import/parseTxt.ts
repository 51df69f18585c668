import { classifyParagraph } from "./classifyParagraph";
import { decodeText } from "./decodeText";
import type { ParsedManuscript } from "./importBlock";
import type { ImportOptions } from "./importReport";
import { Warnings } from "./importWarnings";
import { lineBlocks, looksHardWrapped } from "./lineBlocks";
import { manuscriptFrom } from "./manuscriptFrom";

export function parseTxt(bytes: Uint8Array, options: ImportOptions = {}): ParsedManuscript {
  const warnings = new Warnings();
  const { text, usedFallback } = decodeText(bytes);
  if (usedFallback) warnings.add("encodingFallback");
  const blocks = splitTextParagraphs(text).flatMap(
    (paragraph) => classifyParagraph([{ text: paragraph.replaceAll("\t", " ") }], options, warnings) ?? [],
  );
  return manuscriptFrom("txt", blocks, options, warnings);
}

export function splitTextParagraphs(text: string): readonly string[] {
  const blocks = lineBlocks(text.replaceAll("\u00a0", " "));
  return looksHardWrapped(blocks) ? blocks.map((lines) => lines.join(" ")) : blocks.flat();
}
