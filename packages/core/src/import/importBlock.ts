import type { SceneContent } from "../scene/sceneContent";
import type { ImportWarning } from "./importReport";
import type { ImportFormat } from "./importScan";

/** A stretch of imported text with one formatting. A newline in it is a line break within the paragraph. */
export interface ImportInline {
  readonly text: string;
  readonly bold?: true;
  readonly italic?: true;
  readonly underline?: true;
}

/** What every reader turns its file into, in reading order. */
export type ImportBlock =
  | { readonly type: "paragraph" | "subtitle" | "epigraph"; readonly text: readonly ImportInline[] }
  | { readonly type: "chapterTitle"; readonly text: readonly ImportInline[]; readonly level: number }
  | { readonly type: "sceneBreak" }
  | { readonly type: "blankLine" };

/** One scene to be made from a file. */
export interface ImportSection {
  /** null for a whole file, and for what stands before the first chapter. */
  readonly title: string | null;
  readonly content: SceneContent;
  readonly words: number;
}

export interface ParsedManuscript {
  readonly format: ImportFormat;
  /** Never empty. */
  readonly sections: readonly ImportSection[];
  readonly words: number;
  readonly warnings: readonly ImportWarning[];
}

export interface ManuscriptFile {
  /** With its extension. */
  readonly name: string;
  readonly bytes: Uint8Array;
}
