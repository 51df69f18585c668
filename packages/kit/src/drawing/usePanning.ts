/*
 * Lets a ground be dragged about by listening for the space bar on the window and for presses on
 * the ground itself. An accepted press goes to startPan, which leaves the following of the pointer
 * to startDrag and passes each bit of travel on to the caller. The state of the space bar links
 * the listeners: it decides whether a press pans, and whether letting the bar go may still do its
 * usual work.
 */
import { type RefObject, useEffect, useEffectEvent } from "react";
import { startDrag } from "./startDrag";
import type { ScreenTravel } from "./units";

/**
 * A ground that is moved with the middle button, or with the space bar held down, whatever lies under the pointer.
 * With `hand` the first button always moves it. `data-panning` tells the ground's style which hand to show.
 */
export function usePanning(
  ground: RefObject<HTMLElement | null>,
  panBy: (step: ScreenTravel) => void,
  hand = false,
): void {
  // Effect events see the newest panBy and hand, so the listeners need not be set up again at
  // every render, which would forget a space bar that is held.
  const pan = useEffectEvent(panBy);
  const isHand = useEffectEvent(() => hand);

  useEffect(() => {
    const element = ground.current;
    if (!element) return;
    const listening = new AbortController();
    const { signal } = listening;
    // It is "used" once a press has panned while the bar was down.
    let space: "up" | "down" | "used" = "up";

    const showHand = () => element.toggleAttribute("data-hand", space !== "up");
    const onKeyDown = (key: KeyboardEvent) => {
      if (key.code !== "Space" || isWritten(key.target)) return;
      // A held key repeats its keydown, and a repeat must not turn "used" back into "down".
      if (space === "up") space = "down";
      if (key.target === element || key.target === document.body) key.preventDefault(); // the page would scroll
      showHand();
    };
    const onKeyUp = (key: KeyboardEvent) => {
      if (key.code !== "Space") return;
      if (space === "used") key.preventDefault(); // the button that has the keyboard was not meant
      space = "up";
      showHand();
    };
    const onPointerDown = (press: PointerEvent) => {
      const asked = press.button === 1 || (press.button === 0 && (space !== "up" || isHand()));
      if (!asked) return;
      press.stopPropagation();
      press.preventDefault();
      if (space === "down") space = "used";
      startPan(press, element, pan);
    };

    window.addEventListener("keydown", onKeyDown, { signal });
    window.addEventListener("keyup", onKeyUp, { signal, capture: true });
    // A space bar let go in another window sends no keyup here, and the hand would stay.
    window.addEventListener(
      "blur",
      () => {
        space = "up";
        showHand();
      },
      { signal },
    );
    // In the capture phase the ground hears the press before what lies on it, and can keep it from
    // starting a drag of its own.
    element.addEventListener("pointerdown", onPointerDown, { signal, capture: true });
    return () => listening.abort();
  }, [ground]);
}

export function startPan(
  press: Pick<PointerEvent, "pointerId" | "clientX" | "clientY">,
  ground: HTMLElement,
  panBy: (step: ScreenTravel) => void,
): void {
  // startDrag tells the whole travel since the press, but panBy wants steps: after 10 and then 25
  // pixels to the right it gets 10 and 15. A cancelled pan is not taken back; the ground stays
  // where it has come to.
  let done: ScreenTravel = { rightPx: 0, downPx: 0 };
  const stop = () => ground.removeAttribute("data-panning");
  const { pointerId, clientX, clientY } = press;
  startDrag(
    { pointerId, clientX, clientY, currentTarget: ground },
    {
      onMove: (travel) => {
        ground.setAttribute("data-panning", "");
        panBy({ rightPx: travel.rightPx - done.rightPx, downPx: travel.downPx - done.downPx });
        done = travel;
      },
      onDrop: stop,
      onCancel: stop,
    },
  );
}

/**
 * In these places a space is text, and must neither show the hand nor be prevented.
 */
function isWritten(target: EventTarget | null): boolean {
  return target instanceof HTMLElement && (target.isContentEditable || target.matches("input, select, textarea"));
}
