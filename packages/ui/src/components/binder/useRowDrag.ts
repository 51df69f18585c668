import { type BinderNode, type BinderRow, type DropZone, isDeleted } from "@marlevo/core";
import { type DragEvent, useState } from "react";
import { isRow, rowAround } from "./rowElements";

/** A type of its own, so that a text over which a row is let go does not take the id for words. */
const NODE_TYPE = "application/x-marlevo-node";

interface Target {
  readonly id: string;
  readonly zone: DropZone;
}

/** A row that is dragged over the others. Texts and files dragged here from elsewhere find no place to land. */
export function useRowDrag(
  rowOf: (element: HTMLElement) => BinderRow | undefined,
  onDrop: (draggedId: string, targetId: string, zone: DropZone) => void,
) {
  const [draggedId, setDraggedId] = useState<string | null>(null);
  const [target, setTarget] = useState<Target | null>(null);

  function end(): void {
    setDraggedId(null);
    setTarget(null);
  }

  function placeUnder(event: DragEvent): Target | null {
    const element = rowAround(event.target);
    const node = element && rowOf(element)?.node;
    if (draggedId === null || !node || node.id === draggedId || isDeleted(node)) return null;
    return { id: node.id, zone: zoneFor(event.clientY, element, node) };
  }

  function onDragOver(event: DragEvent): void {
    const place = placeUnder(event);
    if (!place) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = "move";
    if (target?.id !== place.id || target.zone !== place.zone) setTarget(place);
  }

  const dragHandlers = {
    onDragStart(event: DragEvent): void {
      const node = isRow(event.target) && rowOf(event.target)?.node;
      if (!node) return; // words of a name that is being changed
      event.dataTransfer.setData(NODE_TYPE, node.id);
      event.dataTransfer.effectAllowed = "move";
      setDraggedId(node.id);
    },
    onDragEnter: onDragOver, // it takes the place of the first "over" on each row
    onDragOver,
    onDrop(event: DragEvent): void {
      event.preventDefault();
      const place = placeUnder(event); // the marked one may be older: the list scrolls under a pointer that rests
      end();
      if (draggedId !== null && place) onDrop(draggedId, place.id, place.zone);
    },
    onDragEnd: end,
  };
  return { draggedId, target, dragHandlers };
}

function zoneFor(pointerY: number, row: Element, node: BinderNode): DropZone {
  if (node.role) return "inside";
  const { top, height } = row.getBoundingClientRect();
  const share = (pointerY - top) / height;
  if (node.kind === "folder" && share >= 0.25 && share <= 0.75) return "inside";
  return share < 0.5 ? "before" : "after";
}
