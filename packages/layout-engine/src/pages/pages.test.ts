import { type LayoutBundle, validateLayoutDocument, validatePage } from "@marlevo/core";
import { expect, test } from "vitest";
import { applyFormatToBook } from "../format/applyFormatToBook";
import { storySlots } from "../frames/effectiveFrames";
import { removeFrame, updateFrame } from "../frames/frameEdits";
import { hiddenStoryFrame, hideStoryFrame, restoreStoryFrame } from "../frames/hiddenStoryFrame";
import { splitSpreadImage } from "../images/spreadImage";
import { bookOf, picture, withFrames } from "./book.fixture";
import { addGuide, moveGuide, removeGuide } from "./guides";
import { insertPage, removePage } from "./insertPage";
import { reconcilePages } from "./reconcilePages";

const book = bookOf(3);

test.each([
  [-3, 0],
  [2.7, 2],
  [99, 3],
])("a page inserted at %d comes to place %i, free of the book's text", (at, index) => {
  const longer = insertPage(book, at);
  const page = longer.pages[index];
  expect(longer.pages.toSpliced(index, 1)).toEqual(book.pages);
  expect(longer.document.pageOrder).toEqual(longer.pages.map(({ id }) => id));
  expect(storySlots(longer).map((slot) => slot.page)).not.toContain(index);
  expect(hiddenStoryFrame(longer, index)).toMatchObject({ id: "principal", x: index % 2 === 0 ? 23 : 16 });
  const written = restoreStoryFrame(longer, index);
  expect(written.pages[index]).toMatchObject({ id: page?.id, frames: [], rev: 2 });
  expect(restoreStoryFrame(written, index)).toBe(written);
  expect(page && hideStoryFrame(written, page).pages[index]).toMatchObject({ id: page?.id, frames: page?.frames });
});

test("an inserted page stays free of text on either side of a spread", () => {
  const master = { kind: "master", masterId: book.masters[0]?.id ?? "", side: "right" } as const;
  const onlyOnTheLeft = removeFrame(removeFrame(book, { ...master, side: "left" }, "numero"), master, "principal");
  const longer = insertPage(onlyOnTheLeft, 2);
  expect(storySlots(removePage(longer, 0)).map((slot) => slot.page)).toEqual([]);
});

test("the place to write on an empty page is that of the text, also after a change of format", () => {
  const wide = applyFormatToBook(insertPage(book, 1), { size: { width: 200 }, margins: { outside: 30 } });
  const { x, width } = storySlots(restoreStoryFrame(wide, 1))[1]?.frame ?? {};
  expect(hiddenStoryFrame(wide, 1)).toMatchObject({ x, width });
});

test("the back end stores every page, also after the text was dragged over the edge on the master", () => {
  const master = { kind: "master", masterId: book.masters[0]?.id ?? "", side: "right" } as const;
  const { document, pages } = insertPage(updateFrame(book, master, "principal", { x: -20, y: 200 }), 1);
  expect([validateLayoutDocument(document), ...pages.map(validatePage)].every(({ ok }) => ok)).toBe(true);
});

test("a picture over two pages lies open whatever pages come or go before it", () => {
  const image = { width: 3000, height: 2000 };
  const own = withFrames(withFrames(bookOf(8), 3, [picture("mar", 0, 0, 9, 9)]), 5, [picture("sol", 0, 0, 9, 9)]);
  const spread = splitSpreadImage(own, { page: 3, frameId: "mar", image }) ?? own;
  const shown = (bundle: LayoutBundle) => bundle.pages.map(({ frames }) => frames[0]?.id ?? "").join();
  expect(shown(spread)).toBe(",,,mar,mar~par,sol,,");
  expect(shown(insertPage(spread, 1))).toBe(",principal,,,,mar,mar~par,sol,");
  expect(shown(insertPage(spread, 4))).toBe(",,,principal,,mar,mar~par,sol,");
  expect(shown(removePage(spread, 0))).toBe(",,,mar,mar~par,sol,");
  expect(shown(removePage(removePage(spread, 7), 6))).toBe(",,,mar,mar~par,sol");
  expect(shown(insertPage(removePage(removePage(spread, 7), 6), 0))).toBe("principal,,,,,mar,mar~par,sol");
});

test("a removed page leaves the order of the book", () => {
  const shorter = removePage(book, 1);
  expect(shorter.document.pageOrder).toEqual([book.pages[0]?.id, book.pages[2]?.id]);
  expect(removePage(book, 3)).toBe(book);
});

test("guides stand at half millimetres, and move only when they come to another place", () => {
  const { bundle, id } = addGuide(book, 0, "vertical", 10.25);
  const guide = { id, orientation: "vertical", position: 10.5 };
  expect(bundle.pages[0]).toMatchObject({ rev: 2, guides: [guide] });
  expect(moveGuide(bundle, 0, id ?? "", 10.4)).toBe(bundle);
  expect(moveGuide(bundle, 0, id ?? "", 2500).pages[0]).toMatchObject({ rev: 3, guides: [{ position: 2000 }] });
  expect(moveGuide(bundle, 0, id ?? "", Number.NaN).pages[0]?.guides).toMatchObject([{ position: 0 }]);
  expect(removeGuide(bundle, 0, id ?? "").pages[0]?.guides).toEqual([]);
  expect(removeGuide(bundle, 0, "otra")).toBe(bundle);
  expect(addGuide(book, 3, "horizontal", 1)).toEqual({ bundle: book, id: null });
});

test("the book gets as many pages as its text needs, and the author's own pages stay", () => {
  const counts = (bundle: typeof book) => [0, 2, 3, 5].map((count) => reconcilePages(bundle, count).pages.length);
  expect(counts(book)).toEqual([0, 2, 3, 5]);
  expect(reconcilePages(book, 3.9)).toBe(book);
  expect(counts(addGuide(book, 1, "vertical", 50).bundle)).toEqual([2, 2, 3, 5]);
  const hidden = removeFrame(book, { kind: "page", index: 2 }, "numero");
  expect(counts(hidden)).toEqual([3, 3, 3, 5]);
  const otherMaster = {
    ...book,
    pages: book.pages.with(0, { ...book.pages[0], masterId: null } as (typeof book.pages)[0]),
  };
  expect(counts(otherMaster)).toEqual([1, 2, 3, 5]);
});
