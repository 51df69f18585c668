import { expect, test } from "vitest";
import { binderFrom } from "../binder/outlineText";
import { trashNode } from "../binder/trash";
import { MemorySearchIndex } from "./memorySearchIndex";
import { buildFtsQuery, countMatches, makeSnippet } from "./queryMatches";
import { findFirstMatch, parseQuery } from "./searchQuery";
import { toSearchResults } from "./toSearchResults";

test.each([
  ['«Faro» "la torre" dragón', [["faro"], ["la", "torre"]], ["dragon"]],
  ["”hola, mundo« otra", [["hola", "mundo"]], ["otra"]],
  ['la "torre', [], ["la", "torre"]],
  ['"" «…»', [], []],
])("%s is read as phrases and words", (input, phrases, words) => {
  expect(parseQuery(input)).toEqual({ phrases, words });
});

test.each([
  ["El Dragón y los dragones", "dragon", { from: 3, to: 9 }],
  ["El Dragón y los dragones", '"los dragones" dragon', { from: 3, to: 9 }],
  ["la torre", 'la "la torre"', { from: 0, to: 8 }],
  ["la  torre y la\ntorre", '"la torre"', null],
  ["la torre", "«»", null],
])("in %s the first match of %s", (text, query, place) => expect(findFirstMatch(text, query)).toEqual(place));

test("whatever the author types is searched as text", () => {
  expect(buildFtsQuery('faro OR "la torre" NEAR* -x')).toBe('"la torre" AND "faro"* AND "OR"* AND "NEAR"* AND "x"*');
  expect(buildFtsQuery("¿…?")).toBeNull();
});

test("matches are counted from the beginning of a word, and not again inside a phrase", () => {
  const text = "La torre, la Torre\nla torrecilla y el girasol. Cafe\u0301.";
  expect(countMatches(text, "torre")).toBe(3);
  expect(countMatches(text, '"la torre" torre')).toBe(3);
  expect(countMatches(text, "sol café")).toBe(1);
  expect(countMatches(text, "")).toBe(0);
});

test("a snippet is one line with the first match marked as it is written", () => {
  const text = `${"palabra ".repeat(20)}el\nDragón duerme.`;
  expect(makeSnippet(text, "dragon")).toMatch(/^….{39} \u0001Dragón\u0002 duerme\.$/);
});

test("the index in memory finds the scenes that hold every word", () => {
  const index = new MemorySearchIndex();
  index.upsert({ id: "a", rev: 1, text: "El faro" });
  index.upsert({ id: "b", rev: 1, text: "El faro y el faro viejo" });
  index.upsert({ id: "c", rev: 1, text: "El viejo" });
  expect(index.search("FARO").map((hit) => [hit.docId, hit.matches])).toEqual([
    ["b", 2],
    ["a", 1],
  ]);
  expect(index.search("faro viejo").map((hit) => hit.docId)).toEqual(["b"]);
  expect(index.search("…")).toEqual([]);
  index.upsert({ id: "b", rev: 2, text: "Nada" });
  expect(index.search("faro").map((hit) => hit.docId)).toEqual(["a"]);
});

test("results leave out the trash before they are cut to the limit", () => {
  const binder = trashNode(binderFrom("I(a) II(b c d)"), "I");
  const hits = ["a", "nobody", "b", "c", "d"].map((docId) => ({ docId, snippet: "", matches: 1 }));
  const results = toSearchResults(binder, hits, 2);
  expect(results.map((result) => result.path.concat(result.title).join(" / "))).toEqual([
    "Manuscrito / II / b",
    "Manuscrito / II / c",
  ]);
});
