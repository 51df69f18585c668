import { expect, test } from "vitest";
import { writesCharacter } from "./writesCharacter";

test.each([
  ["€ with AltGr, which Windows reports as Ctrl and Alt", "KeyE", ["AltGraph", "Control", "Alt"], true],
  ["the dialogue dash by its number", "Numpad0", ["Alt"], true],
  ["Alt and a digit of the upper row", "Digit1", ["Alt"], false],
  ["Ctrl and a digit of the keypad", "Numpad0", ["Control"], false],
  ["Ctrl Alt E", "KeyE", ["Control", "Alt"], false],
])("%s", (_press, code, held, writes) => {
  const getModifierState = (modifier: string) => held.includes(modifier);
  const [ctrlKey, altKey, metaKey] = ["Control", "Alt", "Meta"].map(getModifierState) as [boolean, boolean, boolean];
  expect(writesCharacter({ key: "", code, ctrlKey, altKey, metaKey, getModifierState })).toBe(writes);
});
