import type { Schema } from "@tiptap/pm/model";

/**
 * The toolkit copies each piece that it cuts off a text, so that a few letters never keep a whole book in memory. To draw a
 * paragraph it cuts off the rest at every mark, and in one of a hundred pages these copies take seconds at each key press.
 * A piece this long keeps little in memory besides itself.
 */
const LONG_SLICE = 20_000;

interface TextNode {
  readonly text: string;
  cut(from?: number, to?: number): TextNode;
  withText(text: string): TextNode;
}

const known = new WeakSet<TextNode>();

/** From then on long texts are cut without being copied. */
export function cutLongTextsFast(schema: Schema): void {
  const textNodes: TextNode = Object.getPrototypeOf(schema.text("a"));
  if (known.has(textNodes)) return;
  known.add(textNodes);
  const { cut } = textNodes;
  textNodes.cut = function (this: TextNode, from = 0, to = this.text.length) {
    const isCopied = to - from < LONG_SLICE || to - from === this.text.length;
    return isCopied ? cut.call(this, from, to) : this.withText(this.text.slice(from, to));
  };
}
