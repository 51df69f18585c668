import type { ParagraphStyle } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import {
  addFrame,
  createLayoutBundle,
  type Flow,
  type FrameView,
  flowPlan,
  framesOnPage,
  type ManuscriptBlock,
  pageGeometry,
  prepareBlocks,
  reconcilePages,
  SOFT_HYPHEN,
} from "@marlevo/layout-engine";
import { expect, test } from "vitest";
import { loadFontsOf } from "../fonts/loadFontsOf";
import { PageSheet } from "../pages/PageSheet";
import { PageView } from "../pages/PageView";
import { linesOf } from "../text/linesOf.fixture";
import { textNodesOf } from "../text/textNodes";
import { fillFramesAsShown } from "./fillFrames";
import { measureFlow } from "./measureFlow";

const SENTENCE =
  `En un lugar de la Mancha —de cuyo nombre no quiero acordarme—, no ha mucho tiempo que vivía un hidalgo de los
  de lanza en astillero, adarga antigua, rocín flaco y galgo corredor…pero desafortunadamente desacostumbrado. `.replace(
    /\s+/g,
    " ",
  );
/** Longer than a line. */
const CRY = `¡N${"o".repeat(200)}! `;
const ADDRESS = "https://es.ejemplo.org/mapa_de_la_mancha/lugares-de-un-hidalgo?camino=largo&paso=corto ";
const VERSES = "quien guarda la luz no duerme,\nquien duerme no ve la mar;\n".repeat(9);

const LOOKS: Readonly<Record<string, Partial<ParagraphStyle>>> = {
  plain: {},
  shaded: { shading: { color: "#eeeeee", padding: 10 }, border: { weight: 1, padding: 3 } },
  capital: { dropCapLines: 3 },
  hanging: { firstLineIndent: -8 },
  balanced: { balanceLines: true, align: "left" },
  spaced: { tracking: 60 },
  loose: { lineHeight: 17, wordSpacing: 120, spaceBefore: 9, spaceAfter: 4 },
  last: { alignLast: "center", caseMode: "smallCaps" },
};

const ids = Object.keys(LOOKS);
const book = (() => {
  const { styles, ...rest } = createLayoutBundle({ id: "libro" });
  const [body] = styles.paragraphStyles;
  const more = ids.map((id) => ({ id, name: id, basedOn: body?.id ?? null, ...LOOKS[id] }));
  const characterStyles = [
    { id: "foreign", name: "Extranjero", fontFamily: "Cardo", tracking: 30 },
    { id: "small", name: "Versalitas", smallCaps: true },
  ];
  return { ...rest, styles: { ...styles, characterStyles, paragraphStyles: [...styles.paragraphStyles, ...more] } };
})();

/** Of many lengths, so that pages end anywhere in them. */
const text: readonly ManuscriptBlock[] = Array.from({ length: 90 }, (_, index) => {
  const italic = { text: SENTENCE.slice(index, index + 90), italic: true as const };
  const foreign = { text: SENTENCE.slice(0, index % 7 === 0 ? 200 : 0), charStyle: index % 2 ? "foreign" : "small" };
  const cry = { text: index % 3 === 0 ? CRY : "" };
  const address = { text: index % 8 < 4 ? ADDRESS : "" };
  const prose = [
    { text: SENTENCE.repeat(index % 5) },
    italic,
    address,
    foreign,
    cry,
    { text: SENTENCE.slice(0, 40 + index) },
  ];
  return {
    id: `a#${index}`,
    type: index % 40 === 0 ? "chapterTitle" : "paragraph",
    text: index % 40 === 0 ? [{ text: "Capítulo" }] : index % 4 === 1 ? [{ text: VERSES }] : prose,
    ...(index % 40 !== 0 && { styleId: ids[index % ids.length] }),
  };
});

test("every line on every page ends where it was chosen to, or where it would if the paragraph were never cut", async () => {
  await loadFontsOf(book.styles);
  const flow = measureFlow(
    prepareBlocks({ schemaVersion: 1, storyId: "s", blocks: text }, book.styles),
    flowPlan(book),
  );
  const page = { geometry: pageGeometry(book, 0), number: 1, imageUrl: () => null };
  show(
    flow.slots.map((_, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: pages have no other name
      <PageView key={index} {...page} frames={framesOnPage(book, index, flow)} zoom={0.7} />
    )),
  );
  const drawn = linesOf(document);
  const cutOff = [...document.querySelectorAll(".mlv-pframe--story .mlv-pframe__clip")].filter((clip) => {
    const last = clip.lastElementChild;
    const isTooWide = clip.scrollWidth > clip.clientWidth + 1;
    return isTooWide || (last && last.getBoundingClientRect().bottom > clip.getBoundingClientRect().bottom + 1);
  });
  expect(cutOff).toEqual([]);

  const verses = [...document.querySelectorAll("[data-block]")].filter((it) => it.textContent?.includes("\n"));
  expect(verses.length).toBeGreaterThan(text.length / 4 + 1); // a page's end cuts some, and spreads none out to the edge
  const share = (verse: Element) => Math.max(...textWidthsOf(verse)) / verse.getBoundingClientRect().width;
  expect(Math.max(...verses.map(share))).toBeLessThan(0.8);

  document.body.replaceChildren();
  const whole = flow.blocks.map((block) => ({
    block,
    start: 0,
    end: block.text.length,
  })) as unknown as Flow["slots"][0];
  const endless = framesOnPage(book, 0, { ...flow, slots: [whole] }).map(
    (frame): FrameView => ({ ...frame, height: 1e5 }),
  );
  show(<PageSheet {...page} frames={endless} />);
  const uncut = linesOf(document);
  const chosen = chosenLinesOf(flow);
  for (const { id } of flow.blocks) {
    const partedAlike = (lines: readonly string[] = []) => lines.map((line) => line.replace(/-$|\u200B/g, SOFT_HYPHEN));
    expect(partedAlike(drawn.get(id))).toEqual(partedAlike(chosen.get(id) ?? uncut.get(id)));
  }
  expect(chosen.size).toBeGreaterThan(10);
  expect(uncut.size).toBe(text.length);
});

test.each(["justify", "left"] as const)(
  "a number has its unit beside it on every line of a text set to %s",
  async (align) => {
    const styles = { ...book.styles, paragraphStyles: book.styles.paragraphStyles.map((it) => ({ ...it, align })) };
    await loadFontsOf(styles);
    const blocks = Array.from({ length: 40 }, (_, index) => {
      const text = [{ text: `${"y ".repeat(index)}${"anduvo 1.500 km y bebió un 3 % más ".repeat(4)}` }];
      return { id: `a#${index}`, type: "paragraph" as const, text };
    });
    const flow = measureFlow(prepareBlocks({ schemaVersion: 1, storyId: "s", blocks }, styles), flowPlan(book));
    const frames = framesOnPage(book, 0, flow);
    show(<PageSheet geometry={pageGeometry(book, 0)} frames={frames} number={1} imageUrl={() => null} />);
    const ends = [...linesOf(document).values()].flat().map((line) => line.trim().split(" ").at(-1) ?? "");
    expect(ends.length).toBeGreaterThan(35);
    expect(ends.filter((word) => /\d$/.test(word))).toEqual([]);
  },
);

test("no page begins with the last line of a paragraph, and the last one has some company", async () => {
  await loadFontsOf(book.styles);
  const threeLines = { type: "paragraph" as const, text: [{ text: SENTENCE.slice(0, 180) }] };
  const blocks = Array.from({ length: 40 }, (_, index) => ({ ...threeLines, id: `a#${index}` }));
  const flow = measureFlow(prepareBlocks({ schemaVersion: 1, storyId: "s", blocks }, book.styles), flowPlan(book));
  expect(flow.slots.map((slot) => slot.length)).toEqual([13, 13, 12, 2]); // a page holds 41 lines
});

test("around a picture no line of the page stays empty, and all stand as far apart as elsewhere", async () => {
  const picture = { kind: "image", x: 75, y: 71, width: 50, height: 43, wrap: "around" } as const;
  const { bundle } = addFrame(reconcilePages(book, 2), { kind: "page", index: 0 }, picture);
  await loadFontsOf(book.styles);
  const prose = { type: "paragraph" as const, text: [{ text: SENTENCE.repeat(3) }] };
  const blocks = Array.from({ length: 30 }, (_, index) => ({ ...prose, id: `a#${index}` }));
  const flow = measureFlow(prepareBlocks({ schemaVersion: 1, storyId: "s", blocks }, book.styles), flowPlan(bundle));
  const frames = framesOnPage(bundle, 0, flow);
  show(<PageView geometry={pageGeometry(bundle, 0)} frames={frames} number={1} imageUrl={() => null} zoom={1} />);

  const tops = [...document.querySelectorAll("[data-block]")].flatMap(lineTopsOf);
  const pitches = tops.map((top, index) => top - (tops[index - 1] ?? 0)).filter((pitch) => pitch > 1);
  const [, linePx = 0] = pitches;
  expect(pitches.length).toBeGreaterThan(38);
  expect(pitches.slice(1).filter((pitch) => Math.abs(pitch - linePx) > 0.5)).toEqual([]);
});

test("no paragraph ends below a picture with a single line", async () => {
  await loadFontsOf(book.styles);
  const prose = { type: "paragraph" as const, text: [{ text: SENTENCE.repeat(2) }] };
  const source = Array.from({ length: 20 }, (_, index) => ({ ...prose, id: `a#${index}` }));
  const blocks = prepareBlocks({ schemaVersion: 1, storyId: "s", blocks: source }, book.styles);
  const linesBelow = [3, 4, 5, 6, 7, 8, 9].map((lines) => {
    const y = 50 + lines * 4.5;
    const picture = { kind: "image", x: 23, y, width: 80, height: 60, wrap: "jump" } as const;
    const { bundle } = addFrame(reconcilePages(book, 2), { kind: "page", index: 0 }, picture);
    const [, [first] = []] = measureFlow(blocks, flowPlan(bundle)).slots;
    return first?.lines?.length;
  });
  expect(linesBelow).toEqual([5, 4, 3, 2, 2, 7, 6]);
});

test("words in another font leave all lines as far apart as elsewhere", async () => {
  await loadFontsOf(book.styles);
  const runs = [
    { text: SENTENCE },
    { text: SENTENCE, charStyle: "foreign" },
    { text: SENTENCE, italic: true as const },
  ];
  const source = { schemaVersion: 1, storyId: "s", blocks: [{ id: "a#0", type: "paragraph", text: runs }] } as const;
  const flow = measureFlow(prepareBlocks(source, book.styles), flowPlan(book));
  const frames = framesOnPage(book, 0, flow);
  show(<PageSheet geometry={pageGeometry(book, 0)} frames={frames} number={1} imageUrl={() => null} />);
  const block = document.querySelector("[data-block]") as HTMLElement;
  const lines = block.getBoundingClientRect().height / Number.parseFloat(getComputedStyle(block).lineHeight);
  expect(lines - Math.round(lines)).toBeCloseTo(0, 2);
});

test("a picture parts neither a title nor a large first letter from its lines", async () => {
  await loadFontsOf(book.styles);
  const title: ManuscriptBlock = {
    id: "a#0",
    type: "chapterTitle",
    text: [{ text: "El ingenioso hidalgo de la Mancha" }],
  };
  const opening: ManuscriptBlock = { id: "a#1", type: "paragraph", text: [{ text: SENTENCE }], styleId: "capital" };
  const blocks = prepareBlocks({ schemaVersion: 1, storyId: "s", blocks: [title, opening] }, book.styles);
  for (const y of [44, 50, 54, 58, 62, 68, 74]) {
    const picture = { kind: "image", x: 23, y, width: 80, height: 60, wrap: "jump" } as const;
    const { bundle } = addFrame(reconcilePages(book, 2), { kind: "page", index: 0 }, picture);
    const frames = framesOnPage(bundle, 0, measureFlow(blocks, flowPlan(bundle)));
    show(<PageSheet geometry={pageGeometry(bundle, 0)} frames={frames} number={1} imageUrl={() => null} />);
    expect([...document.querySelectorAll(".mlv-pframe__clip *")].filter(isCutOff)).toEqual([]);
    expect(linesOf(document).get("a#1")?.join("")).toHaveLength(blocks[1]?.text.length ?? 0);
    expect(document.querySelectorAll('[data-block="a#0"]')).toHaveLength(1);
    document.body.replaceChildren();
  }
});

test("after any edit the pages are those that a new measurement gives, also with pictures in the text", {
  timeout: 120_000,
}, async () => {
  const pictures = [1, 2, 9].reduce(
    (bundle, index) =>
      addFrame(bundle, { kind: "page", index }, { kind: "image", x: 70, y: 70, width: 50, height: 60, wrap: "around" })
        .bundle,
    reconcilePages(book, 14),
  );
  await loadFontsOf(book.styles);
  const plan = flowPlan(pictures);
  const prepare = (blocks: readonly ManuscriptBlock[]) =>
    prepareBlocks({ schemaVersion: 1, storyId: "s", blocks }, book.styles);
  let blocks = text;
  let flow = measureFlow(prepare(blocks), plan);
  for (const index of [3, 39, 41, 60, 88]) {
    const added = { id: `b#${index}`, type: "paragraph" as const, text: [{ text: SENTENCE.repeat(index % 7) }] };
    const longer = { ...added, text: [{ text: SENTENCE.repeat(10) }] };
    const typedIn = (place: number) => ({
      ...longer,
      text: [{ text: longer.text.map(({ text }) => `${text.slice(0, place)}y ${text.slice(place)}`).join("") }],
    });
    blocks = blocks.toSpliced(index, index % 2, added);
    for (const edited of [added, longer, typedIn(0), typedIn(700), typedIn(1900)]) {
      blocks = blocks.with(index, edited);
      const overtaken = { ...flow, slots: flow.slots.slice(0, 6) }; // by this edit, while it was on its way
      flow = measureFlow(prepare(blocks), plan, flow);
      expect(flow).toEqual(measureFlow(prepare(blocks), plan));
      expect(measureFlow(prepare(blocks), plan, overtaken)).toEqual(flow);
    }
  }
});

test("while the author types at a paragraph's end no line above the caret moves", async () => {
  await loadFontsOf(book.styles);
  const plan = flowPlan(book);
  const prepare = (letters: number) => {
    const typed = { id: "a#1", type: "paragraph" as const, text: [{ text: SENTENCE.repeat(3).slice(0, letters) }] };
    return prepareBlocks({ schemaVersion: 1, storyId: "s", blocks: [...text.slice(0, 1), typed] }, book.styles);
  };
  let moved = 0;
  let flow = measureFlow(prepare(90), plan);
  for (let letters = 91; letters < 600; letters++) {
    const [before = []] = chosenLinesOf(flow).values();
    const anew =
      chosenLinesOf(measureFlow(prepare(letters), plan))
        .values()
        .next().value ?? [];
    flow = measureFlow(prepare(letters), plan, flow, fillFramesAsShown(flow));
    const [now = []] = chosenLinesOf(flow).values();
    expect(now.slice(0, before.length - 1)).toEqual(before.slice(0, -1));
    if (anew.slice(0, now.length - 1).join() !== now.slice(0, -1).join()) moved++;
  }
  expect(moved).toBeGreaterThan(0);
});

function chosenLinesOf({ slots }: Flow): ReadonlyMap<string, readonly string[]> {
  const chosen = new Map<string, string[]>();
  for (const { block, start, lines } of slots.flat()) {
    const texts = lines?.map(({ end }, index) => block.text.slice(lines[index - 1]?.end ?? start, end));
    if (texts) chosen.set(block.id, [...(chosen.get(block.id) ?? []), ...texts]);
  }
  return chosen;
}

function isCutOff(element: Element): boolean {
  const clip = element.closest(".mlv-pframe__clip")?.getBoundingClientRect();
  return element.getBoundingClientRect().bottom > (clip?.bottom ?? 0) + 1;
}

function lineTopsOf(element: Element): readonly number[] {
  const range = document.createRange();
  range.selectNodeContents(element);
  return [...range.getClientRects()].map(({ top }) => top);
}

function textWidthsOf(element: Element): readonly number[] {
  const range = document.createRange();
  return textNodesOf(element).flatMap(({ node }) => {
    range.selectNodeContents(node);
    return [...range.getClientRects()].map(({ width }) => width);
  });
}
