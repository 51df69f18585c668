/*
 * Drives the real menu in a browser with keys and clicks and checks the row number it answers
 * with. The page below matters as much: its field must keep focus and selection, and its listeners
 * must hear nothing.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { createMenu } from "./createMenu";

/**
 * One menu serves all tests, and its listeners join the window before those that a test adds.
 */
const showMenu = createMenu();
/**
 * The answer is the place in this list, counted from 0 with the separator included: «vaca» is 1
 * and «Pegar» 5.
 */
const ROWS = [
  { label: "Ortografía: «baka» no está en el diccionario", enabled: false },
  { label: "vaca", enabled: true },
  null,
  { label: "Cortar", enabled: false },
  { label: "Copiar", enabled: true },
  { label: "Pegar", enabled: true },
];

let field: HTMLInputElement;
beforeEach(() => {
  document.body.innerHTML = `<input value="una baka"><div style="height: 50px; overflow: auto"><p style="height: 500px"></p></div>`;
  field = document.body.firstElementChild as HTMLInputElement;
  field.focus();
  // From 4 to 8 is the word «baka».
  field.setSelectionRange(4, 8);
});

// Focus starts on row 1, the first enabled. Two steps down skip the separator and reach 3, then 4;
// two steps up reach 0, then come round to 5. The first c finds the greyed «Cortar», where Enter
// does nothing, and the second goes on to «Copiar».
test.each([
  ["{Enter}", 1],
  ["{ArrowDown}{ArrowDown} ", 4],
  ["{ArrowUp}{ArrowUp}{Enter}{End}{Enter}", 5],
  ["{End}{ArrowDown}{ArrowDown}{Enter}", 1],
  ["c{Enter}c{Enter}", 4],
  ["{Escape}", null],
  ["{Tab}", null],
])("the keys %s choose row %s", async (keys, row) => {
  const choice = showMenu(ROWS, 100, 100);
  await userEvent.keyboard(keys);
  expect(await choice).toBe(row);
});

test("the field below keeps its selection and never hears of the menu", async () => {
  const heard = vi.fn();
  for (const type of ["blur", "focusout", "focusin"]) field.addEventListener(type, heard);
  // They capture on the window, as the menu does, but were added later, so the menu can stop the
  // event before them.
  for (const type of ["keydown", "pointerdown", "mousedown"]) window.addEventListener(type, heard, true);
  const choice = showMenu(ROWS, 100, 100);
  await userEvent.keyboard("{ArrowDown}");
  await press(150, 165);
  expect(await choice).toBe(1);
  expect(heard).not.toHaveBeenCalled();
  expect(document.activeElement).toBe(field);
  expect([field.selectionStart, field.selectionEnd]).toEqual([4, 8]);
  for (const type of ["keydown", "pointerdown", "mousedown"]) window.removeEventListener(type, heard, true);
});

test.each<[string, () => unknown]>([
  ["a press beside it", () => press(800, 400)],
  ["scrolling", () => field.nextElementSibling?.scrollTo(0, 50)],
  ["another window", () => window.dispatchEvent(new Event("blur"))],
  ["another menu", () => void showMenu(ROWS, 10, 10)],
])("%s closes the menu", async (_what, happens) => {
  const choice = showMenu(ROWS, 100, 100);
  await happens();
  expect(await choice).toBeNull();
});

test("in the last corner of the window the menu still fits", async () => {
  const choice = showMenu(ROWS, innerWidth - 3, innerHeight - 3);
  // The menu has moved left and opened upwards from the point, so this spot lies on its last row.
  await press(innerWidth - 40, innerHeight - 30);
  expect(await choice).toBe(5);
});

function press(x: number, y: number): Promise<void> {
  // Forced, because the menu lies over the root element that is being clicked.
  return page.elementLocator(document.documentElement).click({ position: { x, y }, force: true });
}
