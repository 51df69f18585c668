import { expect, test } from "vitest";
import type { MenuEntry } from "../shell/shell";
import { buildContextMenuTemplate, type ContextMenuParams, sanitizeItems, shouldShowMenu } from "./contextMenu";

const text: ContextMenuParams = {
  misspelledWord: "",
  dictionarySuggestions: [],
  selectionText: "",
  isEditable: true,
  editFlags: { canCut: false, canCopy: false, canPaste: true, canSelectAll: true },
};
const selection: ContextMenuParams = {
  ...text,
  isEditable: false,
  selectionText: "el faro",
  editFlags: { canCut: false, canCopy: true, canPaste: false, canSelectAll: false },
};
const mistake = (misspelledWord: string, ...dictionarySuggestions: string[]) => ({
  ...text,
  misspelledWord,
  dictionarySuggestions,
});
const glossary = { id: "0:add", label: "Enviar al glosario" };
const EDIT = "(Cortar), (Copiar), Pegar, Seleccionar todo";

test.each([
  ["plain text", text, [], EDIT],
  ["a selection that can't be edited", selection, [], "Copiar"],
  [
    "the interface's own items",
    selection,
    [glossary, { ...glossary, enabled: false }],
    "Enviar al glosario, (Enviar al glosario), |, Copiar",
  ],
  [
    "a mistake with many suggestions",
    mistake("baka", "1", "2", "3", "4", "5", "6"),
    [],
    `(Ortografía: «baka» no está en el diccionario), 1, 2, 3, 4, 5, |, ${EDIT}`,
  ],
  [
    "a mistake that resembles nothing",
    mistake("x".repeat(50)),
    [glossary],
    `(Ortografía: «${"x".repeat(40)}» no está en el diccionario), (Sin sugerencias), |, Enviar al glosario, |, ${EDIT}`,
  ],
])("menu over %s", (_place, params, items, menu) => {
  expect(outlineOf(buildContextMenuTemplate(params, items, { replaceMisspelling() {}, runApp() {} }))).toBe(menu);
});

/** Entries in their order; brackets: greyed; a bar: separator. */
function outlineOf(entries: readonly MenuEntry[]): string {
  return entries
    .map((entry) => (entry.kind === "separator" ? "|" : entry.enabled ? entry.label : `(${entry.label})`))
    .join(", ");
}

test("there is a menu only over text that can be edited or is selected", () => {
  expect(shouldShowMenu(text)).toBe(true);
  expect(shouldShowMenu(selection)).toBe(true);
  expect(shouldShowMenu({ ...selection, selectionText: " \n" })).toBe(false);
});

test("of what the page answers only real items are taken, at most ten", () => {
  const item = (id: unknown, label: unknown, enabled?: unknown) => ({ id, label, enabled });
  expect(
    sanitizeItems([
      item("a", "A", false),
      item("b", "B", "no"),
      item("c".repeat(65), "C"),
      item("d", "  "),
      item(5, "E"),
      null,
    ]),
  ).toEqual([
    { id: "a", label: "A", enabled: false },
    { id: "b", label: "B" },
  ]);
  expect(sanitizeItems(Array.from({ length: 12 }, (_, i) => item(`${i}`, "A")))).toHaveLength(10);
  expect(sanitizeItems({ 0: item("a", "A") })).toEqual([]);
});
