import { useSteadyLetters } from "@marlevo/kit";
import { show } from "@marlevo/kit/testing";
import { createElement } from "react";
import { beforeEach, expect, test } from "vitest";
import { cdp, userEvent } from "vitest/browser";
import { openScene, sceneOf } from "./openScene.fixture";
import { typeAtOnce } from "./typeAtOnce";
import { useTypography } from "./typography";

beforeEach(() => useTypography.getState().setQuoteStyle("spanish"));

const SWALLOWS_ENTER = "—{Enter}a";
const keyboard = () => cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
const beginAccent = () => keyboard().send("Input.imeSetComposition", { text: "´", selectionStart: 1, selectionEnd: 1 });
const endAccent = (letter: string) => keyboard().send("Input.insertText", { text: letter });

test.each([
  ["a dialogue gets its dashes", ["|"], "- Hola -dijo Ana-. Pasa.", ["—Hola —dijo Ana—. Pasa.|"]],
  ["a hyphen between digits stays one", ["|"], "En 1936-1939, -dijo a los 9-. ", ["En 1936-1939, —dijo a los 9—. |"]],
  [
    "and so does one in an address",
    ["|"],
    "-Ve a www.el-faro.es, https://el.es/mar-y-sol o ana@el-faro.es -dijo-. ",
    ["—Ve a www.el-faro.es, https://el.es/mar-y-sol o ana@el-faro.es —dijo—. |"],
  ],
  ["and in a word", ["|"], "-N-no -dijo Jean-Luc-. Su ex-m{Backspace}novia", ["—N-no —dijo Jean-Luc—. Su ex-novia|"]],
  ["also in one that was written without", ["Su ex|marido"], "-", ["Su ex-|marido"]],
  ["but two in a word are a dash", ["|"], "Sí--no{ArrowLeft}--", ["Sí—n—|o"]],
  ["several hyphens are one dash", ["|"], "-- No.", ["—No.|"]],
  ["Enter after a lone dash begins a paragraph", ["|"], SWALLOWS_ENTER, ["—", "a|"]],
  ["Backspace gives the hyphen back", ["franco|"], "-{Backspace}prusiano", ["franco-prusiano|"]],
  ["Backspace gives the straight quote back", ["Mide 5|"], '"{Backspace}.', ['Mide 5".|']],
  ["Ctrl+Backspace takes away what was typed", ["No, Ana|"], "-{Control>}{Backspace}{/Control}", ["No, Ana|"]],
  ["quotes open and close", ["|"], '"Ven", dijo. -"Ya".', ["«Ven», dijo. —«Ya».|"]],
  ["a quote opens after ¿", ["¿|"], '"Ven"?', ["¿«Ven»?|"]],
  ["a quote opens after a line break", ["Uno.|"], '{Shift>}{Enter}{/Shift}"Dos"', ["Uno./«Dos»|"]],
  ["a quote opens after a marker at the start", ["{n}|"], '"Dos"', ["{n}«Dos»|"]],
  ["a quote closes after a word with a marker", ["«Dos{n}|"], '"', ["«Dos{n}»|"]],
  ["Enter after a title begins a paragraph", ["# Uno|"], "{Enter}Era", ["# Uno", "Era|"]],
  ["and takes the empty one that follows", ["# Uno|", "", "Fin"], "{Enter}Era", ["# Uno", "Era|", "Fin"]],
  ["Enter before a title moves it down", ["# |Uno"], "{Enter}", ["", "# |Uno"]],
  ["Enter inside a subtitle keeps its first half", ["## Un|o"], "{Enter}", ["## Un", "|o"]],
  ["Tab before the first letter stays in the text", ["Uno.", "|"], "{Tab}- Dos", ["Uno.", "—Dos|"]],
  ["nor does Tab before a written one leave it", ["|Uno."], "{Tab}—", ["—|Uno."]],
  [
    "Enter takes the place of whole lines",
    ["|Uno", "# Dos"],
    "{Shift>}{ArrowDown}{/Shift}{Enter}El ",
    ["", "# El |Dos"],
  ],
  ["and of the whole scene", ["# Uno", "Dos|", "***"], "{Control>}a{/Control}{Enter}Tres", ["", "Tres|"]],
  ["Delete leaves an empty last paragraph", ["Uno.", "***", "|"], "{Delete}Dos.", ["Uno.", "***", "Dos.|"]],
  ["three asterisks part the scene", ["Uno.|"], "{Enter}***Dos.", ["Uno.", "***", "Dos.|"]],
  ["and so they do with an Enter behind them", ["Uno.|"], "{Enter}***{Enter}Dos.", ["Uno.", "***", "Dos.|"]],
  ["while a second one makes a line", ["|"], "***{Enter}{Enter}Dos.", ["***", "", "Dos.|"]],
  ["after other text they don't", ["Uno|"], "***", ["Uno***|"]],
  ["a page down past a last break stays in the text", ["Uno.|", "***"], "{PageDown}Dos.", ["Uno.", "***", "Dos.|"]],
  ["and so does the way to its start", ["***", "Uno.|"], "{Control>}{Home}{/Control}Cero.", ["Cero.|", "***", "Uno."]],
  ["a dialogue after a last break", ["Uno.|", "***"], "{ArrowDown}- Dos", ["Uno.", "***", "—Dos|"]],
  ["a quote before a first one", ["***", "|Uno."], '{Control>}{Home}{/Control}"Cero"', ["«Cero»|", "***", "Uno."]],
  ["Backspace gives the asterisks back", ["|"], "***{Backspace}", ["***|"]],
])("%s", async (_rule, before, keys, after) => {
  const editor = openScene(...before);
  await userEvent.keyboard(keys);
  await expect.poll(() => sceneOf(editor)).toEqual(after);
});

test("undo takes back phrase after phrase, with the dashes and the Enter that belong to them", async () => {
  const editor = openScene("|");
  await typeAtOnce("- Hola -dijo Jean-Luc-. Pasa.{Enter}- No.");
  const seen = [sceneOf(editor)];
  while (editor.can().undo()) {
    await userEvent.keyboard("{Control>}z{/Control}");
    seen.push(sceneOf(editor));
  }
  expect(seen).toEqual([
    ["—Hola —dijo Jean-Luc—. Pasa.", "—No.|"],
    ["—Hola —dijo Jean-Luc—. Pasa.|"],
    ["—Hola —dijo Jean-Luc—. |"],
    ["|"],
  ]);
});

test("a hyphen before a letter with an accent stays one, and a dash from the keyboard a dash", async () => {
  const editor = openScene("|");
  for (const word of ["franco-", "físico—"]) {
    await userEvent.keyboard(word);
    await beginAccent();
    await endAccent("á");
    await expect.poll(() => editor.getText()).toMatch(/á$/);
    await userEvent.keyboard("rabe ");
  }
  await expect.poll(() => sceneOf(editor)).toEqual(["franco-árabe físico—árabe |"]);
});

test("a sentence stays whole when the keyboard came here in the middle of an accented letter", async () => {
  show(createElement(() => void useSteadyLetters()));
  const editor = openScene("Ya | no");
  await beginAccent();
  await userEvent.keyboard("el s");
  await beginAccent();
  await endAccent("í");
  await userEvent.keyboard(" que");
  await expect.poll(() => sceneOf(editor)).toEqual(["Ya él sí que| no"]);
  while (editor.can().undo()) await userEvent.keyboard("{Control>}z{/Control}");
  expect(sceneOf(editor)).toEqual(["Ya | no"]);
});

test("a word in italics behind a hyphen stays so", async () => {
  const editor = openScene("|");
  await userEvent.keyboard("anti-{Control>}i{/Control}boom");
  const italic = { type: "text", text: "boom", marks: [{ type: "italic" }] };
  await expect.poll(() => editor.getJSON().content[0]?.content).toEqual([{ type: "text", text: "anti-" }, italic]);
});

test("a word that was typed over at once comes back", async () => {
  const editor = openScene("|");
  await typeAtOnce("Vio el río{Control>}{Shift>}{ArrowLeft}{/Shift}{/Control}mar{Control>}z{/Control}");
  expect(editor.getText()).toBe("Vio el río");
});

test("redo pressed once too often takes nothing back", async () => {
  const editor = openScene("|");
  await typeAtOnce("Uno{Control>}z{Shift>}zz{/Shift}{/Control} y dos.{Control>}{Shift>}z{/Shift}{/Control}");
  expect(sceneOf(editor)).toEqual(["Uno y dos.|"]);
});

test("the last line of a page is still in sight on the next, and the caret stays in its column", async () => {
  const editor = openScene("Título", "Lín|ea", ...Array.from({ length: 99 }, (_, i) => `Línea ${i}`));
  const view = editor.view.dom.parentElement?.parentElement?.getBoundingClientRect();
  const lineAt = (y: number) => document.elementFromPoint(700, y)?.textContent;
  const before = sceneOf(editor);
  for (let i = 0; i < 3; i++) {
    const last = lineAt((view?.bottom ?? 0) - 30);
    await userEvent.keyboard("{PageDown}");
    expect([lineAt((view?.top ?? 0) + 10), lineAt((view?.top ?? 0) + 34)]).toContain(last);
  }
  expect(editor.state.selection.$head.parentOffset).toBe(3);
  await userEvent.keyboard("{PageUp}{PageUp}{PageUp}");
  expect(sceneOf(editor)).toEqual(before);
});
