import { expect, test } from "vitest";
import { findSpotAgain, lettersAround } from "./findSpotAgain";

test.each([
  ["after a longer name", ["Ana subió. Ana pensaba en |"], ["Maximiliana subió. Maximiliana pensaba en |"]],
  ["right after the name", ["Ana y Ana| y Ana"], ["Eva y Eva| y Eva"]],
  ["before a name", ["Ana subió. |Ana bajó."], ["Maximiliana subió. |Maximiliana bajó."]],
  ["below new paragraphs", ["Uno", "D|os", ""], ["Cero", "", "Uno", "D|os", ""]],
  ["in the nearer of two alike", ["—No.", "—Sí.|"], ["—No.", "—No.", "—Sí.|", "—No.", "—Sí."]],
  ["in its paragraph, when that was empty", ["Uno", "|"], ["", "|Otro", "Uno"]],
])("a place is found again %s", (_where, before, after) => {
  const { block, offset, text } = caretIn(before);
  const texts = after.map((line) => line.replace("|", ""));
  const found = findSpotAgain((i) => texts[i] ?? "", texts.length, { block, offset, ...lettersAround(text, offset) });
  const { text: _, ...expected } = caretIn(after);
  expect(found).toMatchObject(expected);
});

function caretIn(lines: readonly string[]) {
  const block = lines.findIndex((line) => line.includes("|"));
  const line = lines[block] ?? "";
  return { block, offset: line.indexOf("|"), text: line.replace("|", "") };
}
