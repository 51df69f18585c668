import { writesCharacter } from "@marlevo/core";
import { isInDialog, useWindowKeys } from "@marlevo/kit";
import { useEffect, useEffectEvent } from "react";
import { placeOf, useNavigation, useNavigator } from "../../state/navigation";
import { useController } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";

/** Opening a search result or a ficha changes several things in a row; only where they end is a place. */
const ARRIVED_AFTER_MS = 60;

/** Remembers the places the author goes to, and goes back and forward by key and mouse. */
export function NavigationBridge() {
  const { store } = useController();
  const navigate = useNavigator();

  useEffect(() => {
    const { clear, record } = useNavigation.getState();
    const recordPlace = () => record(placeOf(useWorkspace.getState(), store.getState()));
    clear();
    recordPlace();

    let timer: number | undefined;
    const recordSoon = () => {
      clearTimeout(timer);
      timer = window.setTimeout(recordPlace, ARRIVED_AFTER_MS);
    };
    const stops = [
      useWorkspace.subscribe(recordSoon),
      store.subscribe((now, before) => {
        if (now.selectedId !== before.selectedId || now.glossaryView !== before.glossaryView) recordSoon();
      }),
    ];
    return () => {
      clearTimeout(timer);
      for (const stop of stops) stop();
    };
  }, [store]);

  useWindowKeys("last", (press) => {
    const delta = press.key === "ArrowLeft" ? -1 : press.key === "ArrowRight" ? 1 : undefined;
    if (!delta || !press.altKey || press.ctrlKey || press.metaKey || press.shiftKey || writesCharacter(press)) return;
    if (press.defaultPrevented || isInDialog(press) || isInCard(press.target)) return;
    press.preventDefault();
    navigate(delta);
  });

  const onMouseUp = useEffectEvent((event: MouseEvent) => {
    const delta = event.button === 3 ? -1 : event.button === 4 ? 1 : undefined;
    if (!delta) return;
    event.preventDefault();
    navigate(delta);
  });
  useEffect(() => {
    const listener = (event: MouseEvent) => onMouseUp(event);
    window.addEventListener("mouseup", listener);
    return () => window.removeEventListener("mouseup", listener);
  }, []);

  return null;
}

/** Cards of the corkboard are moved with these keys, and the first has no further way. */
function isInCard(target: EventTarget | null): boolean {
  return target instanceof Element && target.closest(".mlv-cork__article") !== null;
}
