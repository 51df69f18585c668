import type { MenuRow } from "../../shared/shellCalls";
import { type DrawnMenu, drawMenu } from "./drawMenu";

/** Shows a menu at a point of the window and answers with the number of the chosen row; null: none. */
export type ShowMenu = (rows: readonly MenuRow[], x: number, y: number) => Promise<number | null>;

/**
 * The page never notices the menu, as if the desktop had drawn it: fields keep what they hold, panels stay open.
 * That takes listeners that stand before the page's own, so this runs before any of its scripts.
 */
export function createMenu(): ShowMenu {
  let menu: DrawnMenu | null = null;

  function listen<E extends keyof WindowEventMap>(
    types: readonly E[],
    hear: (menu: DrawnMenu, event: WindowEventMap[E]) => void,
  ): void {
    for (const type of types) {
      window.addEventListener(type, (event) => menu && hear(menu, event), { capture: true });
    }
  }

  listen(["keydown"], ({ press }, event) => {
    keepFromPage(event);
    press(event);
  });
  listen(["pointerdown", "mousedown", "contextmenu"], ({ host, close }, event) => {
    if (event.target === host) keepFromPage(event);
    else close(null);
  });
  listen(["scroll", "resize"], ({ close }) => close(null));
  listen(["blur"], ({ close }, { target }) => {
    if (target === window) close(null); // not a field: the whole window
  });

  return (rows, x, y) => {
    menu?.close(null);
    return new Promise((resolve) => {
      menu = drawMenu(rows, x, y, (choice) => {
        menu = null;
        resolve(choice);
      });
    });
  };
}

function keepFromPage(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
