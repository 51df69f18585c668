import { expect, test } from "vitest";
import { openScene } from "./openScene.fixture";

test("bold for many paragraphs is one step, and undone it leaves what was bold before", () => {
  const editor = openScene("Uno dos", ...Array<string>(50).fill("Tres"), "Cuatro|");
  const boldWords = () => [...editor.view.dom.querySelectorAll("strong")].map(({ textContent }) => textContent);
  editor.chain().setTextSelection({ from: 1, to: 4 }).toggleBold().run();
  let steps = 0;
  editor.on("transaction", ({ transaction }) => {
    steps += transaction.steps.length;
  });
  editor.chain().selectAll().toggleBold().run();
  expect([steps, boldWords().length]).toEqual([1, 52]);
  editor.commands.undo();
  expect(boldWords()).toEqual(["Uno"]);
  editor.chain().selectAll().toggleBold().toggleBold().run();
  expect(boldWords()).toEqual([]);
});
