import type { BinderNode, DropZone } from "@marlevo/core";
import { type DragEvent, useState } from "react";

/** A type of its own, so that a text over which a row or a card is let go does not take the id for words. */
const NODE_TYPE = "application/x-marlevo-node";

interface DropPlace<Zone extends DropZone> {
  readonly id: string;
  readonly zone: Zone;
}

export interface NodeDrag<Zone extends DropZone> {
  /** What stands for a node, around something of the page. */
  readonly elementAround: (target: EventTarget) => HTMLElement | null;
  readonly nodeOf: (element: HTMLElement) => BinderNode | undefined;
  /** Where the dragged node would land, and is shown to land; null where it may not. */
  readonly placeFor: (event: DragEvent, element: HTMLElement, node: BinderNode) => DropPlace<Zone> | null;
  readonly onDrop: (draggedId: string, targetId: string, zone: Zone) => void;
}

/** Rows or cards that are dragged over each other. Texts and files dragged here from elsewhere find no place to land. */
export function useNodeDrag<Zone extends DropZone>({ elementAround, nodeOf, placeFor, onDrop }: NodeDrag<Zone>) {
  const [draggedId, setDraggedId] = useState<string | null>(null);
  const [target, setTarget] = useState<DropPlace<Zone> | null>(null);

  function end(): void {
    setDraggedId(null);
    setTarget(null);
  }

  function placeUnder(event: DragEvent) {
    const element = elementAround(event.target);
    const node = element && nodeOf(element);
    if (draggedId === null || !node || node.id === draggedId) return null;
    const place = placeFor(event, element, node);
    return place?.id === draggedId ? null : place;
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
      const element = elementAround(event.target);
      const node = element === event.target ? nodeOf(element) : undefined;
      if (!node) return; // words of a name or a synopsis that is being changed
      event.dataTransfer.setData(NODE_TYPE, node.id);
      event.dataTransfer.effectAllowed = "move";
      setDraggedId(node.id);
    },
    onDragEnter: onDragOver, // it takes the place of the first "over" on each row
    onDragOver,
    onDrop(event: DragEvent): void {
      if (draggedId === null) return;
      event.preventDefault();
      const place = placeUnder(event); // the marked one may be older: the list scrolls under a pointer that rests
      end();
      if (place) onDrop(draggedId, place.id, place.zone);
    },
    onDragEnd: end,
  };
  return { draggedId, target, dragHandlers };
}
