import type { SketchData } from "@marlevo/core";
import { type ScreenPoint, startDrag } from "@marlevo/kit";
import type { MouseEvent, PointerEvent } from "react";

export type MapChange = (data: SketchData) => SketchData;

export type PointerPlace = ScreenPoint & { readonly shiftKey: boolean };

interface ChangeDrag<Change> {
  /** With 0 the press itself changes something. */
  readonly thresholdPx: number;
  /** What letting go there would change. */
  readonly changeAt: (pointer: PointerPlace) => Change;
  readonly preview: (change: Change | null) => void;
  readonly edit: (change: Change) => void;
}

/** Shows a change while it is dragged. The saved map stays as it is until the author lets go. */
export function dragChange<Change>(press: PointerEvent, drag: ChangeDrag<Change>): void {
  const { thresholdPx, changeAt, preview, edit } = drag;
  press.stopPropagation();
  let change: Change | undefined;
  const show = (pointer: PointerPlace) => {
    change = changeAt(pointer);
    preview(change);
  };
  if (thresholdPx === 0) show(press);
  startDrag(press, {
    thresholdPx,
    onMove: (_, pointer) => show(pointer),
    onDrop() {
      preview(null);
      if (change) edit(change);
    },
    onCancel: () => preview(null),
  });
}

/** What lies under the pointer: a corner of the chosen line, the middle between two of them, or a thing. */
export function findMarks({ target }: Pick<MouseEvent, "target">) {
  const { vertex, mid, item } =
    (target as Element).closest<SVGElement>("[data-vertex], [data-mid], [data-item]")?.dataset ?? {};
  return {
    vertex: vertex === undefined ? undefined : Number(vertex),
    mid: mid === undefined ? undefined : Number(mid),
    item,
  };
}

/** The ways of the arrow keys, to the right and down. */
export const ARROWS: Readonly<Record<string, readonly [right: number, down: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};
