import {
  beginsBlock,
  blockCss,
  type CssProperties,
  endsBlock,
  type FlowSlice,
  type FlowSlot,
  type Inline,
  sliceContent,
} from "@marlevo/layout-engine";
import { memo } from "react";

/** The book's text in one frame. It is drawn again only when the frame holds other text than before. */
export const SliceList = memo(function SliceList({ slices }: { readonly slices: FlowSlot }) {
  return slices.map((slice, index) => (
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

function cssOf(slice: FlowSlice, atTop: boolean): CssProperties {
  const { style, indentFirst } = slice.block;
  const last = endsBlock(slice);
  const css = blockCss(style, { indentFirst, first: beginsBlock(slice), last, atTop });
  // The paragraph goes on: its last line here is one like all others.
  return last || style.align !== "justify" ? css : { ...css, textAlignLast: "justify" };
}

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
