import { FULL_CROP } from "@marlevo/layout-engine";
import { useEffectEvent, useLayoutEffect } from "react";
import { dragFrame } from "./dragFrame";
import type { Frames } from "./useFrames";

/** Moves the chosen frame with the keyboard, or the picture in it. A key held down is one step back, and one save. */
export function useNudge(frames: Frames): (rightMm: number, downMm: number) => void {
  const { chosen, opened, preview } = frames;

  const settle = useEffectEvent(() => {
    const shown = preview.get();
    if (!shown?.isNudged) return;
    frames.changeOn(
      shown.page,
      shown.id,
      shown.crop ? { imageCrop: shown.crop } : { x: shown.rect.x, y: shown.rect.y },
    );
    preview.set(null);
  });
  useLayoutEffect(() => {
    const listening = new AbortController();
    for (const event of ["keyup", "blur", "pointerdown"]) {
      window.addEventListener(event, () => settle(), { signal: listening.signal, capture: true });
    }
    return () => {
      listening.abort();
      settle();
    };
  }, []);

  return (dxMm, dyMm) => {
    if (!chosen) return;
    const { page, frame } = chosen;
    const shown = preview.get();
    const start = shown?.id === frame.id ? shown.rect : frame;
    const crop = opened === "picture" ? (shown?.crop ?? frame.imageCrop ?? FULL_CROP) : undefined;
    const { x, y, width, height } = start;
    const moved = dragFrame({ start: { x, y, width, height }, grip: "move", dxMm, dyMm, crop });
    preview.set({ page, id: frame.id, isNudged: true, ...moved });
  };
}
