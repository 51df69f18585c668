/*
 * Checks which word is found at a caret or selection, and that replacing it behaves like typing.
 * The rich text editor, a plain textarea and a bare editable element are tried in turn. Each test
 * focuses its text and sets the selection before asking, because the lookup starts from the
 * focused element.
 */
import { Editor } from "@tiptap/core";
import StarterKit from "@tiptap/starter-kit";
import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { wordAtCaret } from "./wordAtCaret";

beforeEach(() => document.body.replaceChildren());

test("a correction in the editor is one ordinary change, and one undo takes it back", async () => {
  const element = document.body.appendChild(document.createElement("div"));
  const html = "<p>Vio un <strong>murciel</strong>go en la torre.</p><p>Nada más.</p>";
  const changes: string[] = [];
  const editor = new Editor({ element, extensions: [StarterKit], content: html });
  editor.on("update", () => changes.push(editor.getText()));
  // Position 12 is offset 11 in the paragraph, between "murc" and "iel", inside the bold part.
  editor.commands.focus(12);
  // The lookup reads the page's selection, so the test waits until the editor's caret has arrived
  // there.
  await expect.poll(() => getSelection()?.focusOffset).toBeGreaterThan(0);

  const word = wordAtCaret();
  expect(word?.text).toBe("murcielgo");
  word?.replace("murciélago");
  await expect.poll(() => changes).toEqual(["Vio un murciélago en la torre.\n\nNada más."]);
  // The correction is bold throughout, though only the first part of the word was.
  expect(editor.getHTML()).toContain("<strong>murciélago</strong> en");

  await userEvent.keyboard("{Control>}z{/Control}");
  expect(editor.getHTML()).toBe(html);
});

test.each([
  ["in a word", "una ka|sa vieja", "kasa"],
  ["at its end", "una kasa| vieja", "kasa"],
  ["around a word", "una |kasa| vieja", "kasa"],
  ["around more", "|una kasa| vieja", undefined],
  ["between spaces", "una | vieja", undefined],
])("in a field, with the caret %s", (_where, marked, text) => {
  const field = document.body.appendChild(document.createElement("textarea"));
  field.value = marked.replaceAll("|", "");
  field.focus();
  // With one bar, end falls back to start + 1, and the - 1 below makes it a caret. With two, the
  // second index still counts the first bar: in "una |kasa| vieja" the bars at 4 and 9 select 4 to
  // 8.
  const [start = 0, end = start + 1] = [...marked.matchAll(/\|/g)].map(({ index }) => index);
  field.setSelectionRange(start, end - 1);
  expect(wordAtCaret()?.text).toBe(text);
});

test("a correction in a field can be undone too", () => {
  const field = document.body.appendChild(document.createElement("textarea"));
  field.value = "una kasa vieja";
  field.focus();
  field.setSelectionRange(6, 6);
  wordAtCaret()?.replace("casa");
  expect(field.value).toBe("una casa vieja");
  document.execCommand("undo");
  expect(field.value).toBe("una kasa vieja");
});

test("a text that changed meanwhile is left alone", () => {
  const text = document.body.appendChild(document.createElement("div"));
  text.contentEditable = "true";
  text.textContent = "una kasa";
  text.focus();
  getSelection()?.collapse(text.firstChild, 6);
  const word = wordAtCaret();
  // The old text node is gone, so the remembered range no longer reads "kasa".
  text.textContent = "otra cosa";
  word?.replace("casa");
  expect(text.textContent).toBe("otra cosa");
});
