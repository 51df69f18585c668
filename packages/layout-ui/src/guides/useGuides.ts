import type { LayoutBundle, PageGuide } from "@marlevo/core";
import { startDrag } from "@marlevo/kit";
import { addGuide, moveGuide, removeGuide } from "@marlevo/layout-engine";
import { type PointerEvent, type RefObject, useState } from "react";
import type { ChangeLayout } from "../frames/useFrames";
import { PX_PER_MM } from "../pages/pxPerMm";
import { type Cell, createCell } from "../workspace/cell";

type Orientation = PageGuide["orientation"];

/** A guide on its way. */
export interface DraggedGuide {
  readonly page: number;
  /** null for a new one. */
  readonly id: string | null;
  readonly orientation: Orientation;
  /** null beside the pages: let go there, it is gone. */
  readonly position: number | null;
  readonly clientX: number;
  readonly clientY: number;
}

/** The ruler guides of the pages, and whether they and the other lines that help are in sight. */
export interface Guides {
  readonly shown: boolean;
  readonly show: (shown: boolean) => void;
  readonly dragged: Cell<DraggedGuide>;
  readonly drag: (page: number, guide: PageGuide | Orientation, press: PointerEvent) => void;
  readonly move: (page: number, guide: PageGuide, position: number) => void;
  readonly remove: (page: number, id: string) => void;
  readonly add: (page: number, orientation: Orientation, position: number) => void;
}

export function useGuides(ground: RefObject<HTMLElement | null>, zoom: number, onChange: ChangeLayout): Guides {
  const [shown, show] = useState(false);
  const [dragged] = useState(createCell<DraggedGuide>);

  const add: Guides["add"] = (page, orientation, position) => {
    show(true);
    onChange((before: LayoutBundle) => addGuide(before, page, orientation, position).bundle);
  };
  const move: Guides["move"] = (page, { id }, position) => onChange((before) => moveGuide(before, page, id, position));
  const remove: Guides["remove"] = (page, id) => onChange((before) => removeGuide(before, page, id));

  function drag(page: number, guide: PageGuide | Orientation, press: PointerEvent): void {
    const sheet = ground.current?.querySelector(`[data-page="${page + 1}"]`);
    if (press.button !== 0 || !ground.current || !sheet) return;
    press.preventDefault();
    press.stopPropagation();
    show(true);
    const [id, orientation] = typeof guide === "string" ? [null, guide] : [guide.id, guide.orientation];
    const room = ground.current.getBoundingClientRect();
    startDrag(press, {
      onMove(_, { clientX, clientY }) {
        const { left, top } = sheet.getBoundingClientRect();
        const px = orientation === "vertical" ? clientX - left : clientY - top;
        const inside = clientX >= room.left && clientX <= room.right && clientY >= room.top && clientY <= room.bottom;
        const position = inside ? Math.round((2 * px) / (PX_PER_MM * zoom)) / 2 : null;
        dragged.set({ page, id, orientation, position, clientX, clientY });
      },
      onDrop() {
        const { position = null } = dragged.get() ?? {};
        if (position === null) id && remove(page, id);
        else if (typeof guide === "string") add(page, orientation, position);
        else move(page, guide, position);
        dragged.set(null);
      },
      onCancel: () => dragged.set(null),
    });
  }

  return { shown, show, dragged, drag, move, remove, add };
}
