import type { LayoutStyles, ParagraphStyle } from "@marlevo/core";
import { expect, test } from "vitest";
import { addFrame, updateFrame } from "../frames/frameEdits";
import { framesOnPage } from "../frames/framesOnPage";
import { pageCountFor } from "../frames/pageCountFor";
import { MAIN } from "../masters/managedFrames";
import { bookOf, picture } from "../pages/book.fixture";
import { reconcilePages } from "../pages/reconcilePages";
import type { ManuscriptBlock } from "../source/manuscriptSource";
import { saveParagraphStyle } from "../styles/saveStyle";
import { STYLE_IDS } from "../styles/styleIds";
import type { FlowOffset } from "../text/textOffset";
import { chapterPages } from "./chapterPages";
import type { Flow, FlowSlice, FlowSlot } from "./flow";
import { flowPlan } from "./flowPlan";
import { type FillFrames, flowText } from "./flowText";
import { prepareBlocks } from "./prepareBlocks";
import type { PreparedBlock } from "./preparedBlock";

const book = bookOf(0);

/** Titles are written in capitals. */
const blocksOf = (texts: string, styles: LayoutStyles = book.styles): readonly PreparedBlock[] => {
  const blocks = texts.split(" ").map(
    (text, index): ManuscriptBlock => ({
      id: `a#${index}`,
      type: /^[A-Z]/.test(text) ? "chapterTitle" : "paragraph",
      text: [{ text }],
    }),
  );
  return prepareBlocks({ schemaVersion: 1, storyId: "s", blocks }, { ...styles, paragraphStyles: plain(styles) });
};
const plain = ({ paragraphStyles }: LayoutStyles) => paragraphStyles.map((style) => ({ ...style, hyphenate: false }));

/** A frame holds a letter for each 50 mm of its height. */
const filling = () => {
  const filled: string[] = [];
  const fill: FillFrames = (blocks, from, frame, count) => {
    const size = Math.ceil(frame.height / 50);
    const slots: FlowSlice[][] = [[]];
    let left = size;
    for (let { block: index, offset } = from; index < blocks.length; index++, offset = 0 as FlowOffset) {
      const block = blocks[index] as PreparedBlock;
      if (block.type === "chapterTitle" && offset === 0 && left < size) left = 0;
      while (offset < block.text.length) {
        if (left === 0) {
          slots.push([]);
          left = size;
        }
        const end = Math.min(block.text.length, offset + left) as FlowOffset;
        slots.at(-1)?.push({ block, start: offset, end });
        left -= end - offset;
        offset = end;
      }
    }
    filled.push(textOf(slots.slice(0, count)));
    return slots.slice(0, count);
  };
  return { fill, filled };
};
const textOf = (slots: readonly FlowSlot[]) =>
  slots.map((slot) => slot.map(({ block, start, end }) => block.text.slice(start, end)).join("")).join("|");

const flowOf = (blocks: readonly PreparedBlock[], bundle = book, earlier?: Flow, { fill } = filling()): Flow => {
  const steps = flowText(blocks, flowPlan(bundle), fill, earlier);
  for (let step = steps.next(); ; step = steps.next()) if (step.done) return step.value;
};

test("text fills the places on the pages one after the other, and chapters begin a page", () => {
  const onRight = saveParagraphStyle(book, {
    ...(book.styles.paragraphStyles.find(({ id }) => id === STYLE_IDS.chapterTitle) as ParagraphStyle),
    startOnRight: true,
  });
  const text = "Uno abcdefg Dos xyz";
  expect(textOf(flowOf(blocksOf(text)).slots)).toBe("Unoa|bcde|fg|Dosx|yz");
  expect(textOf(flowOf(blocksOf(`${text} Tres`, onRight.styles), onRight).slots)).toBe("Unoa|bcde|fg||Dosx|yz|Tres");

  const wrapped = addFrame(bookOf(2), { kind: "page", index: 0 }, { ...picture("p", 23, 60, 113, 60), wrap: "jump" });
  const flow = flowOf(blocksOf("abc Uno abcdefghij"), wrapped.bundle);
  // Two places on the first page, and the chapter begins in none of them but the first.
  expect(textOf(flow.slots)).toBe("a|bc|Unoa|bcde|fghi|j");
  const shown = framesOnPage(wrapped.bundle, 0, flow).map(({ content }) =>
    content.kind === "story" ? textOf([content.slices]) : content.kind,
  );
  expect(shown).toEqual(["a", "bc", "pageNumber", "image"]);
  const low = addFrame(
    bookOf(1),
    { kind: "page", index: 0 },
    { ...picture("p", 23, 35, 113, 60), wrap: "jump" },
  ).bundle;
  expect(["Uno ab", "ab"].map((words) => textOf(flowOf(blocksOf(words), low).slots))).toEqual(["|Uno|ab", "a|b"]);

  const toCome = framesOnPage(wrapped.bundle, 3, flow)[0]?.content;
  expect(toCome?.kind === "story" && textOf([toCome.slices])).toBe("fghi");
});

test("frames lower than a line take text all the same, and no page more at every turn", () => {
  const master = { kind: "master", masterId: book.masters[0]?.id ?? "", side: "right" } as const;
  let low = updateFrame(book, master, MAIN, { height: 3 });
  const counts = [1, 2, 3].map(() => {
    low = reconcilePages(low, pageCountFor(low, flowOf(blocksOf("Uno ab"), low).slots.length));
    return low.pages.length;
  });
  expect(counts).toEqual([5, 5, 5]);
});

test("chapters are found on the pages by their titles, and by paragraphs that look like one", () => {
  const blocks = blocksOf("Uno abcdefg Dos xyz q");
  const title = book.styles.paragraphStyles.find(({ id }) => id === STYLE_IDS.chapterTitle) as ParagraphStyle;
  const flow = flowOf(blocks.map((block) => (block.text === "q" ? { ...block, style: title } : block)));
  expect([...chapterPages(flow, book.styles)]).toEqual([
    [0, "Uno"],
    [3, "Dos"],
    [4, "q"],
  ]);
});

test.each([
  ["another letter", "a bcde fghi jklm nopq", "a bcde fghi jxlm nopq", ["fghi", "jxlm|nopq"]],
  ["another letter behind the first paragraph", "a bcde fg hi jk lm", "a bcde fg hi jk xm", ["jkxm"]],
  ["another paragraph", "a bcde fghi jklm nopq rstu", "a bcde fghi jx lm nopq rstu", ["fghi", "jxlm|nopq"]],
  ["letters that fill a page more", "abc", "abcdefg", ["Unoa", "bcde|fgwx"]],
])("with %s, only the pages around it are filled again", (_what, before, after, refilled) => {
  const later = "w x y z Dos abcdefghijk Tres abcdefghijk"; // near its end a chapter keeps more together
  const earlier = flowOf(blocksOf(`Uno ${before} ${later}`));
  const { fill, filled } = filling();
  const blocks = blocksOf(`Uno ${after} ${later}`);
  const again = flowOf(blocks, book, earlier, { fill, filled });
  expect(filled).toEqual(refilled);
  expect(again).toEqual(flowOf(blocks));
});

test("a chapter that moves to other pages stays as it was, but for the ids of its blocks", () => {
  const earlier = flowOf(blocksOf("Uno abc Dos abcdefghijk Tres abcdefghijk"));
  const blocks = blocksOf("Uno abc Tres abcdefghijk");
  const { fill, filled } = filling();
  expect(flowOf(blocks, book, earlier, { fill, filled })).toEqual(flowOf(blocks));
  expect(filled).toEqual(["Tres"]);
});
