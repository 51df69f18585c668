import { expect, test } from "vitest";
import { docFrom } from "../scene/docFrom";
import { cleanTerm, glossaryKey } from "./cleanTerm";
import { definitionText, isDefined, withDefinition } from "./definition";
import { filterEntries, pendingCount, recentPending, sortEntries, usedCategories } from "./filterEntries";
import type { GlossaryEntry } from "./glossaryEntry";
import { findEntry, resolveEntry } from "./liveEntries";
import { mergeEntries, normalizeAliases } from "./mergeEntries";
import { newGlossaryEntry } from "./newGlossaryEntry";

const now = new Date("2026-03-01T10:00:00.000Z");

test.each([
  ["«¿Aldáren?», ", "Aldáren"],
  ["Torre \n  de\tAldáren…", "Torre de Aldáren"],
  ["O’Brien-Ruiz—", "O’Brien-Ruiz"],
  ["— «…» !", ""],
  ["a".repeat(120), "a".repeat(120)],
  ["a".repeat(121), ""],
])("the word in %j", (selection, term) => expect(cleanTerm(selection)).toBe(term));

test("case, accents and edges do not make another word", () => {
  expect(new Set(["Aldáren", " aldaren,", "ALDÁREN"].map(glossaryKey)).size).toBe(1);
  expect(normalizeAliases("Aldáren", ["ALDAREN", " Faro ", "", "faro", "—"])).toEqual(["Faro"]);
});

test("a word is found by any living form", () => {
  const entries = [
    entry("Brisel", { deletedAt: now.toISOString() }),
    entry("Faro", { aliases: ["Luz del Sur"] }),
    entry("faro", { category: "Lugar" }),
  ];
  expect(findEntry(entries, "«luz del sur»")?.term).toBe("Faro");
  expect(findEntry(entries, "FARO")?.category).toBeUndefined(); // the first of two wins
  expect(findEntry(entries, "Brisel")).toBeNull();
  expect(findEntry(entries, "—")).toBeNull();
});

test("a merged entry gives what the other lacks, and its marks lead to the survivor", () => {
  const a = entry("Aldáren", { aliases: ["la Torre"], bibleNodeId: "ficha" });
  const b = entry("Torre Blanca", {
    aliases: ["La torre", "Blanca"],
    definition: docFrom("Una torre."),
    category: "Lugar",
  });
  const merged = mergeEntries(a, b, now);
  expect(merged?.target).toEqual({
    ...a,
    aliases: ["la Torre", "Torre Blanca", "Blanca"],
    definition: docFrom("Una torre."),
    status: "defined",
    category: "Lugar",
  });
  expect(merged?.source).toEqual({ ...b, mergedInto: a.id, deletedAt: now.toISOString() });
  expect(merged && resolveEntry([merged.source, merged.target], b.id)).toBe(merged?.target);
  // A living word never disappears into a dead one, nor into itself.
  expect(merged && mergeEntries(merged.source, entry("Faro"), now)).toBeNull();
  expect(mergeEntries(a, a, now)).toBeNull();
});

test("chains of merges end", () => {
  const chain = Array.from({ length: 21 }, (_, i) =>
    entry(`w${i}`, { id: `${i}`, ...(i < 20 && { mergedInto: `${i + 1}` }) }),
  );
  expect(resolveEntry(chain, "1")?.id).toBe("20");
  expect(resolveEntry(chain, "0")).toBeNull();
  const circle = [entry("a", { id: "a", mergedInto: "b" }), entry("b", { id: "b", mergedInto: "a" })];
  expect(resolveEntry(circle, "a")).toBeNull();
});

test("a definition needs words", () => {
  const lineBreak = { type: "doc", content: [{ type: "paragraph", content: [{ type: "hardBreak" }] }] } as const;
  expect([null, docFrom(""), docFrom(" "), lineBreak].map(isDefined)).toEqual([false, false, false, false]);
  expect(withDefinition(entry("Faro", { status: "defined" }), lineBreak)).toMatchObject({
    definition: null,
    status: "undefined",
  });
  expect(definitionText(docFrom("Una torre.", "", "Con luz."))).toBe("Una torre.\nCon luz.");
});

test("the lists of the glossary", () => {
  const entries = [
    entry("Zona 10", { createdAt: "2026-01-03", category: " lugar " }),
    entry("zona 2", { createdAt: "2026-01-01", category: "Lugar" }),
    entry("Ñandú", { createdAt: "2026-01-02", category: "Ave" }),
    entry("Águila", { status: "defined", category: "ave" }),
    entry("nube", { createdAt: "2026-01-04", aliases: ["Zónica"] }),
    entry("vieja", { mergedInto: "x", deletedAt: "2026-01-05", category: "Otra" }),
  ];
  const terms = (list: readonly GlossaryEntry[]) => list.map((each) => each.term);
  expect(terms(sortEntries(entries.slice(0, 5)))).toEqual(["Águila", "nube", "Ñandú", "zona 2", "Zona 10"]);
  expect(terms(filterEntries(entries, { query: " ZON " }))).toEqual(["nube", "zona 2", "Zona 10"]);
  expect(terms(filterEntries(entries, { query: "ave", onlyUndefined: true }))).toEqual(["Ñandú"]);
  expect(terms(recentPending(entries))).toEqual(["nube", "Zona 10", "Ñandú", "zona 2"]);
  expect(pendingCount(entries)).toBe(4);
  expect(usedCategories(entries)).toEqual(["Ave", "lugar"]);
});

function entry(term: string, fields: Partial<GlossaryEntry> = {}): GlossaryEntry {
  return { ...newGlossaryEntry(term, undefined, now), ...fields };
}
