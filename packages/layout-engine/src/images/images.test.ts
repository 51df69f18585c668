import { isLayoutBundle, type LayoutBundle, type LayoutFrame } from "@marlevo/core";
import { expect, test } from "vitest";
import { applyFormatToBook, withBleed } from "../format/applyFormatToBook";
import { bleedRect, evenBleed, pageBleed, upgradeBleed } from "../format/bleed";
import { addFrame, mendFrames, updateFrame } from "../frames/frameEdits";
import { bookOf, picture, withFrames } from "../pages/book.fixture";
import { insertPage } from "../pages/insertPage";
import { pageGeometry } from "../pages/pageGeometry";
import { coverCrop, cropByResize, FULL_CROP, imagePlacement, isFullCrop, normalizeCrop, panCrop } from "./crop";
import { fillPage } from "./fillPage";
import { fitImageSize, keepProportions } from "./imageSize";
import { relateToText, splitSpreadImage, spreadPair } from "./spreadImage";

const crop = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });
const frame = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });

test.each([
  [undefined, FULL_CROP],
  [crop(0.9, 0, 0.5, 1), crop(0.5, 0, 0.5, 1)],
  [crop(0, 0, 0.01, Number.NaN), crop(0, 0, 0.02, 0.02)],
  [crop(-0.2, -0.2, 1.5, 2), FULL_CROP],
])("the crop %j is used as %j", (stored, used) => {
  expect(normalizeCrop(stored)).toEqual(used);
  expect(isFullCrop(stored)).toBe(used.width === 1);
});

test("a picture moves under its frame, and stops at its edges", () => {
  const shown = { width: 50, height: 40, imageCrop: crop(0.25, 0.5, 0.5, 0.5) };
  expect(imagePlacement(shown)).toEqual({ x: -25, y: -40, width: 100, height: 80 });
  expect(panCrop(shown, 10, 0)).toEqual(crop(0.15, 0.5, 0.5, 0.5));
  expect(panCrop(shown, 30, -30)).toEqual(crop(0, 0.5, 0.5, 0.5));
});

test.each([
  ["a smaller one", frame(20, 10, 30, 40), frame(20, 10, 30, 40), crop(0.2, 0, 0.6, 1)],
  ["one past the picture", frame(0, 10, 60, 40), frame(10, 10, 50, 40), FULL_CROP],
  ["hardly any", frame(10, 10, 0.2, 40), frame(10, 10, 1, 40), crop(0, 0, 0.02, 1)],
])("resizing the frame to %s leaves the picture where it is", (_size, target, rect, shown) => {
  const resized = cropByResize(frame(10, 10, 50, 40), undefined, target);
  expect(resized.rect).toEqual(rect);
  for (const side of ["x", "y", "width", "height"] as const) expect(resized.crop[side]).toBeCloseTo(shown[side], 12);
});

test("a picture keeps its proportions, and comes in 4:3 while its size is unknown", () => {
  const [photo, unknown] = [
    { width: 3000, height: 2000 },
    { width: 0, height: 0 },
  ];
  expect(keepProportions({ width: 60 }, photo)).toEqual({ width: 60, height: 40 });
  expect(keepProportions({ width: 60, imageCrop: crop(0, 0, 0.5, 1) }, photo)).toEqual({ width: 60, height: 80 });
  expect(keepProportions({ width: 60 }, unknown)).toEqual({ width: 60, height: 60 });
  expect(fitImageSize({ width: 1000, height: 3000 }, 90, 135)).toEqual({ width: 45, height: 135 });
  expect(fitImageSize(unknown, 90, 135)).toEqual({ width: 90, height: 67.5 });
  expect(coverCrop(photo, { width: 200, height: 100 })).toEqual(crop(0, 0.125, 1, 0.75));
  expect(coverCrop(photo, { width: 50, height: 50 }).x).toBeCloseTo(1 / 6);
  expect(coverCrop(photo, { width: 30, height: 20 })).toEqual(FULL_CROP);
  expect(coverCrop(unknown, { width: 50, height: 50 })).toEqual(FULL_CROP);
});

test("the bleed lies outside on the fore edge of every page", () => {
  const book = bookOf(2);
  const bled = { ...book, document: { ...book.document, bleed: { top: 5, bottom: 5, inside: 2, outside: 6 } } };
  const [right, left] = [pageGeometry(bled, 0), pageGeometry(bled, 1)];
  expect(pageBleed(bled, right)).toEqual({ top: 5, bottom: 5, left: 2, right: 6 });
  expect(pageBleed(bled, left)).toEqual({ top: 5, bottom: 5, left: 6, right: 2 });
  expect(bleedRect(left, pageBleed(bled, left))).toEqual({ x: -6, y: -5, width: 160.4, height: 238.6 });
});

test("an old book gets a bleed of 5 mm, but the 3 mm that its press asks for stay", () => {
  const book = bookOf(1);
  const old = { ...book, document: { ...book.document, bleed: evenBleed(3) } };
  expect(upgradeBleed(old).document).toMatchObject({ bleed: evenBleed(5), rev: 2 });
  for (const kept of [book, applyFormatToBook(old, { bleed: 3 })]) expect(upgradeBleed(kept)).toBe(kept);
});

test("one picture covers both pages of a spread, from whichever side it is laid", () => {
  const book = applyFormatToBook(bookOf(4), { size: { width: 100, height: 150 } });
  const image = { width: 2100, height: 1600 };
  const spread = splitSpreadImage(withFrames(book, 1, [picture("mar", 9, 9, 30, 30)]), {
    page: 1,
    frameId: "mar",
    image,
  });
  const half = { x: -5, y: -5, width: 110, height: 160, wrap: "jump" };
  const halves = spread?.pages.slice(1, 3).map((page) => page.frames);
  expect(halves).toMatchObject([[{ id: "mar", ...half }], [{ id: "mar~par", ...half, imageAssetId: "faro" }]]);
  expect(halves?.[0]?.[0]?.imageCrop).toMatchObject({ x: 0, width: 11 / 21 });
  expect(halves?.[1]?.[0]?.imageCrop?.x).toBeCloseTo(10 / 21);
  const again = spread && splitSpreadImage(spread, { page: 2, frameId: "mar~par", image });
  expect(again).toEqual(spread);

  expect([0, 1, 2, 3].map((page) => spreadPair(book, page))).toEqual([
    null,
    { left: 1, right: 2 },
    { left: 1, right: 2 },
    null,
  ]);
  expect(splitSpreadImage(book, { page: 1, frameId: "principal", image })).toBeNull();

  const behind = spread && relateToText(spread, 2, "mar~par", { wrap: "none", layer: "back" });
  const laidAgain = behind && splitSpreadImage(behind, { page: 1, frameId: "mar", image });
  for (const pages of [behind?.pages, laidAgain?.pages]) {
    const relations = pages?.slice(1, 3).map(({ frames }) => [frames[0]?.wrap, frames[0]?.layer]);
    expect(relations).toEqual(Array(2).fill(["none", "back"]));
  }
});

test("a picture that fills its page hides no text, and fills it again after a change of format or bleed", () => {
  const photo = { width: 3000, height: 2000 };
  const [lone, wide] = [picture("mar", 10, 20, 50, 40), picture("sol", 10, 20, 50, 40)];
  const book = withFrames(withFrames(bookOf(4), 0, [lone]), 1, [wide]);
  const filled = updateFrame(book, { kind: "page", index: 0 }, "mar", fillPage(book, 0, lone, photo));
  expect(filled.pages[0]?.frames).toMatchObject([{ x: -5, y: -5, width: 162.4, height: 238.6, wrap: "jump" }]);
  expect(fillPage(book, 0, { ...lone, layer: "back" }, photo).wrap).toBe("none");

  const before = splitSpreadImage(filled, { page: 1, frameId: "sol", image: photo }) ?? filled;
  const changed = applyFormatToBook(before, { size: { width: 110, height: 180 }, bleed: 8 });
  const anew = splitSpreadImage(changed, { page: 1, frameId: "sol", image: photo });
  const placeOf = ({ x, y, width, height, imageCrop }: LayoutFrame) =>
    [x, y, width, height, ...Object.values(imageCrop ?? {})].map((side) => Number(side.toFixed(6)));
  const places = (bundle: LayoutBundle | null) => bundle?.pages.map(({ frames }) => frames.map(placeOf));
  expect(places(changed)).toEqual(places(anew));
  expect(changed.pages[0]?.frames).toMatchObject([{ x: -8, y: -8, width: 126, height: 196 }]);
  expect(withBleed(before, 3)).toBe(before);
  expect(withBleed(before, 8).pages[2]?.frames).toMatchObject([{ x: -8, y: -8, width: 168.4, height: 244.6 }]);
});

test.each([
  ["as wide as the text", frame(16, 19, 113.4, 50), [16, 19, 71, 31.305], 23],
  ["at the end of the text", frame(16, 156.6, 113.4, 50), [16, 126.695, 71, 31.305], 23],
  ["over the whole head of the page", frame(-5, -5, 162.4, 81.2), [-8, -8, 126, 63], -5],
  ["on the fore edge", frame(-5, 100, 61, 61), [-8, 79.016, 49.044, 49.044], 96.4],
])("a picture %s stays there in another format, and on the other side of the leaf", (_place, rect, fitted, xRight) => {
  const book = withFrames(bookOf(4), 1, [picture("mar", rect.x, rect.y, rect.width, rect.height)]);
  const placeOn = (bundle: LayoutBundle, page: number) => {
    const { x, y, width, height } = bundle.pages[page]?.frames[0] ?? rect;
    return [x, y, width, height];
  };
  expect(placeOn(applyFormatToBook(book, { size: { width: 110, height: 180 }, bleed: 8 }), 1)).toEqual(fitted);
  expect(placeOn(insertPage(book, 0), 2)[0]).toBe(xRight);
});

test("a picture in a margin that goes can be saved all the same, and one that could not be is mended", () => {
  const book = withFrames(bookOf(2), 0, [picture("flor", 141.4, 50, 10, 30)]);
  const narrow = applyFormatToBook(book, { margins: { outside: 0 } });
  const wide = applyFormatToBook(narrow, { margins: { outside: 16 } });
  expect([narrow, wide].map(isLayoutBundle)).toEqual([true, true]);
  expect(narrow.pages[0]?.frames[0]).toMatchObject({ width: 1, height: 3 });
  const refused = withFrames(book, 0, [{ ...picture("flor", 141.4, 50, 0, 30), height: Number.NaN }]);
  expect([refused, mendFrames(refused)].map(isLayoutBundle)).toEqual([false, true]);
});

test("an ornament on the master stays under the text of both sides in another format", () => {
  const book = bookOf(1);
  const target = { kind: "master", masterId: book.masters[0]?.id ?? "", side: "right" } as const;
  const { bundle } = addFrame(book, target, picture("flor", 69.7, 209, 20, 10));
  const small = applyFormatToBook(bundle, { size: { width: 110, height: 180 } });
  const flower = small.masters.flatMap(({ frames, leftFrames = [] }) => [frames.at(-1), leftFrames.at(-1)]);
  const place = { y: 164.139, width: 12.522, height: 6.261 };
  expect(flower).toMatchObject([
    { ...place, x: 52.239 },
    { ...place, x: 45.239 },
  ]);
});
