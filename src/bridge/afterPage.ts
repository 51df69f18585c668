/**
 * Hears an event after every listener of the page, to do what the browser would do next.
 * By then the page has said with preventDefault whether the event was its own.
 */
export function afterPage<E extends keyof WindowEventMap>(type: E, listener: (event: WindowEventMap[E]) => void): void {
  const hear = (event: WindowEventMap[E]) => {
    if (!event.defaultPrevented) listener(event);
  };
  // Added anew on the way down, it always stands last on the way up.
  const standLast = () => {
    window.removeEventListener(type, hear);
    window.addEventListener(type, hear, { passive: false });
  };
  standLast(); // The browser waits for an answer only where someone already listens.
  window.addEventListener(type, standLast, { capture: true, passive: true });
}
