import {
  beginsBlock,
  blockCss,
  type CssProperties,
  endsBlock,
  type FlowOffset,
  type FlowSlice,
  type FlowSlot,
  type Inline,
  sliceContent,
} from "@marlevo/layout-engine";
import { memo } from "react";

/** The book's text in one frame. It is drawn again only when the frame holds other text than before. */
export const SliceList = memo(function SliceList({ slices }: { readonly slices: FlowSlot }) {
  return slices.flatMap(apartFromLineBreak).map((slice, index) => (
    <div
      key={`${slice.block.id} ${slice.start}`}
      style={cssOf(slice, index === 0)}
      data-block={slice.block.id}
      data-start={slice.start}
    >
      <Inlines inlines={sliceContent(slice)} />
    </div>
  ));
});

/**
 * The last line of a cut paragraph is spread out to the edge. The engine would do the same to every line before a line
 * break, and so to verses; the text after the last one therefore stands on its own.
 */
function apartFromLineBreak(slice: FlowSlice): readonly FlowSlice[] {
  const { block, start, end } = slice;
  const afterBreak = (block.text.lastIndexOf("\n", end - 1) + 1) as FlowOffset;
  if (!isSpreadOut(slice) || afterBreak <= start || afterBreak === end) return [slice];
  return [
    { block, start, end: afterBreak },
    { block, start: afterBreak, end },
  ];
}

/** Whether the paragraph goes on behind this part, so that its last line here is one like all others. */
function isSpreadOut(slice: FlowSlice): boolean {
  const { block, end } = slice;
  return block.style.align === "justify" && !endsBlock(slice) && block.text[end - 1] !== "\n";
}

function cssOf(slice: FlowSlice, atTop: boolean): CssProperties {
  const { style, indentFirst } = slice.block;
  const css = blockCss(style, { indentFirst, first: beginsBlock(slice), last: endsBlock(slice), atTop });
  return {
    ...css,
    ...(isSpreadOut(slice) && { textAlignLast: "justify" }),
    // A space typed at the end of a paragraph moves the caret.
    ...(ENDS_IN_SPACE.test(slice.block.text) && endsBlock(slice) && { whiteSpace: "pre-wrap" }),
  };
}

/** Other blanks would no longer be drawn as one. */
const ENDS_IN_SPACE = /^(?!.* {2}).*\S $/s;

function Inlines({ inlines }: { readonly inlines: readonly Inline[] }) {
  return inlines.map((inline, index) =>
    typeof inline === "string" ? (
      inline
    ) : (
      // biome-ignore lint/suspicious/noArrayIndexKey: pieces of a text have no other name than their place
      <span key={index} className={inline.className} style={inline.css}>
        <Inlines inlines={inline.children} />
      </span>
    ),
  );
}
