import type { BlockType, ParagraphStyle } from "@marlevo/core";
import type { InlineRun } from "../source/manuscriptSource";
import type { CssProperties } from "../styles/characterStyleCss";

/** A block of the book, ready to flow through the pages. As long as nothing about it changes, it is the same object. */
export interface PreparedBlock {
  readonly id: string;
  readonly type: BlockType;
  /** With soft hyphens where words may part. */
  readonly runs: readonly InlineRun[];
  /** Of all runs. It always holds something, so that every block has a line. */
  readonly text: string;
  /** With everything it inherits. */
  readonly style: ParagraphStyle;
  /** Whether the first line keeps the indent of the style. */
  readonly indentFirst: boolean;
  /** The looks of the character styles that its runs name. */
  readonly charCss?: Readonly<Record<string, CssProperties>>;
}
