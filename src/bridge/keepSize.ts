import type { Link } from "./link";

const SETTLED_AFTER_MS = 300;

/** The browser knows no smallest window, so the shell hears when the author has stopped resizing. */
export function keepSize(link: Link): void {
  let timer = 0;
  window.addEventListener("resize", () => {
    clearTimeout(timer);
    timer = window.setTimeout(() => void link.ask("shell:resized"), SETTLED_AFTER_MS);
  });
}
