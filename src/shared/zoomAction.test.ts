import { expect, test } from "vitest";
import { zoomActionFor } from "./zoomAction";

test.each([
  ["+", ["Control"], "in"],
  ["=", ["Meta"], "in"],
  ["_", ["Control"], "out"],
  ["0", ["Control"], "reset"],
  ["+", [], undefined],
  ["+", ["Control", "Alt"], undefined],
  ["=", ["Control", "AltGraph"], undefined],
])("%s with %j", (key, held: string[], action) => {
  const getModifierState = (modifier: string) => held.includes(modifier);
  const [ctrlKey, altKey, metaKey] = ["Control", "Alt", "Meta"].map(getModifierState) as [boolean, boolean, boolean];
  expect(zoomActionFor({ key, code: "", ctrlKey, altKey, metaKey, getModifierState })).toBe(action);
});
