import {
  type BinderNode,
  type BookColor,
  type DropZone,
  isDeleted,
  NEW_FOLDER_TITLE,
  NEW_SCENE_TITLE,
  statusTone,
} from "@marlevo/core";
import { Chevron, Dot, IconButton, ListRow, PencilIcon, RestoreIcon, TrashIcon } from "@marlevo/kit";
import { memo, useRef, useState } from "react";
import { t } from "../../i18n/t";
import { useKeptOpen } from "../../state/useKeptOpen";
import { useController } from "../../state/useProject";
import { currentWriteEditor, focusWriteEditor, requestWriteFocus } from "../../state/writeFocus";
import { RenameInput } from "../RenameInput";

export const ROW_HEIGHT_PX = 40;

export interface TreeRowProps {
  readonly node: BinderNode;
  /** Its place in the whole list, drawn or not. */
  readonly place: number;
  readonly depth: number;
  /** Only some rows are drawn, so a screen reader has to be told how many lie beside it, and which one it is. */
  readonly siblings: number;
  readonly position: number;
  readonly hasChildren: boolean;
  readonly expanded: boolean;
  readonly book: BookColor | null;
  readonly isSelected: boolean;
  readonly isTabStop: boolean;
  readonly isRenaming: boolean;
  readonly isDragged: boolean;
  readonly drop: DropZone | undefined;
}

/** One line of the binder. It is drawn again only when something of its own changes, not whenever the outline does. */
export const TreeRow = memo(function TreeRow(props: TreeRowProps) {
  const {
    node,
    place,
    depth,
    siblings,
    position,
    hasChildren,
    expanded,
    book,
    isSelected,
    isTabStop,
    isRenaming,
    isDragged,
    drop,
  } = props;
  return (
    <ListRow
      role="treeitem"
      aria-label={node.title}
      aria-description={node.status}
      aria-level={depth + 1}
      aria-setsize={siblings}
      aria-posinset={position}
      aria-selected={isSelected}
      aria-expanded={hasChildren ? expanded : undefined}
      tabIndex={isTabStop ? 0 : -1}
      data-place={place}
      data-node-id={node.id}
      draggable={isChangeable(node) && !isRenaming}
      className="mlv-binder__row"
      style={{ top: place * ROW_HEIGHT_PX }}
      kind={isDeleted(node) ? "trashed" : node.role ? "root" : node.kind}
      depth={depth}
      book={book ?? undefined}
      selected={isSelected}
      dragged={isDragged}
      drop={drop}
      lead={hasChildren ? <Chevron open={expanded} /> : <StatusDot node={node} />}
      title={isRenaming ? <NameField node={node} /> : node.title}
      actions={isRenaming || node.role ? undefined : <Actions node={node} />}
    />
  );
});

/** The sections of the book stay as they are, and so does what lies in the trash. */
export function isChangeable(node: BinderNode): boolean {
  return !node.role && !isDeleted(node);
}

function StatusDot({ node: { kind, status } }: { readonly node: BinderNode }) {
  const tone = kind === "text" ? statusTone(status) : null;
  return <Dot tone={tone ?? undefined} hint={status} />;
}

function NameField({ node: { id, title } }: { readonly node: BinderNode }) {
  const { rename, startRename, store } = useController();
  useKeptOpen("outline", id);
  const [before] = useState(title);
  const isSaved = useRef(false);
  const [isFromText] = useState(() => currentWriteEditor()?.view.hasFocus() && title !== NEW_FOLDER_TITLE);

  function save(name: string): void {
    isSaved.current = true;
    rename(id, name);
    startRename(id); // the author is not done yet
  }

  function finish(name: string | null): void {
    if (name !== null) rename(id, name);
    else if (isSaved.current) rename(id, before);
    else startRename(null);
    if (document.activeElement === document.body) return; // leaving the field by hand has given the keyboard away already
    // Once a new scene has its name, the author wants to write it, and whoever came from the text goes on there.
    const { editing, selectedId } = store.getState();
    const isNewText = before === NEW_SCENE_TITLE && selectedId === id;
    if (!isNewText && !isFromText) return;
    const isOpen = !isNewText || editing?.nodeId === id;
    if (!isOpen || !focusWriteEditor()) requestWriteFocus(); // its text is still on the way
  }

  return <RenameInput label={t("binder.renameLabel")} initial={title} onDone={finish} onSave={save} />;
}

function Actions({ node }: { readonly node: BinderNode }) {
  const { restore, startRename, trash } = useController();
  const { id, title } = node;
  const named = (action: string) => ({ label: `${action}: ${title}`, title: action });
  if (isDeleted(node)) {
    return <IconButton {...named(t("binder.restore"))} icon={<RestoreIcon />} onClick={() => restore(id)} />;
  }
  return (
    <>
      <IconButton {...named(t("binder.rename"))} icon={<PencilIcon />} onClick={() => startRename(id)} />
      <IconButton {...named(t("binder.trash"))} icon={<TrashIcon />} onClick={() => trash(id)} />
    </>
  );
}
