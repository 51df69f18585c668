import type { ParagraphStyle } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import {
  addFrame,
  createLayoutBundle,
  flowPlan,
  framesOnPage,
  locateCaret,
  pageGeometry,
  pageOfSlot,
  prepareBlocks,
  reconcilePages,
  type StoryCaret,
} from "@marlevo/layout-engine";
import { expect, test } from "vitest";
import { measureFlow } from "../flow/measureFlow";
import { loadFontsOf } from "../fonts/loadFontsOf";
import { PageView } from "../pages/PageView";
import { linesOf } from "../text/linesOf.fixture";
import { type LineKey, stepByLine } from "../writing/stepByLine";
import { StoryMarks } from "./StoryMarks";
import { storyHitAt } from "./storyHitAt";

const WORDS = "Los molinos desafortunadamente giraban despacio —dijo Sancho— y nadie miraba. ";
const book = createLayoutBundle({ id: "libro" });
const source = {
  schemaVersion: 1 as const,
  storyId: "s",
  blocks: [
    {
      id: "a#0",
      type: "paragraph" as const,
      text: [{ text: WORDS.repeat(4) }, { text: "El faro ", italic: true as const }],
    },
    { id: "a#1", type: "paragraph" as const, text: [{ text: "uno\ndos" }] },
    { id: "a#2", type: "paragraph" as const, text: [{ text: `https://el.es/${"faro_de_la_mar/".repeat(9)} Fin.` }] },
  ],
};

async function showPage(marks: { caret?: StoryCaret; selection?: { from: StoryCaret; to: StoryCaret } }, zoom = 1.3) {
  await loadFontsOf(book.styles);
  const flow = measureFlow(prepareBlocks(source, book.styles), flowPlan(book));
  const { caret = null, selection = null } = marks;
  show(
    <PageView
      geometry={pageGeometry(book, 0)}
      frames={framesOnPage(book, 0, flow)}
      number={1}
      imageUrl={() => null}
      zoom={zoom}
    >
      <StoryMarks blocks={flow.blocks} caret={caret} selection={selection} />
    </PageView>,
  );
  return flow.blocks;
}

const caretAt = (blockId: string, offset: number, startsLine = false) =>
  ({ blockId, offset, startsLine }) as StoryCaret;
const shownCaret = () => document.querySelector(".mlv-page-marks__caret") as HTMLElement;

test("a click finds the letter whose caret stands there, at every line's end and beginning too", async () => {
  const letters = source.blocks[0]?.text.map(({ text }) => text).join("").length ?? 0;
  for (let offset = 0; offset < letters; offset += 3) {
    const blocks = await showPage({ caret: caretAt("a#0", offset) }, 0.8);
    const { left, top, height } = shownCaret().getBoundingClientRect();
    const hit = storyHitAt(left + 0.4, top + height / 2, blocks);
    expect(hit).toMatchObject({ blockId: "a#0", offset });
    document.body.replaceChildren();
  }
});

test.each([
  ["word", "a#0"],
  ["address", "a#2"],
])("in a parted %s the caret stands at the end of its line or before the next one", async (_what, id) => {
  const blocks = await showPage({});
  const element = document.querySelector<HTMLElement>(`[data-block="${id}"]`);
  const { left } = (element as HTMLElement).getBoundingClientRect();
  const found = Array.from({ length: 30 }, (_, line) => {
    const { top } = (element as HTMLElement).getBoundingClientRect();
    return storyHitAt(left + 1, top + 5 + line * 8, blocks);
  }).find((hit) => hit?.startsLine) as StoryCaret;
  document.body.replaceChildren();

  await showPage({ caret: found });
  const next = shownCaret().getBoundingClientRect();
  document.body.replaceChildren();
  await showPage({ caret: { ...found, startsLine: false } });
  const behind = shownCaret().getBoundingClientRect();
  expect(next.left).toBeCloseTo(left, 0);
  expect(behind.left).toBeGreaterThan(left + 300);
  expect(next.top - behind.top).toBeGreaterThan(15);
});

test.each<[string, Partial<ParagraphStyle>]>([
  ["a justified text", {}],
  ["a centred text", { align: "center" }],
  ["a text with a drop cap", { dropCapLines: 3 }],
])("Home, End and the arrows follow the lines of %s", async (_what, look) => {
  const { styles, ...rest } = book;
  const looks = { ...styles, paragraphStyles: styles.paragraphStyles.map((style) => ({ ...style, ...look })) };
  await loadFontsOf(looks);
  const address = `https://el.es/${"faro_de_la_mar/".repeat(4)} `;
  const words = `—${WORDS.repeat(2)}${address}${"-sí -no ".repeat(20)}${WORDS.repeat(2).replaceAll(" ", "  ")}`;
  const text = `${words}uno\n  dos`;
  const blocks = [{ id: "a#0", type: "paragraph" as const, text: [{ text }] }];
  const flow = measureFlow(prepareBlocks({ ...source, blocks }, looks), flowPlan({ ...rest, styles: looks }));
  show(
    <PageView
      geometry={pageGeometry(book, 0)}
      frames={framesOnPage(book, 0, flow)}
      number={1}
      imageUrl={() => null}
      zoom={1}
    />,
  );
  const drawn = [...linesOf(document).values()].flat().map((line) => line.replace(/[\u00AD\u200B]/g, "").trim());

  const press = (caret: StoryCaret, key: LineKey, x?: number) => stepByLine(flow, caret, key, x)?.caret;
  const walk = (from: StoryCaret, key: LineKey) => {
    const lines: string[] = [];
    for (let caret: StoryCaret | undefined = from; caret && lines.length < 99; caret = press(caret, key, 0)) {
      const [start, end] = [press(caret, "Home"), press(caret, "End")];
      lines.push(text.slice(start?.offset, end?.offset));
    }
    return lines;
  };
  expect(walk(caretAt("a#0", 0), "ArrowDown")).toEqual(drawn);
  expect(walk(caretAt("a#0", text.length), "ArrowUp")).toEqual(drawn.toReversed());
});

test("Page Up and Page Down turn the page at the same height, also past the places beside a picture", async () => {
  await loadFontsOf(book.styles);
  const picture = { id: "faro", kind: "image", x: 50, y: 60, width: 40, height: 60, wrap: "around" } as const;
  const illustrated = addFrame(reconcilePages(book, 3), { kind: "page", index: 1 }, picture).bundle;
  const blocks = Array.from({ length: 30 }, (_, index) => ({
    id: `a#${index}`,
    type: "paragraph" as const,
    text: [{ text: WORDS.repeat(4) }],
  }));
  const flow = measureFlow(prepareBlocks({ ...source, blocks }, book.styles), flowPlan(illustrated));
  const start = stepByLine(flow, caretAt("a#4", 100), "Home")?.caret as StoryCaret;
  const keys: readonly LineKey[] = ["PageDown", "PageDown", "PageUp", "PageUp"];
  let caret = start;
  const pages = keys.map((key) => {
    caret = stepByLine(flow, caret, key)?.caret ?? caret;
    return pageOfSlot(flow.plan, locateCaret(flow, caret)?.slot ?? -1);
  });
  expect(pages).toEqual([1, 2, 1, 0]);
  expect(caret).toEqual(start);
});

test("a space typed at the end moves the caret, and a selection covers its letters alone", async () => {
  const length = WORDS.length * 4 + "El faro".length;
  await showPage({ caret: caretAt("a#0", length) });
  const before = shownCaret().getBoundingClientRect().left;
  document.body.replaceChildren();
  await showPage({
    caret: caretAt("a#0", length + 1),
    selection: { from: caretAt("a#0", length - 4), to: caretAt("a#1", 3) },
  });
  expect(shownCaret().getBoundingClientRect().left).toBeGreaterThan(before + 2);
  const marks = [...document.querySelectorAll(".mlv-page-marks__selection > *")].map((it) =>
    it.getBoundingClientRect(),
  );
  expect(marks).toHaveLength(2);
  expect(marks[0]?.right).toBeGreaterThan(before);
  expect(marks[0]?.width).toBeLessThan(60);
});
