/*
 * Draws one menu inside a closed shadow tree and returns the means to steer it. The focused row is
 * the only record of where the author is, shared by pointer and keys. Whoever calls it must pass
 * the keys to press and call close when something else ends the menu; every way of closing goes
 * through close, which gives focus back and reports the choice once.
 */
import type { MenuRow } from "../../shared/shellCalls";
import { menuSheet } from "./menuSheet";

export interface DrawnMenu {
  /** All that the page can see of the menu. */
  readonly host: HTMLElement;
  press(key: KeyboardEvent): void;
  /** Takes the menu away and gives the keyboard back to whoever had it. */
  close(choice: number | null): void;
}

const EDGE_PX = 8;

export function drawMenu(
  rows: readonly MenuRow[],
  x: number,
  y: number,
  onClose: (choice: number | null) => void,
): DrawnMenu {
  // Read before the menu takes the focus, or there would be nothing to give back.
  const focusedBefore = document.activeElement;
  const host = document.createElement("div");
  // From outside, every event in the tree has the host as its target, and the rows can't be
  // reached.
  const shadow = host.attachShadow({ mode: "closed" });
  shadow.adoptedStyleSheets = [menuSheet()];
  const menu = shadow.appendChild(withRole("menu"));
  menu.ariaLabel = "Menú";
  menu.popover = "manual"; // above every dialog

  // Separators get an element too, so a place in items is also the row's number.
  const items = rows.map((row, index) => {
    const item = menu.appendChild(withRole(row ? "menuitem" : "separator"));
    if (!row) return item;
    item.textContent = row.label;
    item.ariaDisabled = String(!row.enabled);
    item.addEventListener("pointermove", () => item.focus());
    item.addEventListener("click", () => choose(index));
    return item;
  });

  function choose(index: number): void {
    // A greyed row, or -1 when no row has the focus, leaves the menu open.
    if (rows[index]?.enabled) close(index);
  }

  function press(key: KeyboardEvent): void {
    const current = items.indexOf(shadow.activeElement as HTMLElement);
    if (key.key === "Escape" || key.key === "Tab") close(null);
    else if (key.key === "Enter" || key.key === " ") choose(current);
    else items[rowFor(key, rows, current) ?? -1]?.focus();
  }

  function close(choice: number | null): void {
    // Focus returns before onClose, so whoever acts on the choice already finds the field active.
    if (focusedBefore instanceof HTMLElement) unnoticed(() => focusedBefore.focus({ preventScroll: true }));
    host.remove();
    onClose(choice);
  }

  document.body.append(host);
  menu.showPopover();
  // A hidden popover has no size, so it can be measured only once shown.
  const { width, height } = menu.getBoundingClientRect();
  // In a window 600 high, a menu of 200 at 500 would end too low, so it opens upwards from 300. If
  // it fits neither way, the outer Math.max keeps its top at EDGE_PX.
  const isTooLow = y + height + EDGE_PX > innerHeight;
  menu.style.left = `${Math.max(EDGE_PX, Math.min(x, innerWidth - width - EDGE_PX))}px`;
  menu.style.top = `${Math.max(EDGE_PX, isTooLow ? y - height : y)}px`;
  // With no row enabled the menu itself takes the focus. Nothing may scroll here, since scrolling
  // closes the menu.
  unnoticed(() => (items[rows.findIndex((row) => row?.enabled)] ?? menu).focus({ preventScroll: true }));
  return { host, press, close };
}

/** Greyed rows take part: they tell why something can't be done. */
function rowFor(press: KeyboardEvent, rows: readonly MenuRow[], current: number): number | undefined {
  const places = [...rows.keys()].filter((index) => rows[index]);
  // Without a focused row this is -1: down then begins at the first row and up at the last.
  const at = places.indexOf(current);
  switch (press.key) {
    case "ArrowDown":
      return places[(at + 1) % places.length];
    case "ArrowUp":
      return places.at(at > 0 ? at - 1 : -1);
    case "Home":
      return places[0];
    case "End":
      return places.at(-1);
  }
  // Longer names are keys such as F5 or Shift, which write no letter.
  if (press.key.length > 1 || press.ctrlKey || press.metaKey || press.altKey) return undefined;
  const letter = press.key.toLocaleLowerCase("es");
  // The search begins after the current row and ends with it, so repeating a letter walks through
  // all the rows that start with it.
  const nextFirst = [...places.slice(at + 1), ...places.slice(0, at + 1)];
  return nextFirst.find((index) => rows[index]?.label.toLocaleLowerCase("es").startsWith(letter));
}

function withRole(role: string): HTMLElement {
  const element = document.createElement("div");
  element.role = role;
  element.tabIndex = -1;
  return element;
}

/** A field that hears it lost the keyboard would save and close, and there would be nothing left to paste into. */
function unnoticed(moveFocus: () => void): void {
  const types = ["blur", "focusout", "focus", "focusin"];
  const hide = (event: Event) => event.stopImmediatePropagation();
  // Capturing on the window comes before any listener on the field. Focus events fire during the
  // call itself, so the listeners can go right after.
  for (const type of types) window.addEventListener(type, hide, true);
  moveFocus();
  for (const type of types) window.removeEventListener(type, hide, true);
}
