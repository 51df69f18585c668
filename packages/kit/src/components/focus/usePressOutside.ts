import { type RefObject, useEffect, useEffectEvent } from "react";

/** Hears the mouse being pressed anywhere but in a box. */
export function usePressOutside(box: RefObject<HTMLElement | null>, onPress: () => void): void {
  const hear = useEffectEvent((event: PointerEvent) => {
    if (!event.composedPath().includes(box.current ?? document)) onPress();
  });
  useEffect(() => {
    document.addEventListener("pointerdown", hear, true);
    return () => document.removeEventListener("pointerdown", hear, true);
  }, []);
}
