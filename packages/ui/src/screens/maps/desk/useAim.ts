import { clamp, type Point, SKETCH_H, SKETCH_W } from "@marlevo/core";
import type { DrawingView } from "@marlevo/kit";
import { useRef, useState } from "react";

export interface Aim {
  /** Where the next point or thing would be. */
  readonly at: Point | undefined;
  /** A cross shows there, and the arrow keys move it. */
  readonly isCross: boolean;
  /** Follows the pointer, or leaves with it. */
  readonly follow: (point: Point | undefined) => void;
  /** Shows the cross where it was last, else in the middle of what is in sight. */
  readonly showCross: () => void;
  readonly moveCross: (right: number, down: number) => void;
  readonly hide: () => void;
}

/** The place on a map that the pointer shows by itself, and for which the keyboard needs a cross. Each tool has its own. */
export function useAim(view: DrawingView, tool: string): Aim {
  const [latest, setAim] = useState<{ readonly at: Point; readonly isCross: boolean; readonly tool: string }>();
  const aim = latest?.tool === tool ? latest : undefined;
  const lastCross = useRef<Point>(undefined);

  function setCross(at: Point): void {
    lastCross.current = at;
    view.reveal({ x: at[0], y: at[1], width: 0, height: 0 });
    setAim({ at, isCross: true, tool });
  }

  return {
    at: aim?.at,
    isCross: aim?.isCross ?? false,
    follow(at) {
      if (at) setAim({ at, isCross: false, tool });
      else if (!aim?.isCross) setAim(undefined);
    },
    showCross() {
      const { x, y, width, height } = view.box;
      setCross(lastCross.current ?? [x + width / 2, y + height / 2]);
    },
    moveCross(right, down) {
      if (aim) setCross([clamp(aim.at[0] + right, 0, SKETCH_W), clamp(aim.at[1] + down, 0, SKETCH_H)]);
    },
    hide: () => setAim(undefined),
  };
}
