import { expect, test } from "vitest";
import { findSpotAgain, lettersAroundSpot } from "./findSpotAgain";

test.each([
  ["after a longer name", ["Ana subió. Ana pensaba en |"], ["Maximiliana subió. Maximiliana pensaba en |"]],
  ["right after the name", ["Ana y Ana| y Ana"], ["Eva y Eva| y Eva"]],
  ["before a name", ["Ana subió. |Ana bajó."], ["Maximiliana subió. |Maximiliana bajó."]],
  ["at the end, when the last words are gone", ["Subió la escalera. Oyó caler|"], ["Subió la escalera.|"]],
  ["below new paragraphs", ["Uno", "D|os", ""], ["Cero", "", "Uno", "D|os", ""]],
  ["in the nearer of two alike", ["—No.", "—Sí.|"], ["—No.", "—No.", "—Sí.|", "—No.", "—Sí."]],
  ["between the same others in a dialogue", ["—Sí.", "—¿Ya?", "—Sí.|"], ["Uno", "—Sí.", "—¿Ya?", "—Sí.|"]],
  ["in the same empty paragraph", ["Uno", "|", "Dos"], ["Cero", "", "Uno", "|", "Dos"]],
  ["in its paragraph, when that was empty", ["Uno", "|"], ["", "|Otro", "Uno"]],
])("a place is found again %s", (_where, before, after) => {
  const textsIn = (lines: readonly string[]) => (index: number) => lines[index]?.replace("|", "") ?? "";
  const caretIn = (lines: readonly string[]) => {
    const block = lines.findIndex((line) => line.includes("|"));
    return { block, offset: lines[block]?.indexOf("|") ?? 0 };
  };
  const spot = caretIn(before);
  const known = { ...spot, ...lettersAroundSpot(textsIn(before), before.length, spot) };
  expect(findSpotAgain(textsIn(after), after.length, known)).toMatchObject(caretIn(after));
});
