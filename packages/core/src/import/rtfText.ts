import { classifyParagraph } from "./classifyParagraph";
import type { ImportBlock, ImportInline } from "./importBlock";
import { isWritten, mergeInlines, partsAtPageEnds } from "./importInlines";
import type { ImportOptions } from "./importReport";
import type { Warnings } from "./importWarnings";

/** Gathers the paragraphs of an RTF file while it is read. */
export class RtfText {
  private place: Place = { depth: 0, runs: [], blocks: [], boxed: [] };
  /** Around the box in which the text stands. */
  private readonly outside: Place[] = [];
  private hasHiddenText = false;
  /** A line was drawn since the last paragraph. */
  private isBelowLine = false;

  constructor(
    private readonly options: ImportOptions,
    private readonly warnings: Warnings,
  ) {}

  /** In the paragraph that is not ended yet. */
  hasText(): boolean {
    return isWritten(this.place.runs);
  }

  write(run: ImportInline): void {
    this.place.runs.push(run);
  }

  hide(text: string): void {
    this.hasHiddenText ||= text.trim() !== "";
  }

  endParagraph(hasLineBelow = false): void {
    const { runs, blocks, boxed } = this.place;
    const paragraphs = partsAtPageEnds(mergeInlines(runs)).flatMap((part) => this.classify(part));
    const isEmpty = paragraphs.length === 0;
    // Whoever types three asterisks and Enter gets such a line. Paragraphs that were parted later share it.
    const isScene = !isEmpty && this.isBelowLine && !hasLineBelow;
    if (isScene) blocks.push(...this.classify([{ text: "***" }]));
    if (isEmpty && !this.hasHiddenText) blocks.push({ type: "blankLine" });
    if (this.hasHiddenText) this.warnings.add("hiddenText");
    blocks.push(...paragraphs, ...boxed);
    this.isBelowLine = hasLineBelow || (this.isBelowLine && isEmpty);
    this.hasHiddenText = false;
    this.place = { ...this.place, runs: [], boxed: [] };
  }

  /** Until so many groups stand around the text again. */
  openBox(depth: number): void {
    this.outside.push(this.place);
    this.place = { depth, runs: [], blocks: [], boxed: [] };
  }

  closeBox(depth: number): void {
    const outside = this.place.depth === depth ? this.outside.pop() : undefined;
    if (!outside) return;
    if (this.hasText() || this.place.boxed.length > 0) this.endParagraph();
    outside.boxed.push(...this.place.blocks);
    this.place = outside;
  }

  end(): readonly ImportBlock[] {
    while (this.outside.length > 0) this.closeBox(this.place.depth); // the file was cut off
    this.endParagraph();
    return this.place.blocks;
  }

  private classify(runs: readonly ImportInline[]): readonly ImportBlock[] {
    return [classifyParagraph(runs, this.options, this.warnings) ?? []].flat();
  }
}

/** The text of the file, or that of a box. */
interface Place {
  readonly depth: number;
  /** Of the paragraph that is not ended yet. */
  readonly runs: ImportInline[];
  readonly blocks: ImportBlock[];
  /** What stands in the boxes that hang on that paragraph, and follows it. */
  readonly boxed: ImportBlock[];
}
