import type { Editor } from "@tiptap/core";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { setDocSearch } from "./docSearch";
import { insertMarker } from "./markers";
import { openScene, sceneOf } from "./openScene.fixture";

const mark = (editor: Editor, query: string) => setDocSearch(editor, { query, matchCase: false, wholeWord: false });

/** As Home does, before the engine tells of it. */
const goHome = (alter: "move" | "extend") => getSelection()?.modify(alter, "backward", "lineboundary");

test("Home counts right after the text got the keyboard", async () => {
  const editor = openScene("Nadie| subía.");
  await new Promise((resolve) => setTimeout(resolve, 30)); // by then the toolkit has seen where the engine put the caret
  await userEvent.keyboard("{Home}a");
  expect(sceneOf(editor)).toEqual(["a|Nadie subía."]);
});

test("what reaches the text before the editor hears of Home leaves the caret there", async () => {
  const editor = openScene("Uno.", "Nadi|e subía.");
  await userEvent.keyboard("{ArrowRight}");
  goHome("move");
  mark(editor, "subía");
  await userEvent.keyboard("a{End}");
  goHome("extend");
  insertMarker(editor, "x", 2);
  await userEvent.keyboard("b");
  expect(sceneOf(editor)).toEqual(["Uno{x}.", "b|"]);
});

test("marks leave the caret at the end of its line, and not at the start of the next", async () => {
  const editor = openScene("Uno.", `|${"Nadie subía ya al faro. ".repeat(9)}`);
  await userEvent.keyboard("{End}");
  await expect.poll(() => editor.state.selection.head).toBeGreaterThan(7);
  mark(editor, "a");
  await userEvent.keyboard("{Home}b");
  expect(sceneOf(editor)[1]).toMatch(/^b\|Nadie/);
});
