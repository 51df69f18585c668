import { createLayoutBundle } from "@marlevo/layout-engine";
import { expect, test } from "vitest";
import { newImageFrame, showWholeImage, TEXT_RELATIONS, textRelationOf } from "./imageEdits";

const book = createLayoutBundle({ id: "libro" }); // 152,4 × 228,6 mm, with 5 mm of bleed

test("a new picture lies in the middle of its page, also when it can't be measured", () => {
  expect(newImageFrame(book, "molinos", { width: 3000, height: 2000 })).toMatchObject({
    x: expect.closeTo(30.48),
    y: expect.closeTo(83.82),
    width: expect.closeTo(91.44),
    height: expect.closeTo(60.96),
  });
  expect(newImageFrame(book, "molinos", null).height).toBeCloseTo(68.58);
});

test("shown whole, a cropped picture stays where it was on the page", () => {
  const frame = { id: "a", kind: "image", x: 10, y: 20, width: 50, height: 40 } as const;
  expect(showWholeImage({ ...frame, imageCrop: { x: 0.25, y: 0.5, width: 0.5, height: 0.5 } })).toEqual({
    x: -15,
    y: -20,
    width: 100,
    height: 80,
    imageCrop: { x: 0, y: 0, width: 1, height: 1 },
  });
});

test("each relation with the text is read back as it was stored", () => {
  const frame = { id: "a", kind: "image", x: 0, y: 0, width: 9, height: 9 } as const;
  for (const [name, stored] of Object.entries(TEXT_RELATIONS))
    expect(textRelationOf({ ...frame, ...stored })).toBe(name);
});
