/*
 * Checks in a real browser that a dash stays on the line of its word, and that an accented letter
 * composed with a dead key lands correctly in several situations.
 */
import { expect, test } from "vitest";
import { cdp, userEvent } from "vitest/browser";
import { openScene, sceneOf } from "./openScene.fixture";

test("no line ends between a dash and its word", () => {
  const text = "—Subió —dijo Inés— y bajó —otra vez—.";
  const { view } = openScene(`${text}|`);
  const page = view.dom.parentElement;
  // Letter 0 stands at position 1, after the paragraph's opening. Side 1 measures with the letter
  // that follows, not the end of the line before.
  const lineOf = (letter: number) => view.coordsAtPos(letter + 1, 1).top;
  const torn = new Set<string>();
  for (let widthPx = 160; widthPx < 400; widthPx += 4) {
    page?.style.setProperty("width", `${widthPx}px`);
    // The lookahead consumes nothing, so pairs may overlap: "vez—." yields both "z—" and "—.".
    for (const { index, 1: pair = "" } of text.matchAll(/(?=(\S—|—\S))/g)) {
      if (lineOf(index) !== lineOf(index + 1)) torn.add(pair);
    }
  }
  expect([...torn]).toEqual([]);
});

test.each([
  ["one removed before a dash", ["Uno", "E|—"], "{Backspace}", ["Uno", "É|—"]],
  ["a selected speech", ["Uno", "|—Hola. Dos"], "{Shift>}{ArrowRight>5/}{/Shift}", ["Uno", "É|. Dos"]],
  ["the whole scene", ["Uno|", "***"], "{Control>}a{/Control}", ["É|"]],
  ["nothing after a last scene break", ["Uno|", "***"], "{ArrowDown}", ["Uno", "***", "É|"]],
])("a letter with an accent takes the place of %s", async (_what, before, keys, after) => {
  const editor = openScene(...before);
  const keyboard = cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
  await userEvent.keyboard(keys);
  // Composes the accent first and then replaces it with the finished letter, as a dead key does.
  await keyboard.send("Input.imeSetComposition", { text: "´", selectionStart: 1, selectionEnd: 1 });
  await keyboard.send("Input.insertText", { text: "É" });
  await expect.poll(() => sceneOf(editor)).toEqual(after);
});
