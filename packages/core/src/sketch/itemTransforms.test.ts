import { expect, test } from "vitest";
import type { Point } from "./canvas";
import type { HandlePull } from "./handlePull";
import { transformItem } from "./itemTransforms";
import { addImage, addLabel, addMark } from "./sketchAdditions";
import { updateMark } from "./sketchChanges";
import { emptySketch, type SketchData, type SketchRef } from "./sketchData";

const map = [
  (data: SketchData) => addMark(data, { kind: "town", x: 500, y: 500 }, "mark"),
  (data: SketchData) => addLabel(data, { x: 500, y: 500, text: "Mar" }, "label"),
  (data: SketchData) => addImage(data, { assetId: "a", x: 500, y: 500, width: 200, height: 100 }, "image"),
].reduce((data, add) => add(data), emptySketch());

const corner = (from: Point, to: Point, shift = false): HandlePull => ({ handle: "se", from, to, shift });
const turn = (to: Point, shift = false): HandlePull => ({ handle: "rot", from: [500, 400], to, shift });

test.each<[string, SketchRef["type"], HandlePull, object]>([
  ["a mark grows from the middle of its icon", "mark", corner([532, 500], [564, 532]), { scale: 2, x: 500, y: 500 }],
  ["a mark turns about its place", "mark", turn([600, 500]), { angle: 90 }],
  ["a text grows from its middle", "label", corner([550, 500], [600, 500]), { fontSize: 108 }],
  ["a text turns in steps", "label", turn([602, 490], true), { angle: 90 }],
  [
    "a picture keeps its proportions",
    "image",
    corner([600, 550], [700, 550]),
    { width: 300, height: 150, x: 550, y: 525 },
  ],
  [
    "a picture is stretched",
    "image",
    corner([600, 550], [700, 550], true),
    { width: 300, height: 100, x: 550, y: 500 },
  ],
])("%s", (_what, type, pull, expected) => {
  const { marks, labels, images } = transformItem(map, { type, id: type }, pull);
  expect({ mark: marks[0], label: labels[0], image: images[0] }[type as "mark"]).toMatchObject(expected);
});

test("a mark that lies on its side grows from where its icon is", () => {
  const lying = updateMark(map, "mark", { angle: 90 });
  const grown = transformItem(lying, { type: "mark", id: "mark" }, corner([532, 532], [532, 564]));
  expect(grown.marks[0]?.scale).toBe(2);
});
