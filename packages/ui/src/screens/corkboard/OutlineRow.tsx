/*
 * Draws one line of the outline as a table row placed at the given top, with depth and colors
 * handed to the style sheet as custom properties. A scene can be opened and has its synopsis and
 * status written in the row; a folder shows its title as plain text and leaves those two cells
 * empty. The cells follow the order of the table's head.
 */
import { type BinderNode, type BookColor, formatCount, statusTone } from "@marlevo/core";
import { Button, spineInk, toneGround } from "@marlevo/kit";
import { memo, type Ref } from "react";
import { CardSynopsis } from "./CardSynopsis";
import { StatusSelect } from "./StatusSelect";

export interface OutlineRowProps {
  readonly ref: Ref<HTMLTableRowElement>;
  /** Among all rows, of which only those near the view are drawn. */
  readonly place: number;
  readonly top: number;
  readonly node: BinderNode;
  /**
   * Zero for all rows once the outline is a plain list.
   */
  readonly depth: number;
  readonly book: BookColor | null;
  readonly words: number;
  readonly statuses: readonly string[];
  readonly isSelected: boolean;
  readonly onOpen: (node: BinderNode) => void;
}

/** One of hundreds, so it is drawn again only when something of its own changes. */
export const OutlineRow = memo(function OutlineRow(props: OutlineRowProps) {
  const { ref, place, top, node, depth, book, words, statuses, isSelected, onOpen } = props;
  const isScene = node.kind === "text";
  const tone = isScene ? statusTone(node.status) : null;
  // The first row has place 0 and so row index 2, which fits the table's row count of one more
  // than there are lines. Both count the rows that are not drawn too.
  return (
    <tr
      ref={ref}
      data-index={place}
      aria-rowindex={place + 2} // the head is the first
      aria-current={isSelected}
      style={{
        top,
        "--depth": depth,
        "--book": book ? spineInk(book) : undefined,
        "--tone": tone ? toneGround(tone) : undefined,
      }}
    >
      <td>
        {isScene ? (
          <Button kind="link" className="mlv-own" onClick={() => onOpen(node)}>
            {node.title}
          </Button>
        ) : (
          <b className="mlv-own">{node.title}</b>
        )}
      </td>
      <td>{isScene && <CardSynopsis node={node} />}</td>
      <td>{isScene && <StatusSelect node={node} statuses={statuses} />}</td>
      <td>{node.tags?.join(", ")}</td>
      <td>{formatCount(words)}</td>
    </tr>
  );
});
