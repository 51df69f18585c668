import { expect, test } from "vitest";
import { findNode } from "../binder/lookups";
import { binderFrom, withFields } from "../binder/outlineText.fixture";
import { renameNode } from "../binder/renameNode";
import { changedBlocks, withChangedBlocks } from "./changedBlocks";
import { diffContent } from "./diffContent";
import { docFrom } from "./docFrom";
import { mergeContents } from "./mergeContents";
import { migrateContent } from "./migrateContent";
import { missingBlocks } from "./missingBlocks";
import { contentPlainText, nodeText } from "./nodeText";
import type { SceneContent } from "./sceneContent";
import { splitAtTitles } from "./splitAtTitles";
import { titleCandidates, titleFromContent } from "./titles";
import { topLevelNodes } from "./topLevelNodes";
import { withAutoTitle } from "./withAutoTitle";
import { wordsOfContent } from "./wordsOfContent";

const LONG = "Una noche de invierno, cuando el faro llevaba ya tres días apagado, alguien subió la escalera.";

test("a line break parts words, a marker does not, and a block never joins the next", () => {
  const text = (value: string) => ({ type: "text", text: value });
  const content: SceneContent = {
    type: "doc",
    content: [
      {
        type: "paragraph",
        content: [text("Uno"), { type: "hardBreak" }, text("dos"), { type: "noteMarker" }, text("tres")],
      },
      { type: "sceneBreak" },
      { type: "paragraph", content: [text("cuatro")] },
    ],
  };
  expect(contentPlainText(content)).toBe("Uno dostres\ncuatro");
  expect(wordsOfContent(content)).toBe(3);
});

test("a file that holds no document counts as an empty text", () => {
  for (const broken of [null, 7, {}, { content: "x" }, { content: [null, []] }] as unknown as SceneContent[]) {
    expect(contentPlainText(broken)).toBe("");
    expect(wordsOfContent(broken)).toBe(0);
    expect(migrateContent(broken)).toBe(broken);
    expect(titleFromContent(broken)).toBeNull();
    expect(splitAtTitles(broken)).toEqual([]);
    expect(topLevelNodes(broken).filter(Boolean).length).toBeLessThan(2);
  }
  expect(wordsOfContent({ type: "doc", content: [{ type: "text", text: 7 }] } as never)).toBe(0);
});

test("old dialogue becomes a paragraph with its dash", () => {
  const old: SceneContent = { type: "doc", content: [{ ...docFrom("—Hola").content[0], type: "dialogue" }] };
  expect(migrateContent(old)).toEqual(docFrom("—Hola"));
  const current = docFrom("—Hola");
  expect(migrateContent(current)).toBe(current);
});

test.each([
  ["Capítulo 7", "", true],
  ["CAPÍTULO VII. La noche", "", true],
  ["Epílogo.", "", true],
  ["SEGUNDA PARTE: El regreso", "", true],
  ["Segunda parte del botín", "", false],
  ["XII", "—¿Quién anda ahí?", true],
  ["Partes de un barco", "", false],
  ["La noche en que se apagó el faro", LONG, true],
  ["La noche en que se apagó el faro", "Una frase corta", false],
  ["La noche en que se apagó el faro»", LONG, false],
  ["—La noche", LONG, false],
  ["* * *", LONG, false],
  ["a".repeat(81), LONG, false],
])("%s before %s may be a title: %s", (line, next, isCandidate) => {
  expect(titleCandidates(docFrom("Antes.", line, next))).toEqual(isCandidate ? [{ index: 1, text: line }] : []);
});

test("a scene is cut at its titles, and what stands before them has none", () => {
  const content = docFrom("Antes", "# Uno  dos", "a", "#", "b");
  const sections = splitAtTitles(content);
  expect(sections.map((section) => section.title)).toEqual([null, "Uno dos", ""]);
  expect(sections.flatMap((section) => section.content.content)).toEqual(content.content);
  expect(splitAtTitles(docFrom("# Uno", "a"))).toHaveLength(1);
});

test.each([
  [docFrom("Antes", "# Capítulo 4", "## El puerto", "a"), "Capítulo 4 — El puerto"],
  [docFrom("# Capítulo 4", "a", "## El puerto"), "Capítulo 4"],
  [docFrom("#", "# Dos"), null],
  [docFrom(`# ${"a".repeat(130)}`), "a".repeat(120)],
])("a scene is named after its first title (%#)", (content, name) => expect(titleFromContent(content)).toBe(name));

test("a scene follows the title in its text until the author names it", () => {
  const fresh = withFields(binderFrom("a"), "a", { title: "Escena nueva" });
  const named = withAutoTitle(fresh, "a", docFrom("# Uno"));
  expect(findNode(named, "a")).toMatchObject({ title: "Uno", autoTitle: true, rev: 1 });
  expect(findNode(withAutoTitle(named, "a", docFrom("# Dos")), "a").title).toBe("Dos");
  expect(withAutoTitle(named, "a", docFrom("Sin título"))).toBe(named);
  const byHand = renameNode(named, "a", "La huida");
  expect(withAutoTitle(byHand, "a", docFrom("# Dos"))).toBe(byHand);
});

test.each([
  ["one block", "a b c", "a x c", "1 -1 +x"],
  ["a new one among its equals", "a a", "a a a", "2 -0 +a"],
  ["the last ones", "a b c", "a", "1 -2"],
  ["nothing", "a", "a", "1 -0"],
  ["everything", "a b", "c", "0 -2 +c"],
])("of a text that changed in %s only that travels", (_what, before, after, sent) => {
  const blocks = Object.fromEntries(["a", "b", "c", "x"].map((text) => [text, docFrom(text).content[0]]));
  const textFrom = (letters: string) => ({ ...docFrom(), content: letters.split(" ").flatMap((a) => blocks[a] ?? []) });
  const change = changedBlocks(textFrom(before), textFrom(after));
  const written = [change.from, `-${change.removed}`, ...change.blocks.map((block) => `+${nodeText(block)}`)].join(" ");
  expect(written).toBe(sent);
  expect(withChangedBlocks(textFrom(before), change)).toEqual(textFrom(after));
  expect(withChangedBlocks(textFrom("a"), { ...change, from: 2 })).toBeNull();
});

test.each([
  ["what only one of them has", ["a", "b"], ["a", "x", "b", "y"], "x y"],
  ["a line that stands elsewhere too", ["—No.", "a", "b"], ["—No.", "a", "—No.", "b"], "—No."],
  ["not what was written on", ["Nadie subía ya.", "Nunca.", "a"], ["Nadie subía", "a"], ""],
  ["an edited paragraph, whole", ["Nadie subía ya."], ["Nadie subía nunca."], "Nadie subía nunca."],
])("a text lacks %s", (_what, other, text, missing) => {
  expect(
    missingBlocks(docFrom(...other), docFrom(...text))
      .map(nodeText)
      .join(" "),
  ).toBe(missing);
});

test.each([
  ["different paragraphs", "a1 b c", "a b c2", "a1 b c2"],
  ["neighbouring ones", "a1 b c", "a b2 c", "a1 b2 c"],
  ["a new one and an older one", "a b c x", "y a b c", "y a b c x"],
  ["places that lie between each other", "a1 b c3", "a b2 c", "a1 b2 c3"],
  ["the same paragraph", "a1 b c", "a2 b c", null],
  ["the same end", "a b c x", "a b c y", null],
  ["the last paragraph, and after it", "a b c1", "a b c y", null],
  ["a place that is gone on the other side", "a1 b c", "a", null],
])("what two hands wrote in one text, in %s", (_where, ours, theirs, merged) => {
  const text = (words: string) => docFrom(...words.split(" "));
  expect(mergeContents(text("a b c"), text(ours), text(theirs))).toEqual(merged && text(merged));
});

test("an imported text that two hands wrote in is joined, whatever the editor adds to its blocks at the first save", () => {
  const saved = (...lines: readonly string[]): SceneContent => {
    const attrs = (line: string) => ({ keepBlank: false, layoutStyle: line === "b" ? "cita" : null });
    return {
      type: "doc",
      content: docFrom(...lines).content.map((block, i) => ({ ...block, attrs: attrs(lines[i] ?? "") })),
    };
  };
  const [imported, ours, theirs] = [docFrom("a", "c"), saved("a1", "c"), saved("a", "c", "b")];
  const joined = mergeContents(imported, ours, theirs);
  expect(joined?.content.map(nodeText)).toEqual(["a1", "c", "b"]);
  expect(joined?.content.map(({ attrs }) => attrs?.layoutStyle)).toEqual([undefined, undefined, "cita"]);
  expect(diffContent(imported, saved("a", "c")).isSameFormat).toBe(true);
});
