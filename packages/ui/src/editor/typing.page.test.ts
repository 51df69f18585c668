import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { openScene, sceneOf } from "./openScene";
import { useTypography } from "./typography";

beforeEach(() => useTypography.getState().setQuoteStyle("spanish"));

const SWALLOWS_ENTER = "—{Enter}a";

test.each([
  ["a dialogue gets its dashes", ["|"], "- Hola -dijo Ana-. Pasa.", ["—Hola —dijo Ana—. Pasa.|"]],
  ["several hyphens are one dash", ["|"], "-- No.", ["—No.|"]],
  ["Enter after a lone dash begins a paragraph", ["|"], SWALLOWS_ENTER, ["—", "a|"]],
  ["Backspace gives the hyphen back", ["franco|"], "-{Backspace}prusiano", ["franco-prusiano|"]],
  ["Backspace gives the straight quote back", ["Mide 5|"], '"{Backspace}.', ['Mide 5".|']],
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
  ["three asterisks part the scene", ["Uno.|"], "{Enter}***Dos.", ["Uno.", "***", "Dos.|"]],
  ["after other text they don't", ["Uno|"], "***", ["Uno***|"]],
  ["a page down past a last break stays in the text", ["Uno.|", "***"], "{PageDown}Dos.", ["Uno.", "***", "Dos.|"]],
  ["and so does the way to its start", ["***", "Uno.|"], "{Control>}{Home}{/Control}Cero.", ["Cero.|", "***", "Uno."]],
  ["Backspace gives the asterisks back", ["|"], "***{Backspace}", ["***|"]],
])("%s", async (_rule, before, keys, after) => {
  const editor = openScene(...before);
  await userEvent.keyboard(keys);
  await expect.poll(() => sceneOf(editor)).toEqual(after);
});
