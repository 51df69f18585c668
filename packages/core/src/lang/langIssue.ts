import type { LangIssueKind } from "./langSettings";

/**
 * One issue in one paragraph. Offsets count UTF-16 units of the paragraph's text, in which every break
 * or marker stands as one U+FFFC: added to where the paragraph starts, they are places in the editor.
 */
export interface LangIssue {
  readonly kind: LangIssueKind;
  readonly from: number;
  readonly to: number;
  /** What the issue's line in the menu names: the word, the phrase or a count. */
  readonly detail?: string;
}

/** What the author can do about an issue, with offsets into the same text. */
export type LangFix =
  | { readonly action: "replace"; readonly from: number; readonly to: number; readonly text: string }
  | { readonly action: "remove"; readonly from: number; readonly to: number; readonly word: string }
  | { readonly action: "hint"; readonly key: LangHint };

export type LangHint = "repeatedNone" | "adverb" | "gerund" | "longSentence" | "queChain" | "custom";

/** A word that looks like a misspelt name of the glossary. */
export interface NameIssue {
  readonly from: number;
  readonly to: number;
  readonly found: string;
  readonly expected: string;
}
