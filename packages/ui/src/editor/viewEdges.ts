import { type AnyExtension, Extension } from "@tiptap/core";

/** From the edges of the view, in which the line being written does not come to stand. */
const EDGE_PX = 72;

/**
 * Keys bring the caret's line off the edges of the view. A line that is pressed with the mouse stays where it is:
 * it would move away under the second press of a double click.
 */
export function createViewEdges() {
  let isByMouse = false;
  const edge = () => (isByMouse ? 0 : EDGE_PX);
  const extension: AnyExtension = Extension.create({
    name: "viewEdges",
    dispatchTransaction({ transaction, next }) {
      isByMouse = transaction.getMeta("pointer") === true;
      next(transaction);
    },
  });
  const edges = {
    get top() {
      return edge();
    },
    get bottom() {
      return edge();
    },
    left: 0,
    right: 0,
  };
  return { extension, props: { scrollThreshold: edges, scrollMargin: edges } };
}
