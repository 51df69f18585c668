import { writesCharacter } from "@marlevo/core";
import { afterPage } from "./afterPage";

/**
 * The window shows this page from beginning to end: no link, key, menu or dropped file leads elsewhere,
 * and closing it waits for the back end.
 */
export function keepPage(): void {
  window.addEventListener("beforeunload", (event) => event.preventDefault());
  window.navigation.addEventListener("navigate", (event) => {
    if (!event.destination.sameDocument) event.preventDefault();
  });
  afterPage("keydown", (event) => {
    if (isBrowserKey(event) || (isSelectAll(event) && !isText(event.target))) event.preventDefault();
  });
  afterPage("contextmenu", (event) => event.preventDefault());
  for (const type of ["dragover", "drop"] as const) {
    afterPage(type, (event) => {
      const types = event.dataTransfer?.types ?? [];
      // A link may be dropped into any text. Anywhere else the browser would open it.
      if (types.includes("Files") || (types.includes("text/uri-list") && !isText(event.target))) event.preventDefault();
    });
  }
}

function isText(target: EventTarget | null): boolean {
  return target instanceof Element && target.matches(":read-write");
}

/** Outside a text it would mark every button and title of the window, and a copy would hold them all. */
function isSelectAll({ ctrlKey, metaKey, key }: KeyboardEvent): boolean {
  return (ctrlKey || metaKey) && key.toLowerCase() === "a";
}

/** With Ctrl they still belong to the text: moving, deleting, copying, undoing. */
const TEXT_KEYS = /^(Shift )?(arrow.*|home|end|backspace|enter|insert|v|z)$|^([acxy]|delete)$/;

/** Reload, print, find, save page, new window…: a browser's commands have no place here. */
function isBrowserKey(press: KeyboardEvent): boolean {
  if (writesCharacter(press)) return false;
  const key = press.key.toLowerCase();
  if (press.ctrlKey || press.metaKey) return !TEXT_KEYS.test(press.shiftKey ? `Shift ${key}` : key);
  if (press.altKey) return key !== "f4"; // Closing is the author's right.
  if (press.shiftKey && key === "f10") return false; // It opens the right-click menu.
  if (press.shiftKey && key === "escape") return true;
  return /^(f\d+|browser.+)$/.test(key) && key !== "f11"; // Some keyboards have keys to reload, go back, search…
}
