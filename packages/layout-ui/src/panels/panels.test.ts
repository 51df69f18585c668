/*
 * Checks the plain functions behind the panels without rendering anything: short titles, draft
 * fields, style summaries and the font list. Expected texts contain label keys, because
 * styleLabels answers with them.
 */
import { createLayoutBundle, resolveStyle, STYLE_IDS } from "@marlevo/layout-engine";
import { expect, test } from "vitest";
import { fontChoices } from "./fontChoices";
import { styleLabels } from "./labels.fixture";
import { shortTitle } from "./shortTitle";
import { isOfNothing, type StyleDraft, withField } from "./styleDraft";
import { styleSummary } from "./styleSummary";

test.each([
  ["Capítulo 7", "Cap. 7"],
  ["CAPÍTULO  iv: La huida", "Cap. IV"],
  ["Cap.3", "Cap. 3"],
  ["Parte II", "Parte II"],
  ["Book 2", "Libro 2"],
  ["Epílogo", "Epílogo"],
  ["Interludio", "Interlud…"],
  ["Capítulo 12a", "Capítulo…"],
  ["Partió al alba", "Partió a…"],
  ["Capicúa", "Capicúa"],
])("«%s» is «%s» on a small page", (title, short) => {
  // "Capítulo 12a" is no numbered chapter, as a letter follows the digits, so it is cut to eight
  // letters and an ellipsis. "Partió" fails likewise: "Part" and the numeral "i" are followed by
  // "ó".
  expect(shortTitle(title)).toBe(short);
});

test("a rule lives by its weight, and a shading by its colour", () => {
  const blank: StyleDraft = { id: "a", name: "A" };
  const ruled = withField(withField(blank, "ruleAbove.weight", 1), "ruleAbove.offset", 3);
  expect(ruled.ruleAbove).toEqual({ weight: 1, offset: 3 });
  // Without its weight the rule goes as a whole, offset included.
  expect(withField(ruled, "ruleAbove.weight", undefined)).toEqual(blank);
  expect(isOfNothing(blank, "ruleAbove.offset")).toBe(true);
  // A main field such as the shading's colour is never "of nothing", since setting it creates the
  // shading.
  expect([isOfNothing(ruled, "ruleAbove.offset"), isOfNothing(blank, "shading.color")]).toEqual([false, false]);
});

test("a style is told in a line as it is drawn", () => {
  const { paragraphStyles } = createLayoutBundle({ id: "libro" }).styles;
  const body = resolveStyle(paragraphStyles, STYLE_IDS.body) ?? {};
  expect(styleSummary(body, body, "paragraph", styleLabels)).toBe(
    "Minion Pro · 10,5/12,7 pt · alignJustify · indentFirst 10 mm · cathyphen",
  );
  const ship = { id: "a", name: "Nave", fontSize: 12, underline: true, color: "#aa3300" };
  expect(styleSummary(ship, ship, "character", styleLabels)).toBe("12 pt · underline · #aa3300");
  const blank = { id: "a", name: "Nada" };
  expect(styleSummary(blank, blank, "paragraph", styleLabels)).toBe("summaryEmpty");
  // Being based on another style is enough to avoid "summaryEmpty", and the inherited spaceBefore
  // is not told.
  expect(styleSummary({ ...blank, basedOn: "b" }, { ...blank, spaceBefore: 3 }, "paragraph", styleLabels)).toBe("");
});

test("a font of the project stands in the list once, among the project's", () => {
  const lora = { id: "a", name: "Lora.ttf", family: "lora", weight: 400, italic: false };
  // "Lora" and "lora" count as one family, and the project's entry wins because it comes first.
  const choices = fontChoices([lora], ["Garamond", "Lora"]);
  expect(choices.filter(({ family }) => family.toLowerCase() === "lora")).toEqual([
    { family: "lora", group: "project" },
  ]);
  expect(choices.filter(({ family }) => family.includes("Garamond")).map(({ group }) => group)).toEqual([
    "book",
    "book",
    "system",
  ]);
});
