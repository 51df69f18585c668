import { expect, test } from "vitest";
import { assignKey, DEFAULT_BINDINGS, keyFromEvent, normalizeBindings } from "./shortcuts";

test("stored keys of any age become sound ones", () => {
  const stored = { characters: "1", glossary: "1", places: "Ñ", maps: "+", "c-ab12": "q", foreign: "z", timeline: 8 };
  const sound = Object.entries(normalizeBindings(stored)).filter(([, key]) => key !== null);
  expect(sound).toEqual([
    ["characters", "1"],
    ["places", "ñ"],
    ["c-ab12", "q"],
  ]);
  expect(normalizeBindings("broken")).toEqual(DEFAULT_BINDINGS);
});

test("a key leads to one place only, and a sign that is no key clears it", () => {
  const taken = assignKey(DEFAULT_BINDINGS, "glossary", "1");
  expect(taken).toMatchObject({ glossary: "1", characters: null, places: "6" });
  expect(assignKey(taken, "glossary", "=")).toMatchObject({ glossary: null, characters: null });
});

test.each([
  [{ code: "KeyQ", key: "a" }, "q"],
  [{ code: "Digit1", key: "&" }, "1"],
  [{ code: "Semicolon", key: "ñ" }, "ñ"],
  [{ code: "ArrowLeft", key: "ArrowLeft" }, null],
])("%j is the key %s", (press, key) => expect(keyFromEvent(press)).toBe(key));
