import { expect, test } from "vitest";
import { docFrom } from "../scene/docFrom";
import { markedDoc, showMarks } from "../scene/markedDoc.fixture";
import type { SceneContent } from "../scene/sceneContent";
import { italicizeEntries, italicizeTerms, pendingByEntry } from "./italicizeTerms";
import { newGlossaryEntry } from "./newGlossaryEntry";

test.each([
  ["accents and capitals do not matter", "El ALDÁREN y aldarenes", "El /ALDÁREN/ y aldarenes", 1],
  ["what is in italics already does not count", "/Aldáren/ y Aldáren", "/Aldáren/ y /Aldáren/", 1],
  ["a word in italics in part is completed", "/Ald/áren", "/Aldáren/", 1],
  ["bold stays, and a word may be spread over pieces", "a *Ald*áren, Torre", "a */Ald/*/áren/, Torre", 1],
  ["the longest form wins", "la torre – Blanca", "la /torre – Blanca/", 1],
  ["no word spans a marker", "Ald|áren", "Ald|áren", 0],
])("%s", (_rule, before, after, count) => {
  const italicized = italicizeTerms(markedDoc(before), ["Aldáren", "Blanca", "Torre Blanca"]);
  expect(showMarks(italicized.content)).toBe(after);
  expect(italicized.count).toBe(count);
});

test("only paragraphs are touched, at any depth, and what has nothing new stays the very same", () => {
  const quote = { type: "blockquote", content: docFrom("Aldáren").content };
  const content: SceneContent = {
    type: "doc",
    content: [...docFrom("# Aldáren", "## Aldáren", "Nadie").content, quote],
  };
  const once = italicizeTerms(content, ["Aldáren"]);
  expect(once.count).toBe(1);
  expect(once.content.content.map((block, i) => block === content.content[i])).toEqual([true, true, true, false]);
  expect(italicizeTerms(once.content, ["Aldáren"]).content).toBe(once.content);
  expect(italicizeTerms(content, ["…"]).content).toBe(content);
});

test("a place that two entries cover counts for both, and once in the scene", () => {
  const entries = [newGlossaryEntry("Torre Blanca"), newGlossaryEntry("Torre"), newGlossaryEntry("Faro")];
  const content = markedDoc("La torre blanca y la torre. /Faro/");
  expect(pendingByEntry(content, entries).map(({ term, count }) => [term, count])).toEqual([
    ["Torre Blanca", 1],
    ["Torre", 2],
  ]);
  expect(italicizeEntries(content, entries).count).toBe(2);
});
