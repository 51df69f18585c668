import type { SizeMm } from "@marlevo/core";
import { type RefObject, useState } from "react";
import { fitZoom, stepZoom } from "./zoom";

/** How large the pages are on screen; 1 is their size in print. */
export interface CanvasZoom {
  readonly value: number;
  /** Up or down. */
  readonly step: (direction: number) => void;
  /** Brings what lies open whole into sight. */
  readonly fit: () => void;
}

export function useZoom(ground: RefObject<HTMLElement | null>, open: SizeMm): CanvasZoom {
  const [value, setValue] = useState(0.5);
  return {
    value,
    step: (direction) => setValue((before) => stepZoom(before, direction)),
    fit() {
      const { clientWidth: width = 0, clientHeight: height = 0 } = ground.current ?? {};
      setValue((fallback) => fitZoom({ width, height }, open, { fallback }));
    },
  };
}
