/*
 * Runs the editor's commands and keys in a real browser against small scenes and compares the
 * text, marks and return values that result. A bar in a scene string stands for an end of the
 * selection, or for the caret when there is one bar, and sceneOf writes the scene back in the same
 * notation. Block styles and scene breaks come first, then work marks, then glossary terms. Each
 * case opens its own scene, but the steps within a case build on one another.
 */
import { describe, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { clearStyles, currentStyle, setBlockStyles, setStyle, titleStats } from "./blockStyles";
import { applyGlossaryMark, markedEntry, termRange } from "./glossaryTerm";
import { openScene, sceneOf } from "./openScene.fixture";
import { insertSceneBreak } from "./sceneBreak";
import { activeWorkColor, clearWorkMarks, toggleWorkMark } from "./workMarks";

const UNDO = "{Control>}z{/Control}";

describe("kinds of block", () => {
  test("a key gives the selected blocks a style; the same key with AltGr only types", async () => {
    const editor = openScene("Un|o", "***", "D|os", "Tres");
    await userEvent.keyboard("{Control>}{Alt>}2{/Alt}{/Control}");
    expect(sceneOf(editor)).toEqual(["## Un|o", "***", "## D|os", "Tres"]);

    // Windows reports AltGr as Ctrl and Alt held together, so both flags are set here, and
    // modifierAltGraph is what tells this press from the shortcut.
    const press = {
      key: "|",
      code: "Digit1",
      keyCode: 49,
      ctrlKey: true,
      altKey: true,
      modifierAltGraph: true,
      bubbles: true,
    };
    editor.view.dom.dispatchEvent(new KeyboardEvent("keydown", press));
    expect(currentStyle(editor)).toBe("paragraph");
    expect(titleStats(editor)).toEqual({ titles: 0, startsWithTitle: false });
  });

  test("styles are cleared in the selection, or everywhere, in one step", async () => {
    const editor = openScene("# U|no", "Do|s", "> Tres");
    expect(clearStyles(editor)).toBe(1);
    expect(sceneOf(editor)).toEqual(["U|no", "Do|s", "> Tres"]);
    // The arrow collapses the restored selection to its start. With a bare caret the next call
    // clears the whole scene and counts two blocks, the title and the epigraph; a single undo
    // brings both back.
    await userEvent.keyboard(`${UNDO}{ArrowLeft}`);
    expect(clearStyles(editor)).toBe(2);
    await userEvent.keyboard(UNDO);
    expect(sceneOf(editor)).toEqual(["# U|no", "Dos", "> Tres"]);
  });

  test("styles by place change only paragraphs", () => {
    const editor = openScene("Uno|", "# Dos", "Tres", "Cuatro");
    // Blocks 0 and 1 are to become epigraphs and block 2 plain text. Only block 0 changes, hence
    // the count of 1: block 1 is a title already, and block 2 is plain as it stands.
    const entries = [0, 1, 2].map((index) => ({ index, style: index === 2 ? "text" : "epigraph" }));
    expect(setBlockStyles(editor, entries)).toBe(1);
    expect(sceneOf(editor)).toEqual(["> Uno|", "# Dos", "Tres", "Cuatro"]);
    setStyle(editor, "paragraph");
    expect(currentStyle(editor)).toBe("paragraph");
  });

  test("a blank line of the book is none any more once a title follows it", () => {
    const editor = openScene("Uno.|", "", "Dos", "", "Tres");
    for (const start of [6, 13]) editor.view.dispatch(editor.state.tr.setNodeAttribute(start, "keepBlank", true));
    setBlockStyles(editor, [{ index: 2, style: "chapterTitle" }]);
    expect(editor.state.doc.children.map(({ attrs }) => attrs.keepBlank)).toEqual([false, false, false, true, false]);
  });

  // No empty paragraph is left above a break put in at the start, while at the end of the scene a
  // new plain one is made to hold the caret, even after a title.
  test.each([
    ["inside a paragraph", ["Uno|Dos"], ["Uno", "***", "|Dos"]],
    ["at its start", ["|Uno"], ["***", "|Uno"]],
    ["at the end of the scene", ["# Uno|"], ["# Uno", "***", "|"]],
  ])("a scene break %s leaves the caret after it", (_place, before, after) => {
    const editor = openScene(...before);
    insertSceneBreak(editor);
    expect(sceneOf(editor)).toEqual(after);
  });
});

test("a work mark is put on, recoloured and taken off, and needs a selection", () => {
  const editor = openScene("Un |faro| apagado");
  toggleWorkMark(editor, "highlight", "yellow");
  toggleWorkMark(editor, "underline", "blue");
  // Another colour replaces the one of its own kind and leaves the other kind alone; the same
  // colour a second time takes the mark off.
  toggleWorkMark(editor, "highlight", "green");
  expect(["highlight", "underline"].map((kind) => activeWorkColor(editor, kind as "highlight"))).toEqual([
    "green",
    "blue",
  ]);
  toggleWorkMark(editor, "highlight", "green");
  expect(activeWorkColor(editor, "highlight")).toBeNull();
  clearWorkMarks(editor);
  expect(activeWorkColor(editor, "underline")).toBeNull();
  editor.commands.setTextSelection(1);
  expect(toggleWorkMark(editor, "highlight", "green")).toBe(false);
});

// A caret stands for the word it touches, without markers or what lies before a hyphen. A
// selection is taken as it is, with a blank where two paragraphs meet.
test.each([
  ["the word at the caret, after a marker", ["{n}Ar|demar, sí"], "Ardemar"],
  ["a word up to its marker", ["Ardemar|{n}"], "Ardemar"],
  ["the last part of a word with a hyphen", ["mar-d’Or|"], "d’Or"],
  ["a selection over two paragraphs", ["el |mar", "de| plata"], "mar de"],
  ["no blanks", ["el|  |mar"], null],
])("the glossary takes %s", (_rule, before, text) => {
  const editor = openScene(...before);
  const range = termRange(editor);
  expect(range?.text ?? null).toBe(text);
  if (!range) return;
  applyGlossaryMark(editor, range, "viejo");
  expect(applyGlossaryMark(editor, range, "nuevo")).toBe(true);
  expect(markedEntry(editor, range)).toBe("nuevo");
  // The range must still hold the text it was made with; a different text is refused and nothing
  // is marked.
  expect(applyGlossaryMark(editor, { ...range, text: "otro" }, "otro")).toBe(false);
});

test("the blanks selected beside a word are not marked with it", () => {
  const editor = openScene("Sobre| Ardemar |nieva.");
  const range = termRange(editor);
  expect(range && applyGlossaryMark(editor, range, "nuevo")).toBe(true);
  const texts = editor.state.doc.firstChild?.children.map(({ text, marks }) => [text, marks.length]);
  expect(texts).toEqual([
    ["Sobre ", 0],
    ["Ardemar", 2],
    [" nieva.", 0],
  ]);
});

// The second and third cases end with an arrow key because typing over a selection would replace
// the word.
test.each([
  ["at the caret", ["Sobre Ardemar|"], "", false],
  ["selected", ["Sobre |Ardemar|"], "{ArrowRight}", false],
  ["in a thought", ["Sobre Ardemar|"], "{Control>}a{/Control}{Control>}i{/Control}{ArrowRight}", true],
])(
  "what is written behind a word sent to the glossary %s is in italics only like the text around it",
  async (_how, before, keys, isItalic) => {
    const editor = openScene(...before);
    const range = termRange(editor);
    if (range) applyGlossaryMark(editor, range, "nuevo");
    await userEvent.keyboard(`${keys} nieva.`);
    // Text nodes with equal marks are joined, so finding « nieva.» alone also shows that the
    // word's glossary mark did not run on into it, even where both are italic.
    const written = editor.state.doc.lastChild?.lastChild;
    expect(written?.text).toBe(" nieva.");
    expect(written?.marks.map(({ type }) => type.name)).toEqual(isItalic ? ["italic"] : []);
  },
);
