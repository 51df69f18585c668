import { isPlainEscape } from "../components/focus/escape";
import type { ScreenPoint, ScreenTravel } from "./units";

export interface Drag {
  /** A press that travels less stays a press: the click and the double click come as always. With 0 the press itself is a drag. */
  readonly thresholdPx?: number;
  /** From there on the pointer is held wherever it goes. A double click of a hand that trembles less reaches what was pressed. */
  readonly heldFromPx?: number;
  /** Told at every move how far the pointer is from where it was pressed. */
  readonly onMove: (travel: ScreenTravel, pointer: PointerEvent) => void;
  /** The author let go after moving. */
  readonly onDrop?: () => void;
  /** The drag was given up, by Escape or because something else came in between: everything is as before it. */
  readonly onCancel?: () => void;
}

/** What follows a press of the pointer until it is let go, wherever it goes meanwhile. */
export function startDrag(
  press: Pick<PointerEvent, "pointerId" | "currentTarget"> & ScreenPoint,
  { thresholdPx = 3, heldFromPx = thresholdPx, onMove, onDrop, onCancel }: Drag,
): void {
  const { pointerId, clientX, clientY } = press;
  const holder = press.currentTarget as Element;
  const listening = new AbortController();
  const { signal } = listening;
  let moving = false;

  const travelTo = (distancePx: number) => {
    moving = true;
    // Not before: whoever holds the pointer also gets the click, and the thing that was pressed would never hear of it.
    if (distancePx >= heldFromPx) holder.setPointerCapture(pointerId);
  };
  const onPointerMove = (pointer: PointerEvent) => {
    if (pointer.pointerId !== pointerId) return;
    const travel = { rightPx: pointer.clientX - clientX, downPx: pointer.clientY - clientY };
    const distancePx = Math.hypot(travel.rightPx, travel.downPx);
    if (!moving && distancePx < thresholdPx) return;
    if (!moving && !holder.isConnected) return listening.abort();
    travelTo(distancePx);
    onMove(travel, pointer);
  };
  const cancel = () => {
    listening.abort();
    if (moving) {
      if (holder.hasPointerCapture(pointerId)) holder.releasePointerCapture(pointerId);
      onCancel?.();
    }
  };
  const onPointerUp = (pointer: PointerEvent) => {
    if (pointer.pointerId !== pointerId) return;
    listening.abort();
    if (!moving) return;
    swallowClick();
    onDrop?.();
  };
  const onKeyDown = (key: KeyboardEvent) => {
    if (!moving || STEADY_KEYS.has(key.key)) return;
    if (isPlainEscape(key)) {
      key.preventDefault();
      key.stopImmediatePropagation();
    }
    // Any other key may undo, remove or move something. Letting go must not bring back what was there before it.
    cancel();
  };

  window.addEventListener("pointermove", onPointerMove, { signal });
  window.addEventListener("pointerup", onPointerUp, { signal });
  window.addEventListener("pointercancel", (pointer) => pointer.pointerId === pointerId && cancel(), { signal });
  window.addEventListener("keydown", onKeyDown, { signal, capture: true });
  holder.addEventListener("lostpointercapture", cancel, { signal });
  if (thresholdPx === 0) travelTo(0);
}

const STEADY_KEYS: ReadonlySet<string> = new Set(["Shift", "Control", "Alt", "AltGraph", "Meta", " "]);

/** The engine reports a click after a drag too. */
function swallowClick(): void {
  const stop = (click: Event) => click.stopImmediatePropagation();
  window.addEventListener("click", stop, { capture: true, once: true });
  setTimeout(() => window.removeEventListener("click", stop, { capture: true }));
}
