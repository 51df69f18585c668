import { type BlockType, isSame, type LayoutStyles, remembered } from "@marlevo/core";
import type { InlineRun, ManuscriptBlock, ManuscriptSource } from "../source/manuscriptSource";
import { characterStyleCss } from "../styles/characterStyleCss";
import { resolveStyle } from "../styles/resolveStyle";
import { STYLE_IDS } from "../styles/styleIds";
import type { PreparedBlock } from "./preparedBlock";
import { sameEnds } from "./sameEnds";
import { hyphenOptionsOf, NO_WIDTH, softHyphenate } from "./softHyphenate";

/** The whole book, ready to flow. Only blocks that changed are worked out. Without any style left a block can't be shown. */
export function prepareBlocks(source: ManuscriptSource, styles: LayoutStyles): readonly PreparedBlock[] {
  const steps = prepareInSteps(source, styles);
  for (;;) {
    const { done, value } = steps.next();
    if (done) return value;
  }
}

/** So many are worked out within a frame of the screen. */
const BLOCKS_A_STEP = 50;

/** The same for whoever lets others go ahead meanwhile. A key press changes few blocks, and they take no pause. */
export function* prepareInSteps(
  source: ManuscriptSource,
  styles: LayoutStyles,
): Generator<void, readonly PreparedBlock[]> {
  const preparation = preparations(styles);
  const { afterBreak, afterText, workedOut, last } = preparation;
  const { head, tail } = sameEnds(last.written, source.blocks);
  const kept = Math.max(0, tail - 1); // the first one behind a change may follow another kind of block now
  const changed: PreparedBlock[] = [];
  let pausedAt = workedOut();
  for (const block of source.blocks.slice(head, source.blocks.length - kept)) {
    const previous = changed.at(-1) ?? last.blocks[head - 1];
    const prepare = previous && BREAKERS.has(previous.type) ? afterBreak : afterText;
    const prepared = prepare(block).block;
    if (prepared) changed.push(prepared);
    if (workedOut() - pausedAt < BLOCKS_A_STEP) continue;
    yield;
    pausedAt = workedOut();
  }
  const blocks = last.blocks.slice(0, head).concat(changed, last.blocks.slice(last.blocks.length - kept));
  preparation.last = blocks.length === source.blocks.length ? { written: source.blocks, blocks } : NOTHING;
  return blocks;
}

/** Whether two blocks fill the same lines. Their ids may differ: blocks are counted anew while the author writes. */
export function sameBlock(a: PreparedBlock, b: PreparedBlock): boolean {
  return a === b || (a.text === b.text && isSame({ ...a, id: "" }, { ...b, id: "" }));
}

/** After these a style may do without its indent. */
const BREAKERS: ReadonlySet<BlockType> = new Set(["chapterTitle", "subtitle", "epigraph", "sceneBreak"]);

const SCENE_BREAK: readonly InlineRun[] = [{ text: "* * *" }];

const EMPTY: readonly InlineRun[] = [{ text: NO_WIDTH }];

/** A text and what became of it, block by block. */
interface PreparedText {
  readonly written: readonly ManuscriptBlock[];
  readonly blocks: readonly PreparedBlock[];
}

const NOTHING: PreparedText = { written: [], blocks: [] };

/** The same block looks different behind a title than behind another paragraph. */
const preparations = remembered((styles: LayoutStyles) => {
  const styleOf = styleFinder(styles);
  let count = 0;
  const prepare = (block: ManuscriptBlock, isAfterBreak: boolean): PreparedBlock | null => {
    count++;
    const chosen = styleOf(block);
    if (!chosen) return null;
    const style = block.opensPage && styles.separatesFrontMatter ? { ...chosen, pageBreakBefore: true } : chosen;
    const written = block.type === "sceneBreak" ? SCENE_BREAK : (block.text ?? []);
    const plain = written.some(({ text }) => text !== "") ? written : EMPTY;
    const runs = style.hyphenate ? withText(plain, softHyphenate(textOf(plain), hyphenOptionsOf(style))) : plain;
    const { firstLineIndent = 0, noIndentAfterBreak } = style;
    const charCss = charCssOf(runs, styles);
    return {
      id: block.id,
      type: block.type,
      runs,
      text: textOf(runs),
      style,
      // A hanging line says how the paragraph is built, so it hangs everywhere.
      indentFirst: firstLineIndent < 0 || (firstLineIndent > 0 && !(noIndentAfterBreak && isAfterBreak)),
      ...(charCss && { charCss }),
    };
  };
  return {
    /** A key changes a few blocks of it, and the others needn't be looked at again. */
    last: NOTHING,
    workedOut: () => count,
    afterBreak: remembered((block: ManuscriptBlock) => ({ block: prepare(block, true) })),
    afterText: remembered((block: ManuscriptBlock) => ({ block: prepare(block, false) })),
  };
});

const SET_APART = ["chapterTitle", "subtitle", "epigraph", "sceneBreak", "footnote"] as const;

/** A block takes the style chosen for it, else the one for its kind of text, else that of the body. */
function styleFinder({ paragraphStyles, semanticMap }: LayoutStyles) {
  const apart = new Set(SET_APART.map((type) => semanticMap[type]));
  const resolved = new Map(
    paragraphStyles.map(({ id, dropCapLines }) => {
      const style = resolveStyle(paragraphStyles, id);
      // A large first letter is inherited by running text alone.
      return [id, style && apart.has(id) && !dropCapLines ? { ...style, dropCapLines: 0 } : style];
    }),
  );
  return ({ styleId = "", type }: ManuscriptBlock) =>
    resolved.get(styleId) ?? resolved.get(semanticMap[type] ?? "") ?? resolved.get(STYLE_IDS.body) ?? null;
}

function textOf(runs: readonly InlineRun[]): string {
  return runs.map(({ text }) => text).join("");
}

/** Deals out a text with soft hyphens to the runs it was joined from. Words that change their look inside part rightly so. */
function withText(runs: readonly InlineRun[], hyphenated: string): readonly InlineRun[] {
  let end = 0;
  return runs.map((run) => {
    const start = end;
    for (let index = 0; index < run.text.length; end++) if (hyphenated[end] === run.text[index]) index++;
    return { ...run, text: hyphenated.slice(start, end) };
  });
}

function charCssOf(runs: readonly InlineRun[], { characterStyles }: LayoutStyles): PreparedBlock["charCss"] | null {
  const ids = new Set(runs.flatMap(({ charStyle }) => charStyle ?? []));
  const looks = [...ids].flatMap((id) => {
    const css = characterStyleCss(characterStyles, id);
    return css ? [[id, css] as const] : [];
  });
  return looks.length > 0 ? Object.fromEntries(looks) : null;
}
