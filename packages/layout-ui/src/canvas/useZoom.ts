import type { SizeMm } from "@marlevo/core";
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from "react";
import { fitZoom, stepZoom } from "./zoom";

/** How large the pages are on screen; 1 is their size in print. */
export interface CanvasZoom {
  readonly value: number;
  /** Up or down. */
  readonly step: (direction: number) => void;
  /** Brings what lies open whole into sight. */
  readonly fit: () => void;
}

/** The pages fit the window until the author has chosen a zoom. */
export function useZoom(
  ground: RefObject<HTMLElement | null>,
  open: SizeMm,
  chosen?: number,
  onChoose?: (zoom: number) => void,
): CanvasZoom {
  const [{ value, isChosen }, setZoom] = useState({ value: chosen ?? 0.5, isChosen: chosen !== undefined });

  function fit(isAsked: boolean): void {
    const { clientWidth: width = 0, clientHeight: height = 0 } = ground.current ?? {};
    setZoom((before) => ({
      value: fitZoom({ width, height }, open, { fallback: before.value }),
      isChosen: isAsked,
    }));
  }

  const fitFirst = useEffectEvent(() => isChosen || fit(false));
  useLayoutEffect(() => void fitFirst(), []);
  const tell = useEffectEvent((zoom: number) => onChoose?.(zoom));
  useEffect(() => {
    if (isChosen) tell(value);
  }, [value, isChosen]);
  return {
    value,
    step: (direction) => setZoom((before) => ({ value: stepZoom(before.value, direction), isChosen: true })),
    fit: () => fit(true),
  };
}
