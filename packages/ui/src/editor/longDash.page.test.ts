import { expect, test } from "vitest";
import { openScene } from "./openScene";

test("no line ends between a dash and its word", () => {
  const text = "—Subió —dijo Inés— y bajó —otra vez—.";
  const { view } = openScene(`${text}|`);
  const page = view.dom.parentElement;
  const lineOf = (letter: number) => view.coordsAtPos(letter + 1, 1).top;
  const torn = new Set<string>();
  for (let widthPx = 160; widthPx < 400; widthPx += 4) {
    page?.style.setProperty("width", `${widthPx}px`);
    for (const { index, 1: pair = "" } of text.matchAll(/(?=(\S—|—\S))/g)) {
      if (lineOf(index) !== lineOf(index + 1)) torn.add(pair);
    }
  }
  expect([...torn]).toEqual([]);
});
