import type { ParagraphStyle } from "@marlevo/core";
import { expect, test } from "vitest";
import { bookOf } from "../pages/book.fixture";
import type { InlineRun, ManuscriptBlock } from "../source/manuscriptSource";
import { saveCharacterStyle } from "../styles/saveStyle";
import { STYLE_IDS } from "../styles/styleIds";
import type { FlowOffset } from "../text/textOffset";
import { blockCss } from "./blockCss";
import { dropCapCss, splitDropCap } from "./dropCap";
import { NUMBER_WITH_UNIT } from "./numberWithUnit";
import { prepareBlocks, sameBlock } from "./prepareBlocks";
import type { PreparedBlock } from "./preparedBlock";
import { type Inline, sliceContent } from "./sliceContent";
import { type HyphenOptions, softHyphenate } from "./softHyphenate";

const book = bookOf(0);
const shown = (text: string) => text.replaceAll("\u00AD", "-").replaceAll("\u200B", "|");

test.each<[string, string, string, HyphenOptions?]>([
  ["no letter stands alone at a line's end or beginning", "ahora aéreo oía todo", "aho-ra aé-reo oía todo"],
  ["names stay whole, and so does a word that opens a sentence", "Tomás dijo adiós a Inés", "Tomás dijo adiós a Inés"],
  ["the last word stays whole", "camino camino.", "ca-mino camino."],
  [
    "addresses stay whole, as a hyphen would make others of them",
    "mira www.camino.com o ana@camino.es y el/camino fin",
    "mira www.camino.com o ana@camino.es y el/ca-mino fin",
  ],
  [
    "a long one ends its line between its parts, without a hyphen",
    "mira https://el-camino.es/mapa_del_camino?paso=camino. Fin",
    "mira https://|el|-camino|.es/|mapa_|del_|camino?|paso=|camino. Fin",
  ],
  ["words in capitals may be allowed to part", "CAPÍTULO Camino fin", "CA-PÍ-TU-LO Camino fin", { allowCaps: true }],
  [
    "the author may ask for more letters",
    "perro pelota oscuro fin",
    "perro pelo-ta oscu-ro fin",
    { minLeft: 4, minWord: 6 },
  ],
])("%s", (_rule, text, parted, options) => {
  const hyphenated = softHyphenate(text, options);
  expect(shown(hyphenated)).toBe(parted);
  expect(hyphenated.replace(/[\u00AD\u200B]/g, "")).toBe(text);
});

const block = (
  type: ManuscriptBlock["type"],
  text: string | readonly InlineRun[],
  styleId?: string,
): ManuscriptBlock => ({
  id: `${type}#${text.length}`,
  type,
  text: typeof text === "string" ? [{ text }] : text,
  ...(styleId && { styleId }),
});
const prepare = (blocks: readonly ManuscriptBlock[], styles = book.styles) =>
  prepareBlocks({ schemaVersion: 1, storyId: "s", blocks }, styles);

test("every block gets its style, its line and its indent", () => {
  const blocks = [
    block("paragraph", "Primero"),
    block("chapterTitle", "Uno"),
    block("paragraph", "Tras el título", "borrado"),
    block("dialogue", "—Hola"),
    { id: "a#4", type: "sceneBreak" as const },
    block("paragraph", [], STYLE_IDS.epigraph),
  ];
  expect(prepare(blocks).map(({ text, style, indentFirst }) => [text, style.name, indentFirst])).toEqual([
    ["Primero", "Cuerpo", true],
    ["Uno", "Título de capítulo", false],
    ["Tras el título", "Cuerpo", false],
    ["—Hola", "Diálogo", true],
    ["* * *", "Separador de escena", false],
    ["\u200B", "Epígrafe", false],
  ]);
  const hanging = book.styles.paragraphStyles.map((style) => ({ ...style, firstLineIndent: -5 }));
  expect(prepare(blocks, { ...book.styles, paragraphStyles: hanging }).every((it) => it.indentFirst)).toBe(true);
  expect(prepare(blocks, { ...book.styles, paragraphStyles: [] })).toEqual([]);
});

test("running text alone inherits a large first letter", () => {
  const paragraphStyles = book.styles.paragraphStyles.map((style) =>
    style.id === STYLE_IDS.body ? { ...style, dropCapLines: 3 } : style,
  );
  const types = ["paragraph", "dialogue", "chapterTitle", "epigraph"] as const;
  const prepared = prepare(
    types.map((type) => block(type, "Uno")),
    { ...book.styles, paragraphStyles },
  );
  expect(prepared.map(({ style }) => style.dropCapLines)).toEqual([3, 3, 0, 0]);
});

test("a block stays the same object until it changes, and looks the same under another id", () => {
  const [first, second] = [block("paragraph", "uno"), block("paragraph", "otro")];
  const [before, after] = [prepare([first, second]), prepare([first, block("paragraph", "distinto")])];
  expect(after[0]).toBe(before[0]);
  const [renamed] = prepare([{ ...first, id: "a#9" }]);
  expect(sameBlock(renamed as PreparedBlock, before[0] as PreparedBlock)).toBe(true);
  expect(sameBlock(after[1] as PreparedBlock, before[1] as PreparedBlock)).toBe(false);
});

test("a paragraph loses its indent when the one before becomes a title, and gets it back", () => {
  const [first, ...others] = ["uno", "dos", "tres"].map((text) => block("paragraph", text));
  const indents = (type: "chapterTitle" | "paragraph") =>
    prepare([block(type, first?.text ?? ""), ...others]).map(({ indentFirst }) => indentFirst);
  expect([indents("paragraph"), indents("chapterTitle"), indents("paragraph")]).toEqual([
    [true, true, true],
    [false, false, true],
    [true, true, true],
  ]);
});

test("a word that changes its look inside parts as a whole", () => {
  const styles = saveCharacterStyle(book, { id: "nave", name: "Nave", smallCaps: true }).styles;
  const runs = [
    { text: "cami", italic: true as const },
    { text: "nando ", charStyle: "nave" },
    { text: "ya", charStyle: "no" },
  ];
  const [prepared] = prepare([block("paragraph", runs)], styles);
  expect(prepared?.runs.map(({ text }) => shown(text))).toEqual(["ca-mi", "-nan-do ", "ya"]);
  expect(prepared?.charCss).toEqual({ nave: { fontVariantCaps: "small-caps" } });
});

const style = { id: "a", name: "A", spaceBefore: 12, spaceAfter: 6, firstLineIndent: 5 };
test.each<[string, Partial<ParagraphStyle>, Parameters<typeof blockCss>[1], object]>([
  ["has its spaces around it", {}, {}, { marginTop: "12pt", marginBottom: "6pt", textIndent: "5mm" }],
  ["loses the space above at the top of a page", {}, { atTop: true }, { marginTop: undefined }],
  [
    "keeps it there when it asked for the page",
    { pageBreakBefore: true },
    { atTop: true },
    { marginTop: undefined, paddingTop: "12pt", breakBefore: "column" },
  ],
  [
    "has padding, borders and spaces only at its ends",
    { border: { weight: 1, padding: 4 }, shading: { color: "#eeeeee", padding: 2 }, balanceLines: true },
    { first: false, last: false },
    {
      paddingTop: "0",
      paddingBottom: "0",
      borderTop: undefined,
      marginTop: undefined,
      textIndent: "0",
      textWrap: undefined,
    },
  ],
  [
    "has a rule in place of its border",
    { border: { weight: 1 }, ruleAbove: { weight: 2, color: "#aa0000", offset: 3 } },
    {},
    { borderTop: "2pt solid #aa0000", borderBottom: "1pt solid currentColor", paddingTop: "3pt" },
  ],
  [
    "hangs back to the edge of the text",
    { firstLineIndent: -8 },
    {},
    { textIndent: "-8mm", paddingLeft: "calc(0pt + 8mm)" },
  ],
  [
    "ends its page though it would keep with the next",
    { keepWithNext: true, pageBreakAfter: true },
    {},
    { breakAfter: "column" },
  ],
  ["leans by its own angle", { italic: true, skew: 10 }, {}, { fontStyle: "oblique 10deg" }],
  ["has tighter spaces", { wordSpacing: 50 }, {}, { wordSpacing: "-0.125em" }],
])("a block %s", (_rule, change, part, css) => {
  const drawn = blockCss({ ...style, ...change }, part);
  expect(Object.fromEntries(Object.keys(css).map((property) => [property, drawn[property]]))).toEqual(css);
});

test.each([
  ["—¿Quién", 1, "—¿", "Q", "uién"],
  [" En un", 1, "", "E", "n un"],
  ["En\u00ADtonces", 3, "", "En\u00ADt", "onces"],
  ["Yo fui", 3, "", "Yo", " fui"],
])("before the drop cap of %j with %i letters stands %j in the size of the text", (text, chars, signs, cap, rest) => {
  const split = splitDropCap([{ text: text.slice(0, 2), bold: true }, { text: text.slice(2) }], chars);
  const join = (runs: readonly InlineRun[] = []) => runs.map((run) => run.text).join("");
  expect([join(split?.signs), join(split?.cap), join(split?.rest)]).toEqual([signs, cap, rest]);
  expect(splitDropCap([{ text: "* * *" }], chars)).toBeNull();
});

test("below a drop cap with a tail a line stays free", () => {
  const [low, high] = ["Q", "E"].map(
    (text) => dropCapCss({ ...style, lineHeight: 14, dropCapLines: 3 }, [{ text }])?.box,
  );
  expect([low?.height, high?.height]).toEqual(["56pt", "42pt"]);
});

test("no sign is added to an address that a reader would copy with it, or see", () => {
  const text = "ve a https://\u200Bmapa/\u200Bcamino y ca\u00ADmina";
  const prepared: PreparedBlock = { id: "a", type: "paragraph", runs: [{ text }], text, style, indentFirst: true };
  const parting = { css: { lineHeight: "0", hyphenateCharacter: '""' }, children: ["\u00AD"] };
  const content = sliceContent({ block: prepared, start: 0 as FlowOffset, end: text.length as FlowOffset });
  expect(content).toEqual(["ve a https://", parting, "mapa/", parting, "camino y ca\u00ADmina"]);
});

test("no line ends between a number and its unit, or within a number", () => {
  const kept = "a 1.500 km, un 3 % de 12 000 kg a las 12:30 h, 5 m² y 8 °C".match(NUMBER_WITH_UNIT);
  expect(kept).toEqual(["0 k", "3 %", "2 0", "0 k", "0 h", "5 m", "8 °"]);
  expect("los 3 hombres, 2 minutos, 9 mil, 4 5 y 7 saltos".match(NUMBER_WITH_UNIT)).toBeNull();
});

test("what is drawn of a block has its very letters, keeps dashes with their words and shows a hyphen at the page's end", () => {
  const text = "sin \u{1F56F}—dijo—, -si gana- que ca\u00ADmino";
  const prepared: PreparedBlock = { id: "a", type: "paragraph", runs: [{ text }], text, style, indentFirst: true };
  const end = (text.indexOf("\u00AD") + 1) as FlowOffset;
  const content = sliceContent({ block: prepared, start: 0 as FlowOffset, end });
  const textOf = (inline: Inline): string =>
    typeof inline === "string" ? inline : inline.children.map(textOf).join("");
  expect(content.map(textOf)).toEqual(["sin ", "\u{1F56F}—d", "ij", "o—,", " ", "-s", "i gana- que ca", "-"]);
  expect(content[1]).toMatchObject({ css: { whiteSpace: "nowrap" } });
  expect(content.at(-1)).toMatchObject({ css: { letterSpacing: "0" } });
});
