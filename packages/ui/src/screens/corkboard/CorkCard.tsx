/*
 * Draws one card of the board, for a scene or for a folder, wholly from its props. Synopsis,
 * status and, on a folder, the color are changed on the card itself, and color goes to the project
 * through the controller by the node's id. Opening is left to the parent, which gets the whole
 * node back. Since memo compares the props one by one by identity, a parent that passes a new
 * statuses list or a new onOpen each time has the card drawn again each time.
 */
import { type BinderNode, BOOK_COLORS, type BookColor, statusTone } from "@marlevo/core";
import { Button, Card, Select, Tag, Tags } from "@marlevo/kit";
import { memo } from "react";
import { wordsLabel } from "../../i18n/countTexts";
import { t } from "../../i18n/t";
import { useController } from "../../state/useProject";
import { CardSynopsis } from "./CardSynopsis";
import { StatusSelect } from "./StatusSelect";

export interface CorkCardProps {
  readonly node: BinderNode;
  /** Its place in the folder, whatever the filters hide. */
  readonly number: number;
  readonly book: BookColor | null;
  /**
   * Counted by the parent, because a node alone does not tell what lies below a folder.
   */
  readonly words: number;
  readonly statuses: readonly string[];
  readonly isSelected: boolean;
  readonly isDragged: boolean;
  readonly drop: "before" | "after" | undefined;
  readonly onOpen: (node: BinderNode) => void;
}

/** One of hundreds, so it is drawn again only when something of its own changes. */
export const CorkCard = memo(function CorkCard(props: CorkCardProps) {
  const { node, number, book, words, statuses, isSelected, isDragged, drop, onOpen } = props;
  // Without tags the list is empty here, and the length check below leaves out the whole group
  // rather than a labelled group with nothing in it.
  const { id, kind, title, status, tags = [] } = node;
  // Decides the tone, the color choice, the line above the title and the text of the button. A
  // folder may have a status and shows it in its foot, but gets no tone from it.
  const isFolder = kind === "folder";
  return (
    <li className="mlv-cork__place">
      <Card
        className="mlv-cork__article"
        data-node-id={id}
        tabIndex={0}
        aria-label={title}
        draggable
        tone={(!isFolder && statusTone(status)) || undefined}
        book={book ?? undefined}
        selected={isSelected}
        dragged={isDragged}
        drop={drop}
        foot={
          <>
            {isFolder && <ColorSelect node={node} />}
            <StatusSelect node={node} statuses={statuses} />
            <span className="mlv-cork__end">
              <span className="mlv-small">{wordsLabel(words)}</span>
              <Button kind="link" onClick={() => onOpen(node)}>
                {t(isFolder ? "cork.enter" : "cork.openScene")}
              </Button>
            </span>
          </>
        }
      >
        <p className="mlv-small">{isFolder ? t("cork.folderKind") : t("cork.sceneKind", { n: number })}</p>
        <h3 className="mlv-name">{title}</h3>
        <CardSynopsis node={node} />
        {tags.length > 0 && (
          <Tags aria-label={t("info.tags")} role="group">
            {tags.map((tag) => (
              <Tag key={tag}>{tag}</Tag>
            ))}
          </Tags>
        )}
      </Card>
    </li>
  );
});

/**
 * The empty value stands for no color in both directions: a node without one selects the first
 * option, and choosing that option hands an empty color to setNodeInfo.
 */
function ColorSelect({ node: { id, title, color } }: { readonly node: BinderNode }) {
  const { setNodeInfo } = useController();
  return (
    <Select
      quiet
      label={t("cork.colorOf", { title })}
      value={color ?? ""}
      options={[
        { value: "", text: t("cork.noColor") },
        ...BOOK_COLORS.map((value) => ({ value, text: t(`cork.colors.${value}`) })),
      ]}
      onChange={(value) => setNodeInfo(id, { color: value })}
    />
  );
}
