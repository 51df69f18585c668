import { expect, test } from "vitest";
import { newGlossaryEntry } from "./newGlossaryEntry";
import { similarEntries } from "./similarEntries";

test.each([
  ["the word itself", "Aldáren", "«Aldáren»", "same"],
  ["other capitals", "Aldáren", "ALDÁREN", "accents"],
  ["an «h» more", "Elena", "Helena", "similar"],
  ["a doubled letter", "Ana", "Anna", "similar"],
  ["two letters swapped", "Teodrin", "Teodirn", "similar"],
  ["two slips in a short word", "Teodrin", "Tiodrim", null],
  ["two slips in a long word", "Montesinos", "Montecinas", "similar"],
  ["a gap of two between short words", "Luna", "Lunera", null],
  ["a slip in three letters", "Sol", "Sal", null],
  ["a word of its own", "Aldáren", "Brisel", null],
])("%s", (_case, term, word, kind) => {
  expect(similarEntries([newGlossaryEntry(term)], word)[0]?.kind ?? null).toBe(kind);
});

test("each entry is named once by its closest form, the closest entries first", () => {
  const entries = [
    newGlossaryEntry("Marena"),
    newGlossaryEntry("Ábrena"),
    { ...newGlossaryEntry("Mareno"), aliases: ["marena"] },
    { ...newGlossaryEntry("Marena"), deletedAt: "2026-03-01" },
    newGlossaryEntry("Marenas"),
    newGlossaryEntry("Harena"),
  ];
  const found = similarEntries(entries, "Marena", 3).map(({ entry, kind, matched }) => [entry.term, kind, matched]);
  expect(found).toEqual([
    ["Marena", "same", "Marena"],
    ["Mareno", "accents", "marena"],
    ["Harena", "similar", "Harena"],
  ]);
});
