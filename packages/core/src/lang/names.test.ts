/*
 * Checks the two uses of glossary names: findNameVariants reports near misses in a text, and
 * projectSpellWords collects the words that the speller must accept.
 */
import { expect, test } from "vitest";
import { findRoot } from "../binder/lookups";
import { binderFrom, withFields } from "../binder/outlineText.fixture";
import { newGlossaryEntry } from "../glossary/newGlossaryEntry";
import { findNameVariants } from "./findNameVariants";
import { projectSpellWords } from "./projectSpellWords";

const entries = [
  newGlossaryEntry("Aldáren"),
  { ...newGlossaryEntry("Teodrin"), aliases: ["Teodrim"] },
  newGlossaryEntry("Pedro"),
  newGlossaryEntry("espada"),
  newGlossaryEntry("Ana"),
];

// «Aldaren’» ends at 11 because a name can't end in an apostrophe. «Teodrim» passes as an alias,
// «ALDÁREN» as a name in capitals, «Pero» as a stopword. «Espadas» only comes close to an entry in
// small letters, and «Ama» is shorter than four letters.
test.each([
  ["Vio Aldaren’ y a Aldáren.", ["4-11 Aldaren: Aldáren"]],
  ["Teodrinn, Teodrim y Teodirn.", ["0-8 Teodrinn: Teodrin", "20-27 Teodirn: Teodrin"]],
  ["¡ALDÁREN! Pero nadie vino.", []],
  ["Espadas, aldaren y Ama.", []],
  ["Aldaran", []], // the author said that it is another word
])("%s", (text, expected) => {
  const found = findNameVariants(text, entries, new Set(["Aldaran"]));
  expect(found.map((name) => `${name.from}-${name.to} ${name.found}: ${name.expected}`)).toEqual(expected);
});

test("the speller learns the living words of the glossary and the titles of the fichas", () => {
  const outline = binderFrom("scene F(Brisel Arano) gone");
  const bible = findRoot(outline, "bible").id;
  const deletedAt = "2026-03-01";
  const binder = withFields(withFields(outline, "F", { parentId: bible, deletedAt }), "gone", {
    parentId: bible,
    deletedAt,
  });
  const glossary = [
    { ...newGlossaryEntry("Teodrin"), aliases: ["Arano"] },
    { ...newGlossaryEntry("Faro"), deletedAt },
    { ...newGlossaryEntry("Luz"), mergedInto: "x" },
  ];
  // Glossary words come before titles, and «Arano» stands once, at its first place.
  expect(projectSpellWords(glossary, binder)).toEqual(["Teodrin", "Arano", "Brisel"]);
});
