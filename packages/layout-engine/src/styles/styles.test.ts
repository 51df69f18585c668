import type { ParagraphStyle } from "@marlevo/core";
import { expect, test } from "vitest";
import { bookOf } from "../pages/book.fixture";
import { characterStyleCss } from "./characterStyleCss";
import { deleteCharacterStyle, deleteParagraphStyle } from "./deleteStyle";
import { blankCharacterStyle, blankParagraphStyle, duplicateParagraphStyle } from "./newStyle";
import { resolveStyle } from "./resolveStyle";
import { saveCharacterStyle, saveParagraphStyle } from "./saveStyle";
import { STYLE_IDS } from "./styleIds";
import { ensureOwnPageStyle, paragraphStyleUse, setSemanticStyle } from "./styleUse";

const book = bookOf(1);
const saved = (style: object) =>
  saveParagraphStyle(book, { id: "nuevo", name: "Nuevo", ...style } as ParagraphStyle).styles.paragraphStyles.at(-1);

test.each<[string, object, object]>([
  ["numbers are held within their range", { fontSize: 2, orphans: 9 }, { fontSize: 4, orphans: 5 }],
  ["what is no number, flag or choice goes", { fontSize: "12", bold: 1, align: "top", skew: Number.NaN }, {}],
  ["colours have six digits", { color: "#ABCDEF", dropCapColor: "#abc" }, { color: "#abcdef" }],
  [
    "a rule or border needs a weight",
    { ruleAbove: { color: "#000000" }, ruleBelow: { weight: 0.1, offset: 90 }, border: { weight: 1, padding: 100 } },
    { ruleBelow: { weight: 0.25, offset: 60 }, border: { weight: 1, padding: 60 } },
  ],
  ["a shading needs a colour", { shading: { padding: 3 } }, {}],
  ["unknown fields and blank fonts go", { fontFamily: "  ", layer: 1 }, {}],
  ["a style isn't based on itself", { basedOn: "nuevo" }, {}],
  ["a style isn't based on one that is gone", { basedOn: "otro" }, {}],
  ["names without letters get some", { name: "  " }, { name: "Estilo" }],
  ["names that differ in their case get a number", { name: " cuerpo " }, { name: "cuerpo 2" }],
])("when a style is saved, %s", (_rule, style, result) => {
  expect(saved(style)).toEqual({ id: "nuevo", name: "Nuevo", ...result });
});

test("a style keeps its own name and place, and is never based on one of its heirs", () => {
  const body = { ...(book.styles.paragraphStyles[0] as ParagraphStyle), basedOn: STYLE_IDS.dialogue };
  const [first] = saveParagraphStyle(book, body).styles.paragraphStyles;
  expect(first).toEqual(book.styles.paragraphStyles[0]);
});

test("new styles and copies get names and ids of their own", () => {
  const blank = blankParagraphStyle(book.styles);
  expect(blank).toMatchObject({ name: "Estilo de párrafo", basedOn: STYLE_IDS.body });
  expect(blank.id).toMatch(/^estilo-[0-9a-z]{10}$/);
  expect(blankParagraphStyle(saveParagraphStyle(book, blank).styles).name).toBe("Estilo de párrafo 2");

  const once = duplicateParagraphStyle(book, STYLE_IDS.epigraph);
  const twice = once && duplicateParagraphStyle(once.bundle, STYLE_IDS.epigraph);
  expect(twice?.bundle.styles.paragraphStyles.slice(-2)).toMatchObject([
    { name: "Epígrafe copia", indentLeft: 22 },
    { id: twice?.id, name: "Epígrafe copia 2" },
  ]);
  expect(duplicateParagraphStyle(book, "otro")).toBeNull();
});

test("whatever used a deleted style takes the one it was based on", () => {
  expect(paragraphStyleUse(book, STYLE_IDS.pageNumber)).toEqual({ semantic: [], frames: 1, children: [] });
  const without = deleteParagraphStyle(deleteParagraphStyle(book, STYLE_IDS.pageNumber), STYLE_IDS.epigraph);
  expect(without.masters[0]?.frames[1]?.paragraphStyleId).toBe(STYLE_IDS.body);
  expect(paragraphStyleUse(without, STYLE_IDS.body)).toMatchObject({ semantic: ["paragraph", "epigraph"], frames: 2 });
  expect(without.pages[0]).toBe(book.pages[0]);
  expect(deleteParagraphStyle(book, "otro")).toBe(book);
});

test("a book without its first style keeps the look it had from there, and its last style", () => {
  const without = deleteParagraphStyle(book, STYLE_IDS.body);
  expect(without.styles.semanticMap.paragraph).toBe(STYLE_IDS.dialogue);
  const { paragraphStyles } = without.styles;
  expect(resolveStyle(paragraphStyles, STYLE_IDS.dialogue)).toMatchObject({ fontSize: 10.5, align: "justify" });
  expect(resolveStyle(paragraphStyles, STYLE_IDS.chapterTitle)).toMatchObject({ fontSize: 24, widows: 2 });
  const last = paragraphStyles.reduce((rest, style) => deleteParagraphStyle(rest, style.id), without);
  expect(last.styles.paragraphStyles).toHaveLength(1);
});

test("each kind of text has its style, and a page of its own has one when it is needed", () => {
  expect(setSemanticStyle(book, "dialogue", STYLE_IDS.body).styles.semanticMap.dialogue).toBe(STYLE_IDS.body);
  for (const id of [STYLE_IDS.dialogue, "otro"]) expect(setSemanticStyle(book, "dialogue", id)).toBe(book);
  const ready = ensureOwnPageStyle(book);
  expect(resolveStyle(ready.styles.paragraphStyles, STYLE_IDS.ownPage)).toMatchObject({ pageBreakAfter: true });
  expect(ensureOwnPageStyle(ready)).toBe(ready);
});

test("a character style adds only what it says", () => {
  const styles = [
    { ...blankCharacterStyle(book.styles), id: "a", fontSize: 10.5, italic: true, tracking: 50, color: "#AA0000" },
    { id: "b", name: "Nave", basedOn: "a", italic: false, tracking: -25, smallCaps: true },
  ].reduce(saveCharacterStyle, book).styles;
  expect(characterStyleCss(styles.characterStyles, "b")).toEqual({
    fontSize: "10.5pt",
    fontVariantCaps: "small-caps",
    color: "#aa0000",
    letterSpacing: "-0.025em",
  });
  const without = deleteCharacterStyle({ ...book, styles }, "a");
  expect(characterStyleCss(without.styles.characterStyles, "a")).toBeNull();
  expect(deleteCharacterStyle(without, "a")).toBe(without);
});
