/*
 * Exercises a text long enough to be hung in stretches: edits must keep the blocks in order, keys
 * must reach both ends, and a distant match must scroll into view.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { locateMatch, showMatch } from "./findHighlight";
import { openScene, sceneOf } from "./openScene";

/**
 * 400 blocks, above the 300 from which stretches are used.
 */
const lines = Array.from({ length: 400 }, (_, i) => `—Línea ${i}.`);

test("a long text keeps its order while blocks come and go", async () => {
  const editor = openScene(...lines.with(49, "—Línea 49.|"));
  await userEvent.keyboard("{Enter}a{Enter}b{Control>}z{/Control}");
  editor.view.pasteText(lines.slice(0, 120).join("\n"));
  await userEvent.keyboard("{Shift>}{ArrowUp}{ArrowUp}{/Shift}{Delete}");
  const tops = [...editor.view.dom.children].map((block) => block.getBoundingClientRect().top);
  expect(tops).toEqual(tops.toSorted((a, b) => a - b));
  // As many different heights as blocks: none is missing from the layout or drawn level with
  // another.
  expect(new Set(tops).size).toBe(editor.state.doc.childCount);
});

test("the keys reach all of a long text", async () => {
  const editor = openScene(...lines.with(0, "|—Línea 0."));
  const caret = () => sceneOf(editor).flatMap((line, i) => (line.includes("|") ? [`${i}: ${line}`] : []));
  const isInView = () => {
    const { top, bottom } = editor.view.coordsAtPos(editor.state.selection.head);
    return top >= 0 && bottom <= 600;
  };
  await userEvent.keyboard("{Control>}{End}{/Control}");
  expect(caret()).toEqual(["399: —Línea 399.|"]);
  await expect.poll(isInView).toBe(true);
  await userEvent.keyboard("{Shift>}{Control>}{Home}{/Control}{/Shift}{ArrowRight}{ArrowUp}{End}");
  expect(caret()).toEqual(["398: —Línea 398.|"]);
  // Sixty lines down is more than the 50 blocks of one stretch, so the selection has to cross from
  // one into another.
  await userEvent.keyboard("{Control>}{Home}{/Control}{Shift>}{ArrowDown>60/}{/Shift}");
  expect(caret()).toEqual(["0: |—Línea 0.", "60: |—Línea 60."]);
  await expect.poll(isInView).toBe(true);
});

test("what is found far away comes into view, though the keyboard is elsewhere", () => {
  const editor = openScene(...lines);
  // Without focus, the browser's own handling of the caret cannot be what brings the match into
  // view.
  editor.view.dom.blur();
  const match = locateMatch(editor, "390");
  if (match) showMatch(editor, match);
  expect(Math.abs(editor.view.coordsAtPos(editor.state.selection.head).top - 300)).toBeLessThan(30);
});
