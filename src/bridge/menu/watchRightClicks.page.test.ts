import { Editor } from "@tiptap/core";
import StarterKit from "@tiptap/starter-kit";
import { beforeEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import type { ClickedPlace, ShellEvents } from "../../shared/shellCalls";
import type { Link } from "../link";
import { watchRightClicks } from "./watchRightClicks";

const clicks: ClickedPlace[] = [];
const hear = new Map<string, (payload: never) => void>();
watchRightClicks({
  ask: async (_channel: string, place: ClickedPlace) => clicks.push(place),
  on: (channel: string, listener: (payload: never) => void) => hear.set(channel, listener),
} as unknown as Link);
/**
 * Plays the shell's part. A channel without a listener is passed over in silence.
 */
const tell = <E extends keyof ShellEvents>(channel: E, payload: ShellEvents[E]) =>
  hear.get(channel)?.(payload as never);

beforeEach(() => {
  document.body.innerHTML = `<div style="font: 20px/30px monospace"></div>`;
  // Emptied in place, because the link above keeps pushing into this same array.
  clicks.length = 0;
});

test("a right click puts the editor's caret into the word, and the correction goes where the click was", async () => {
  const editor = new Editor({
    element: document.body.firstElementChild,
    extensions: [StarterKit],
    content: "<p>Nada más.</p><p>Un murcielgo.</p>",
  });
  const element = editor.view.dom.lastElementChild as Element;
  // Letter 5 is the "r" of "murcielgo", so the caret lands at offset 5, inside the word that runs
  // from 3 to 12.
  await rightClick(element, 5);
  expect(clicks).toMatchObject([{ word: "murcielgo", isEditable: true, selectionText: "" }]);
  // The interface builds its entries from the editor's own selection.
  await expect.poll(() => editor.state.selection.$head.parent.textContent).toBe("Un murcielgo.");
  expect(editor.state.selection.$head.parentOffset).toBe(5);

  // This word is not the one clicked, so nothing may change; the final text shows that only the
  // second call took effect.
  tell("shell:correct", { word: "otra", correction: "nada" });
  tell("shell:correct", { word: "murcielgo", correction: "murciélago" });
  await expect.poll(() => editor.getText()).toBe("Nada más.\n\nUn murciélago.");
});

test("a click on a selection keeps it", async () => {
  const text = write("<p contenteditable>Un murcielgo de plata</p>");
  text.focus();
  // From 3 to 15 lies "murcielgo de". That is more than one word, so the word told is empty.
  getSelection()?.setBaseAndExtent(text.firstChild as Text, 3, text.firstChild as Text, 15);
  await rightClick(text, 6);
  expect(clicks).toMatchObject([
    { word: "", selectionText: "murcielgo de", editFlags: { canCut: true, canCopy: true } },
  ]);
});

test.each([
  ["plain text", "<p>Un murcielgo</p>", { isEditable: false, word: "" }],
  ["a field that can only be read", "<input readonly value='Un murcielgo'>", { isEditable: false, word: "" }],
  ["a password", "<input type='password' value='secreto'>", { isEditable: true, word: "", selectionText: "" }],
])("over %s", async (_what, html, expected) => {
  const element = write(html);
  // With everything selected, the password case shows that the secret stays out of selectionText
  // although the field counts as editable.
  if (element instanceof HTMLInputElement) element.select();
  await rightClick(element, 5);
  expect(clicks).toMatchObject([expected]);
});

test("a click that the page keeps for itself is not told", async () => {
  const element = write("<p>Un mapa</p>");
  element.addEventListener("contextmenu", (event) => event.preventDefault());
  await rightClick(element, 2);
  expect(clicks).toEqual([]);
});

function write(html: string): HTMLElement {
  const parent = document.body.firstElementChild as Element;
  parent.innerHTML = html;
  return parent.firstElementChild as HTMLElement;
}

/** On the letter with that number. */
function rightClick(element: Element, letter: number): Promise<void> {
  // A letter is taken to be about 12.04px wide. The extra pixel lands just right of the letter's
  // left edge, so the caret goes before it: letter 5 gives x = 61.2.
  return page.elementLocator(element).click({ button: "right", position: { x: letter * 12.04 + 1, y: 12 } });
}
