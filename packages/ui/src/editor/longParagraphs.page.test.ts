/*
 * Writes across a seam of a very long paragraph, to show that the seam is only drawn and the text
 * stays one block.
 */
import { TextSelection } from "@tiptap/pm/state";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { openScene } from "./openScene.fixture";

const SENTENCE = "Nadie subía ya al faro. ";

test("a paragraph of many pages is drawn in pieces, and the author writes across them as in one", async () => {
  // 72,000 letters, enough for three seams.
  const text = SENTENCE.repeat(3000);
  const { view } = openScene(text);
  const seams = view.dom.querySelectorAll(".mlv-seam");
  expect(seams.length).toBeGreaterThan(2);
  const seam = view.posAtDOM(seams[1] as Element, 0);
  view.dispatch(view.state.tr.setSelection(TextSelection.create(view.state.doc, seam)));

  await userEvent.keyboard("{ArrowLeft}{ArrowRight}x{Backspace}{Backspace}{Backspace}");
  // Position `seam` is letter `seam - 1` of the text. The first Backspace removes the x, the other
  // two the two letters before the seam.
  await expect.poll(() => view.state.doc.textContent).toBe(text.slice(0, seam - 3) + text.slice(seam - 1));
  await userEvent.keyboard("{ArrowRight},");
  expect(view.state.doc.childCount).toBe(1);
  expect(view.state.doc.textContent).toBe(`${text.slice(0, seam - 3)}${text[seam - 1]},${text.slice(seam)}`);
});
