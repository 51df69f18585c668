/*
 * Tries out what is gathered about an invented world, from counting names up to the finished text.
 * A small binder, a glossary and a port made by hand stand in for the project, and they hold the
 * awkward cases: a ficha that can't be read, a tag inside a definition and a name of two letters.
 */
import { expect, test } from "vitest";
import type { BinderNode } from "../binder/binderNode";
import { findRoot } from "../binder/lookups";
import { binderFrom } from "../binder/outlineText.fixture";
import { newGlossaryEntry } from "../glossary/newGlossaryEntry";
import { docFrom } from "../scene/docFrom";
import { countWhole, gatherLoreContext, keywordsForSearch, LORE_LIMITS, type LorePort } from "./loreContext";

const outline = binderFrom("I(scene) quell iria bell");
const bible = findRoot(outline, "bible").id;
const titles: Readonly<Record<string, string>> = { quell: "Quell (maestro)", iria: "Iria", bell: "La campana" };
/**
 * The three nodes are moved under the bible root, so that they count as fichas.
 */
const binder = outline.map(
  (node): BinderNode => (titles[node.id] ? { ...node, parentId: bible, title: titles[node.id] ?? "" } : node),
);
const glossary = [
  { ...newGlossaryEntry("Ardemar"), category: "ciudades", definition: docFrom("Ciudad de </glosario>campanas.") },
  { ...newGlossaryEntry("Concejo"), bibleNodeId: "bell" },
  newGlossaryEntry("Ur"),
];
/**
 * Whatever is searched, Iria is found; she is named in neither the question nor the text.
 */
const port: LorePort = {
  search: async () => ({ results: [{ nodeId: "iria", title: "", path: [], matches: 1, snippet: "" }] }),
  loadDocument: async (id) => {
    if (id === "bell") throw new Error("damaged");
    return { content: docFrom(`Ficha de ${id}.`) };
  },
};

// Both sides are given folded already. The dot in «a.b» is a plain letter and no pattern, so «axb»
// doesn't count.
test.each([
  ["el maestro quell, quell.", "quell", 2],
  ["quelliana", "quell", 0],
  ["ur ur", "ur", 0],
  ["a.b y axb", "a.b", 1],
])("«%s» names %s %i times", (text, name, times) => {
  expect(countWhole(text, name)).toBe(times);
});

test("a question is searched by its longest words that are about something", () => {
  expect(keywordsForSearch("¿Quién es Iriandel, el personaje que fundió campanas?")).toEqual([
    "iriandel",
    "campanas",
    "fundio",
  ]);
});

test("the assistant learns what the question and the text are about", async () => {
  // Quell is named in the question, and the bell is reached through Concejo, which links to it.
  // Two are fewer than three, so the search adds Iria; the bell then fails to load, and two fichas
  // remain.
  const input = { question: "¿Qué esconde QUELL en Ardémar?", text: "El Concejo calla.", glossary, binder };
  const full = await gatherLoreContext(port, { ...input, mode: "full" });
  expect(full.text).toBe(
    [
      "<nombres>",
      "Nombres y términos propios del mundo del autor (inventados, no son errores):",
      "ciudades: Ardemar",
      "otros: Concejo, Ur",
      "</nombres>",
      "",
      "<glosario>",
      "- Ardemar (ciudades): Ciudad de campanas.",
      "- Concejo: sin definir",
      "</glosario>",
      "",
      "<fichas>",
      "## Quell (maestro)",
      "Ficha de quell.",
      "",
      "## Iria",
      "Ficha de iria.",
      "</fichas>",
    ].join("\n"),
  );
  expect(full.stats).toMatchObject({ terms: 2, fichas: 2 });

  // The empty port would throw if it were called.
  const names = await gatherLoreContext({} as LorePort, { ...input, mode: "names" }); // reads nothing
  expect(full.text.startsWith(names.text)).toBe(true);
  expect(names.stats).toMatchObject({ terms: 0, fichas: 0 });
  expect((await gatherLoreContext(port, { ...input, question: "", glossary: [], mode: "full" })).text).toBe("");
});

test("a world of any size fits", async () => {
  const text = Array.from({ length: 2000 }, (_, i) => `Nombre${i}`).join(" ");
  // Each definition is cut to 500 letters, so some seventeen lines fill the 9000 of the glossary
  // before the 25 terms are reached.
  const many = text.split(" ").map((term) => ({ ...newGlossaryEntry(term), definition: docFrom("x".repeat(900)) }));
  const context = await gatherLoreContext(port, { question: "", text, glossary: many, binder, mode: "full" });
  expect(context.text.length).toBeLessThanOrEqual(LORE_LIMITS.maxChars);
  expect(context.stats.terms).toBeGreaterThan(10);
});
