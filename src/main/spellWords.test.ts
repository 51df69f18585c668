/*
 * Checks how raw project names become dictionary words, then how a changed list reaches the
 * dictionary as single additions and removals, recorded in order.
 */
import { expect, test } from "vitest";
import { ProjectSpellWords, sanitizeSpellWords } from "./spellWords";

// Each row holds a rule, the raw input and the words expected. "3PO" fails at its first character,
// "R2" at its second, and 61 letters are one too many.
test.each([
  ["two names in one text", ["Iria, Marlasca"], ["Iria", "Marlasca"]],
  ["a name in dialogue", ["—Quell—", "«¡Ardemar!»"], ["Quell", "Ardemar"]],
  ["hyphens and apostrophes only inside", ["-Kel-Thar'", "d’Arvil"], ["Kel-Thar", "d’Arvil"]],
  ["no single letters, numbers or endless words", ["K", "3PO", "R2", "a".repeat(61)], []],
  ["each once, accents and capitals apart", ["Luna luna Lúna", "Luna"], ["Luna", "luna", "Lúna"]],
  ["only texts", [7, null, ["Iria"], "Quell"], ["Quell"]],
  ["only a list", "Iria", []],
])("%s", (_rule, raw, words) => {
  expect(sanitizeSpellWords(raw)).toEqual(words);
});

test("no more than 5000 words are taken", () => {
  // Digits would be refused, so each number is spelt in letters: 12 gives "acd". All 5001 differ,
  // and only the last is left out.
  const names = Array.from(
    { length: 5001 },
    (_, i) => `a${[...String(i)].map((digit) => "bcdefghijk"[Number(digit)]).join("")}`,
  );
  expect(sanitizeSpellWords(names)).toEqual(names.slice(0, 5000));
});

test("the dictionary hears only of what changed", () => {
  const changes: string[] = [];
  const words = new ProjectSpellWords({
    add: (word) => changes.push(`+${word}`),
    remove: (word) => changes.push(`-${word}`),
  });
  words.set(["Iria", "Quell"]);
  // The same words in another order change nothing. The next list drops Iria before it adds Bruno.
  words.set(["Quell", "Iria"]);
  words.set(["Quell", "Bruno"]);
  expect(changes).toEqual(["+Iria", "+Quell", "-Iria", "+Bruno"]);
});
