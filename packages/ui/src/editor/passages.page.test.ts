/*
 * Checks which text an assistant task is given and where its suggestion lands, on a real editor.
 * Positions are document positions, so the second paragraph's text starts two further on than the
 * first one's ends.
 */
import { expect, test } from "vitest";
import { openScene, sceneOf } from "./openScene.fixture";
import { passageFor, replaceFragment } from "./passages";

test("a task gets what is selected, or the caret's paragraph, or the scene to read", () => {
  const editor = openScene("Hola,/mundo|{a}", "Dos");
  // The break is read as a line end, and the marker leaves nothing in the text.
  expect(passageFor(editor, "correct").text).toBe("Hola,\nmundo");
  expect(passageFor(editor, "analyze").text).toBe("Hola,\nmundo\n\nDos");
  editor.commands.setTextSelection({ from: 1, to: 5 });
  expect(passageFor(editor, "analyze")).toEqual({ text: "Hola", range: { from: 1, to: 5 } });
});

const [UNO, DOS, BOTH] = [
  { from: 1, to: 9 },
  { from: 11, to: 19 },
  { from: 1, to: 19 },
];

// A null in the last column means no range comes back and the scene stays as it was. "sal" is
// found once, so the passage does not matter; "mar" is found at 12 and at 16, so the passage has
// to decide, and UNO holds neither while BOTH holds two.
test.each<[string, string, { readonly from: number; readonly to: number }, readonly string[] | null]>([
  ["the only one in the scene, wherever it was found", "sal", DOS, ["miel ay ay", "mar mar"]],
  ["the one in the passage that was read", "mar", UNO, null],
  ["none of two", "mar", BOTH, null],
  ["nor of two that share a letter", "ay ay", BOTH, ["sal miel", "mar mar"]],
  ["what is written otherwise now", "Sal", BOTH, null],
])("a suggestion replaces %s", (_rule, original, within, after) => {
  const editor = openScene("sal ay ay", "mar mar");
  const moved = replaceFragment(editor, { original, replacement: "miel" }, within);
  expect(moved === null).toBe(after === null);
  expect(sceneOf(editor).map((line) => line.replace("|", ""))).toEqual(after ?? ["sal ay ay", "mar mar"]);
});

test("one step takes a suggestion back, and the next is found in the longer passage", () => {
  const editor = openScene("mar mar", "mar|");
  // The passage ended at 8 and loses one letter, 7 becoming 6, so it now ends at 7.
  expect(replaceFragment(editor, { original: "mar mar", replacement: "la mar" }, { from: 1, to: 8 })).toEqual({
    from: 1,
    to: 7,
  });
  // The second paragraph has a "mar" too; the range from the step before singles out the one at 4
  // to 7.
  expect(replaceFragment(editor, { original: "mar", replacement: "" }, { from: 1, to: 7 })).toEqual({ from: 1, to: 4 });
  expect(sceneOf(editor)).toEqual(["la ", "mar|"]);
  editor.commands.undo();
  expect(sceneOf(editor)).toEqual(["la mar", "mar|"]);
});
