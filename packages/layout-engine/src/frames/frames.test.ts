import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { expect, test } from "vitest";
import { STORY_ID } from "../masters/managedFrames";
import { bookOf, picture, withFrames } from "../pages/book.fixture";
import { effectiveFrames, storySlots } from "./effectiveFrames";
import { addFrame, type FrameTarget, moveFrameLayer, removeFrame, updateFrame } from "./frameEdits";
import { removeLegacyCopies } from "./legacyCopies";
import { overlappingStoryFrames, removeOverlappingStoryFrames } from "./overlappingStoryFrames";
import { defaultStoryFrame, pageCountFor } from "./pageCountFor";

const book = bookOf(3);
const masterId = book.masters[0]?.id ?? "";
const onPage = (index: number): FrameTarget => ({ kind: "page", index });
const onMaster = (side: "left" | "right"): FrameTarget => ({ kind: "master", masterId, side });
const shown = (bundle: LayoutBundle, page: number) =>
  effectiveFrames(bundle, page).map(({ frame, origin }) => `${frame.id} ${frame.x} ${origin}`);

test("a page shows its master's frames, mirrored on the left, also before it exists", () => {
  expect(shown(book, 0)).toEqual(["principal 23 master", "numero 23 master"]);
  expect(shown(book, 1)).toEqual(["principal 16 master", "numero 16 master"]);
  expect(shown(book, 7)).toEqual(shown(book, 1));
  expect(effectiveFrames(book, 1)[0]?.frame).toBe(effectiveFrames(bookWithGuideAway(), 1)[0]?.frame);
});

const bookWithGuideAway = () => withFrames(book, 2, [picture("mar", 0, 0, 10, 10)]);

test("a frame changed on one page leaves the master and the other pages as they were", () => {
  const moved = updateFrame(book, onPage(1), "numero", { x: Number.NaN, width: 5000 });
  expect(shown(moved, 1)).toEqual(["principal 16 master", "numero -2000 page"]);
  expect(moved.pages[1]?.frames[0]).toMatchObject({ width: 2000, height: 6 });
  expect(moved.pages[1]).toMatchObject({ rev: 2 });
  expect([moved.masters, moved.pages[0], moved.pages[2]]).toEqual([book.masters, book.pages[0], book.pages[2]]);

  const removed = removeFrame(moved, onPage(1), "numero");
  expect(shown(removed, 1)).toEqual(["principal 16 master"]);
  expect(removed.pages[1]?.frames).toEqual([expect.objectContaining({ id: "numero", x: 16, hidden: true })]);
});

test("a changed left side of a master no longer mirrors the right one", () => {
  const changed = removeFrame(book, onMaster("left"), "numero");
  expect(shown(changed, 1)).toEqual(["principal 16 master"]);
  expect(shown(updateFrame(changed, onMaster("right"), "principal", { x: 30 }), 1)).toEqual(["principal 16 master"]);
});

test("new frames lie over all others, and can be moved under them", () => {
  const { bundle, id } = addFrame(book, onPage(0), { kind: "shape", x: 1, y: 1, width: 0, height: 9 });
  const both = addFrame(bundle, onPage(0), picture("mar", 5, 5, 9, 9)).bundle;
  expect(both.pages[0]?.frames).toMatchObject([{ id, width: 1 }, { id: "mar" }]);
  expect(moveFrameLayer(both, 0, "mar", "down").pages[0]?.frames).toMatchObject([{ id: "mar" }, { id }]);
  expect(addFrame(book, onPage(9), picture("mar", 5, 5, 9, 9))).toEqual({ bundle: book, id: null });
});

test("an edit that changes nothing gives back the very same book", () => {
  const full = withFrames(book, 0, [picture("mar", 0, 0, 9, 9), picture("faro", 0, 0, 9, 9)]);
  const edits = [
    updateFrame(full, onPage(0), "mar", { x: 0 }),
    updateFrame(full, onPage(0), "principal", { x: 23 }),
    updateFrame(full, onPage(0), "principal~w0", { x: 1 }),
    updateFrame(full, onPage(9), "principal", { x: 1 }),
    updateFrame(full, { kind: "master", masterId: "otra", side: "left" }, "principal", { x: 1 }),
    removeFrame(full, onPage(0), "sol"),
    moveFrameLayer(full, 0, "faro", "up"),
    moveFrameLayer(full, 0, "mar", "back"),
    moveFrameLayer(full, 0, "principal", "front"),
    removeLegacyCopies(full),
    removeOverlappingStoryFrames(full),
  ];
  for (const edited of edits) expect(edited).toBe(full);
});

test("old copies of master frames are not shown, and are cleaned away", () => {
  const main = book.masters[0]?.frames[0] as LayoutFrame;
  const old = withFrames(book, 2, [
    { ...main, id: "copia", x: main.x + 0.049 },
    { ...main, id: "propio", x: main.x + 0.06 },
  ]);
  expect(shown(old, 2)).toEqual(["principal 23 master", "numero 23 master", "propio 23.06 page"]);
  const cleaned = removeLegacyCopies(old);
  expect(cleaned.pages[2]).toMatchObject({ rev: 2, frames: [{ id: "propio" }] });
  expect(cleaned.pages[1]).toBe(old.pages[1]);
});

test("a page keeps its picture when the master gets the same one in the same place", () => {
  const illustrated = withFrames(book, 2, [picture("mar", 30, 80, 91, 68)]);
  const adorned = addFrame(illustrated, onMaster("right"), picture("faro", 30, 80, 91, 68)).bundle;
  expect(shown(adorned, 2)).toContain("mar 30 page");
  expect(removeLegacyCopies(adorned)).toBe(adorned);
});

test("text that lies over other text is found and taken off", () => {
  const story = { kind: "text", storyId: STORY_ID, x: 0, y: 0, height: 10 } as const;
  const onItsOwn = { ...book, pages: book.pages.map((page) => ({ ...page, masterId: null })) };
  const half = [
    { ...story, id: "a", width: 10 },
    { ...story, id: "b", x: 5, width: 10 },
  ];
  expect(overlappingStoryFrames(withFrames(onItsOwn, 0, half))).toEqual([]);
  const covered = withFrames(book, 1, [{ ...story, id: "a", x: 20, y: 40, width: 50 }]);
  expect(overlappingStoryFrames(covered)).toEqual([{ page: 1, frameId: "a" }]);
  expect(removeOverlappingStoryFrames(covered).pages[1]?.frames).toEqual([]);
});

test("a text needs as many pages as hold its places, and new pages only where they take text", () => {
  const twoColumns = withFrames(book, 0, [{ ...(book.masters[0]?.frames[0] as LayoutFrame), id: "otra", x: 90 }]);
  expect(storySlots(twoColumns).map(({ page, frame }) => [page, frame.id])).toEqual([
    [0, "principal"],
    [0, "otra"],
    [1, "principal"],
    [2, "principal"],
  ]);
  expect([0, 2, 3, 6].map((used) => pageCountFor(twoColumns, used))).toEqual([0, 1, 2, 5]);
  expect(defaultStoryFrame(book)).toEqual({ width: 113.4, height: 187.6 });

  const onlyOnTheRight = removeFrame(book, onMaster("left"), "principal");
  expect(pageCountFor(onlyOnTheRight, 5)).toBe(6);
  expect(pageCountFor(removeFrame(onlyOnTheRight, onMaster("right"), "principal"), 5)).toBe(3);
});
