/*
 * Follows a query from its parsing to the list of found scenes: quoted phrases and loose words,
 * the sense in which a text matches, the marked snippet, the ranking in memory and the join with
 * the outline. Queries and texts are written with capitals, accents and line breaks, since folding
 * has to see through them.
 */
import { expect, test } from "vitest";
import { binderFrom } from "../binder/outlineText.fixture";
import { trashNode } from "../binder/trash";
import { MemorySearchIndex } from "./memorySearchIndex";
import { findQuery, searchedLine, snippetOf } from "./queryMatches";
import { parseQuery } from "./searchQuery";
import { toFoundScenes } from "./toSearchResults";

test.each([
  ['«Faro» "la torre" dragón', [["faro"], ["la", "torre"]], ["dragon"]],
  ["”hola, mundo« otra", [["hola", "mundo"]], ["otra"]],
  ['la "torre', [], ["la", "torre"]],
  ['"" «…»', [], []],
])("%s is read as phrases and words", (input, phrases, words) => {
  // A quotation mark that is never closed makes no phrase, and its words are looked for singly.
  expect(parseQuery(input)).toEqual({ phrases, words });
});

test.each([
  ["all of it as one phrase", "Los molinos. De los molinos,\nde viento", "molinos de viento", ["molinos,\nde viento"]],
  ["a phrase that is still being typed", "molinos de viento", "molinos de vi", ["molinos de vi"]],
  [
    "its longest word, where they lie apart",
    "Viento de molinos y molinos",
    "molinos de viento",
    ["molinos", "molinos"],
  ],
  ["whole words before beginnings", "Mañana Anabel y Ana", "ana", ["Ana"]],
  ["beginnings, where there is no more", "Soldado, girasol", "sol", ["Sol"]],
  ["quoted phrases whole", "La torre, la torrecilla", '"la torre" l', ["La torre"]],
  ["«ñ» apart from «n»", "Una uña", "uña", ["uña"]],
  ["nothing, where a word is missing", "El faro", "faro viejo", []],
  ["nothing without words", "¿…?", "«»", []],
])("a query finds %s", (_rule, text, query, found) => {
  // No match gives null, which counts here as an empty list.
  const places = findQuery(text, query)?.places ?? [];
  // The places were found in the folded text, yet cut the original rightly, because that fold
  // keeps every length.
  expect(places.map(({ from, to }) => text.slice(from, to))).toEqual(found);
});

test("a page that is pasted is looked for by its beginning, up to a whole word", () => {
  const page = "una palabra ".repeat(40);
  // The page has 480 characters and the query is cut to 300, which is 25 times "una palabra ". Its
  // last word ends at 299, before the blank, and the 30 words left over are too few for a second
  // match.
  expect(findQuery(page, page)?.places).toEqual([{ from: 0, to: 299 }]);
});

test("a snippet is one line of whole words with the first match marked as it is written", () => {
  const text = `${"palabra ".repeat(20)}el\nDragón duerme.`;
  const line = searchedLine(text);
  // The match starts at 163, so its context starts at 123, inside a "palabra"; that half word is
  // dropped and four whole ones remain.
  const snippet = snippetOf(line, findQuery(line, "dragon")?.places[0]);
  expect(snippet).toBe("…palabra palabra palabra palabra el \u0001Dragón\u0002 duerme.");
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
  // The same id again replaces the text, so the old words of "b" are no longer found.
  index.upsert({ id: "b", rev: 2, text: "Nada" });
  expect(index.search("faro").map((hit) => hit.docId)).toEqual(["a"]);
});

test("the trash is neither listed nor counted, and of many scenes only the best are listed", () => {
  const names = Array.from({ length: 60 }, (_, index) => `b${index}`);
  const binder = trashNode(binderFrom(`I(a) II(${names.join(" ")})`), "I");
  // "a" lies in the trash and "nobody" is not in the outline. Both stand first, so they would take
  // up two of the 50 listed places if the list were cut before they are left out.
  const hits = ["a", "nobody", ...names].map((docId) => ({ docId, snippet: "", matches: 1 }));
  const { results, scenes } = toFoundScenes(binder, hits);
  expect([results.length, scenes]).toEqual([50, 60]);
  expect(results[0]).toMatchObject({ title: "b0", path: ["Manuscrito", "II"] });
});
