import { classifyParagraph } from "./classifyParagraph";
import { decodeText } from "./decodeText";
import type { ImportBlock, ParsedManuscript } from "./importBlock";
import type { ImportOptions } from "./importReport";
import { Warnings } from "./importWarnings";
import { linesOfText } from "./lineBlocks";
import { manuscriptFrom } from "./manuscriptFrom";

export function parseTxt(bytes: Uint8Array, options: ImportOptions = {}): ParsedManuscript {
  const warnings = new Warnings();
  const blocks = linesOfText(decodeText(bytes, warnings)).map(
    (line): ImportBlock =>
      classifyParagraph([{ text: line.replace(/[\t\u00a0]/g, " ") }], options, warnings) ?? { type: "blankLine" },
  );
  return manuscriptFrom("txt", blocks, options, warnings);
}
