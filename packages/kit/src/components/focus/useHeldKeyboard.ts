import { type RefObject, useEffect } from "react";

/**
 * A control that is switched off while it works, or taken away, loses the keyboard, and the next key would act on what lies
 * behind the box. The box itself holds it meanwhile, and gives it back once the control works again.
 */
export function useHeldKeyboard(box: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = box.current;
    if (!element) return;
    let last: Element | null = element.contains(document.activeElement) ? document.activeElement : null;
    let isHeld = false;

    const hear = ({ target }: FocusEvent) => {
      isHeld = false;
      last = target as Element;
    };
    const follow = new MutationObserver(() => {
      const now = document.activeElement;
      const isUsable = last?.isConnected && !last.matches(":disabled");
      if (isHeld && isUsable && now === element) (last as HTMLElement).focus({ preventScroll: true });
      if (isUsable || !last || (now !== last && now !== document.body)) return;
      const lost = last;
      element.focus({ preventScroll: true });
      last = lost;
      isHeld = true;
    });

    element.addEventListener("focusin", hear);
    follow.observe(element, { subtree: true, childList: true, attributeFilter: ["disabled"] });
    return () => {
      element.removeEventListener("focusin", hear);
      follow.disconnect();
    };
  }, [box]);
}
