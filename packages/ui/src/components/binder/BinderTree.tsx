/*
 * Draws the outline as a virtual list. The binder and the set of open folders are flattened into
 * rows, and the index of a row is its place: it sets the position on the page, goes onto the
 * element as data-place and leads events back to the row. Clicks, keys and drags are caught on the
 * tree element and become calls to the controller, whose changed state returns through useProject
 * and gives new rows. Focus and selection are kept apart, so the arrows can walk the outline
 * without opening a scene.
 */
import {
  type Binder,
  type BinderNode,
  type BinderRow,
  bookColorOf,
  childrenOf,
  type DropZone,
  flattenVisible,
  isDeleted,
  resolveDrop,
  stepNode,
  trashedRoots,
} from "@marlevo/core";
import { Button, EmptyText } from "@marlevo/kit";
import { defaultRangeExtractor, observeElementRect, useVirtualizer } from "@tanstack/react-virtual";
import { type DragEvent, type KeyboardEvent, type MouseEvent, useLayoutEffect, useMemo, useRef } from "react";
import { flushSync } from "react-dom";
import { t } from "../../i18n/t";
import { leaveOutline } from "../../state/leaveOutline";
import { useController, useProject } from "../../state/useProject";
import { focusWriteEditor } from "../../state/writeFocus";
import { stepKey } from "../stepKey";
import { useNodeDrag } from "../useNodeDrag";
import { isControl, isRow, revealRow, rowAround } from "./rowElements";
import { isChangeable, ROW_HEIGHT_PX, TreeRow } from "./TreeRow";
import { useRowFocus } from "./useRowFocus";

/**
 * One shared array, since a fresh one at each draw would make the memos below build the rows
 * again.
 */
const NOTHING: Binder = [];

/** The outline as rows that open, close and move. Only those in sight are drawn. */
export function BinderTree({ hidden }: { readonly hidden: boolean }) {
  const controller = useController();
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const expanded = useProject((state) => state.expanded);
  const selectedId = useProject((state) => state.selectedId);
  const renamingId = useProject((state) => state.renamingId);
  const isTextShown = useProject((state) => state.glossaryView === null);

  const rows = useMemo(() => flattenVisible(binder, expanded), [binder, expanded]);
  const places = useMemo(() => new Map(rows.map(({ node }, place) => [node.id, place])), [rows]);
  // An element without a place gives NaN, and so no row. The place counts in the current rows, so
  // it must come from an element that was drawn from them.
  const rowOf = (element: HTMLElement): BinderRow | undefined => rows[Number(element.dataset.place)];
  // The row that Tab reaches: the selected one, or the first if nothing is selected or the
  // selected one lies in a closed folder.
  const tabStopId = selectedId !== null && places.has(selectedId) ? selectedId : rows[0]?.node.id;

  const scroller = useRef<HTMLDivElement>(null);
  const { focusedId, focusRow, focusHandlers } = useRowFocus(scroller, rows, places);
  const { draggedId, target, dragHandlers } = useNodeDrag({
    elementAround: rowAround,
    nodeOf: (row) => rowOf(row)?.node,
    placeFor(event, row, node) {
      const zone = zoneFor(event, row, node);
      // The line under an open folder lies above the first thing in it. After the folder would be below all that it holds.
      const first = zone === "after" && rowOf(row)?.expanded && rows[Number(row.dataset.place) + 1];
      return first ? { id: first.node.id, zone: "before" } : zone && { id: node.id, zone };
    },
    onDrop(id, targetId, zone) {
      const { parentId, index } = resolveDrop(binder, id, targetId, zone);
      controller.move(id, parentId, index);
      // This binder is still the one from before the move, which will do, as the id stays the
      // same.
      const node = binder.find((moved) => moved.id === id);
      if (node) focusRow(node); // At the end of a long folder it would be out of sight.
    },
  });

  // What the author holds stays on the page even out of sight, or the keyboard, a half-typed name or a drag would be lost.
  const held = [tabStopId, focusedId, renamingId, draggedId].flatMap((id) => places.get(id ?? "") ?? []);
  const virtualizer = useVirtualizer({
    count: rows.length,
    // Rows are not measured, so this has to be their true height. TreeRow works out its top from
    // the same constant.
    estimateSize: () => ROW_HEIGHT_PX,
    overscan: 10,
    initialRect: { width: 264, height: 640 },
    getScrollElement: () => scroller.current,
    // Hidden it has no height, and would come back almost empty.
    observeElementRect: (instance, tell) => observeElementRect(instance, (rect) => rect.height > 0 && tell(rect)),
    // If 20, 21 and 22 are in range and 3 and 21 are held, this gives 3, 20, 21, 22: the Set drops
    // the double, and the sort keeps the elements in outline order. Without the comparator 10
    // would come before 9.
    rangeExtractor: (range) => [...new Set([...defaultRangeExtractor(range), ...held])].sort((a, b) => a - b),
  });

  // The selection that was last scrolled to. It is not brought up to date while hidden, so a scene
  // chosen from the search results is revealed once the outline is back, and an unchanged one
  // leaves the scrolling alone.
  const revealedId = useRef<string | null>(null);
  useLayoutEffect(() => {
    if (hidden || selectedId === revealedId.current) return; // after a search the outline is where the author left it
    revealedId.current = selectedId;
    if (selectedId !== null) revealRow(scroller.current, selectedId);
  }, [hidden, selectedId]);

  // What lies in the trash does not react, and neither does a folder with nothing in it.
  function onClick(event: MouseEvent): void {
    const { node, hasChildren } = clickedRow(event) ?? {};
    if (!node || isDeleted(node)) return;
    if (node.kind === "text") showText(node.id);
    else if (hasChildren) controller.toggle(node.id);
  }

  function showText(id: string): void {
    leaveOutline();
    void controller.select(id);
  }

  function onDoubleClick(event: MouseEvent): void {
    const node = clickedRow(event)?.node;
    if (node && isChangeable(node)) controller.startRename(node.id);
  }

  function clickedRow({ target }: MouseEvent): BinderRow | undefined {
    // A click on a control inside a row counts as no row, so that pressing a button there does not
    // also open the scene.
    const element = isControl(target) ? null : rowAround(target);
    return element ? rowOf(element) : undefined;
  }

  function onKeyDown(event: KeyboardEvent): void {
    // Keys from a name field or a button bubble up to here as well. Those pressed on the row
    // itself are the ones that count, or undoing while typing a name would step the outline.
    const step = isRow(event.target) && stepKey(event);
    if (step) {
      event.preventDefault(); // or the scene would lose its last sentence instead
      // Drawn at once, so that the next line finds the focused row at its new place and not at the
      // old one.
      flushSync(() => controller.stepOutline(step));
      document.activeElement?.scrollIntoView({ block: "nearest" }); // what was dragged far goes back as far
      return;
    }
    const row = isRow(event.target) && !event.ctrlKey && !event.metaKey && rowOf(event.target);
    // With Alt held, ArrowDown is looked up as "Alt+ArrowDown". A key without an entry is left to
    // the browser.
    const act = row && keysOf(row)[event.altKey ? `Alt+${event.key}` : event.key];
    if (!act) return;
    event.preventDefault();
    if (event.key === "Delete" && event.repeat) return; // the next row has the keyboard by now, and would follow
    act();
  }

  // The table is made for the row at hand, and what the row does not allow is simply missing from
  // it. A trashed row keeps the arrows, Home and End, but has no Enter, F2 or Delete; a section
  // has Enter, but can't be renamed, moved or thrown away.
  function keysOf({ node, hasChildren, expanded: isOpen }: BinderRow): Readonly<Record<string, () => unknown>> {
    const { id } = node;
    const place = places.get(id) ?? 0;
    return {
      ArrowDown: () => focusPlace(place + 1),
      ArrowUp: () => focusPlace(place - 1),
      Home: () => focusPlace(0),
      End: () => focusPlace(rows.length - 1),
      ArrowRight: () => hasChildren && !isOpen && controller.toggle(id),
      ArrowLeft: () => isOpen && controller.toggle(id),
      ...(!isDeleted(node) && {
        Enter: () => (node.kind === "folder" ? controller.toggle(id) : openText(id)),
      }),
      ...(isChangeable(node) && {
        F2: () => controller.startRename(id),
        Delete: () => controller.trash(id),
        "Alt+ArrowDown": () => moveByLine(node, 1),
        "Alt+ArrowUp": () => moveByLine(node, -1),
      }),
    };
  }

  /** Whoever presses Enter on the scene that is open already, or on its way, wants to write in it. */
  function openText(id: string): void {
    // If the scene is not the selected one, or the editor does not take the focus, it is shown as
    // after a click.
    if (id !== selectedId || !focusWriteEditor()) showText(id);
  }

  function focusPlace(place: number): void {
    // Clamped, so ArrowUp on the first row stays there. Without rows the place comes out as 0,
    // where nothing is found and nothing happens.
    const row = rows[Math.max(0, Math.min(place, rows.length - 1))];
    if (row) focusRow(row.node);
  }

  function moveByLine(node: BinderNode, direction: -1 | 1): void {
    // An empty folder counts as open, since a click does not open it and a step should still be
    // able to lead into it.
    const isOpen = (folder: BinderNode) => expanded.has(folder.id) || childrenOf(binder, folder.id).length === 0;
    const to = stepNode(binder, node.id, direction, isOpen);
    if (!to) return;
    controller.move(node.id, to.parentId, to.index);
    focusRow(node);
  }

  return (
    <div ref={scroller} className="mlv-binder__tree" hidden={hidden}>
      <div
        role="tree"
        aria-label={t("binder.label")}
        style={{ height: virtualizer.getTotalSize() }}
        onClick={onClick}
        onDoubleClick={onDoubleClick}
        onKeyDown={onKeyDown}
        {...focusHandlers}
        {...dragHandlers}
      >
        {virtualizer.getVirtualItems().map(({ index: place }) => {
          const row = rows[place];
          if (!row) return null;
          const { id, role, parentId } = row.node;
          // A deleted row stands in the trash, so it is counted among the trashed roots and not
          // beside the children of its parentId.
          const siblings = isDeleted(row.node) ? trashedRoots(binder) : childrenOf(binder, parentId);
          return (
            <TreeRow
              key={isDeleted(row.node) ? `${id} in the trash` : id} // or the keyboard would go there with it
              {...row}
              place={place}
              siblings={siblings.length}
              position={siblings.indexOf(row.node) + 1}
              book={role ? null : bookColorOf(binder, id)}
              isSelected={id === selectedId && isTextShown}
              isTabStop={id === tabStopId}
              isRenaming={id === renamingId}
              isDragged={id === draggedId}
              drop={id === target?.id ? target.zone : undefined}
            />
          );
        })}
      </div>
      {!binder.some((node) => node.kind === "text" && !isDeleted(node)) && (
        <EmptyText action={<Button onClick={controller.importer.open}>{t("import.entryEmpty")}</Button>}>
          {t("binder.emptyManuscript")}
        </EmptyText>
      )}
    </div>
  );
}

/**
 * The order of the checks matters: a trashed row takes nothing, and a section takes things inside
 * wherever the pointer is, so nothing lands beside it. In a row of 40 px the middle of a folder
 * runs from 10 to 30 px, both ends included; a scene is split at 20.
 */
function zoneFor({ clientY }: DragEvent, row: Element, node: BinderNode): DropZone | null {
  if (isDeleted(node)) return null;
  if (node.role) return "inside";
  const { top, height } = row.getBoundingClientRect();
  const share = (clientY - top) / height;
  if (node.kind === "folder" && share >= 0.25 && share <= 0.75) return "inside";
  return share < 0.5 ? "before" : "after";
}
