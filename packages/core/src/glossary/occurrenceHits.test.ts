import { expect, test } from "vitest";
import { MemorySearchIndex } from "../text/memorySearchIndex";
import { findPhrases } from "../text/queryMatches";
import { occurrenceHits } from "./occurrenceHits";

test.each([
  ["a form inside a longer one counts once", ["Torre", "Torre Blanca"], "La torre blanca. Otra TORRE.", 2],
  ["never inside a word", ["sol"], "solo girasol sol2 Sol", 1],
  ["any signs or lines between the words", ["San Julián"], "San\nJulian, san - JULIÁN, san y julián", 2],
  ["forms without letters count for nothing", ["—", ""], "— a", 0],
])("%s", (_rule, forms, text, count) => expect(findPhrases(text, forms)).toHaveLength(count));

test("documents come with their exact counts, the fullest first", () => {
  const index = new MemorySearchIndex();
  index.upsert({ id: "a", rev: 1, text: "El faro." });
  index.upsert({ id: "b", rev: 1, text: "Faro, faros y la luz del sur." });
  index.upsert({ id: "c", rev: 1, text: "Los faros." });
  expect(occurrenceHits(index, ["«Faro»", "Luz del Sur", "…"])).toEqual([
    { docId: "b", snippet: "\u0001Faro\u0002, faros y la luz del sur.", matches: 2 },
    { docId: "a", snippet: "El \u0001faro\u0002.", matches: 1 },
  ]);
});
