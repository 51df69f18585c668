import type { LayoutFrame } from "@marlevo/core";
import { expect, test } from "vitest";
import { STORY_ID } from "../masters/managedFrames";
import { picture } from "../pages/book.fixture";
import { wrapStory } from "./wrapStory";

const story: LayoutFrame = {
  id: "principal",
  kind: "text",
  storyId: STORY_ID,
  x: 20,
  y: 20,
  width: 110,
  height: 170,
};
const LINE_MM = 5;
/** As high as whole lines, and a tenth more. */
const [WHOLE, ABOVE, BELOW] = ["20,20 110×170", "20,20 110×55.1", "20,125 110×65"];
const around = (...place: [number, number, number, number]) => ({
  ...picture("faro", ...place),
  wrap: "around" as const,
});
const jump = (...place: [number, number, number, number]) => ({ ...picture("faro", ...place), wrap: "jump" as const });

test.each<[string, LayoutFrame[], string[]]>([
  ["runs around a picture", [around(60, 80, 30, 40)], [ABOVE, "20,75 37×50.1", "93,75 37×50.1", BELOW]],
  ["stops above a picture and goes on below", [jump(60, 80, 30, 40)], [ABOVE, BELOW]],
  ["needs a certain width beside a picture", [around(95, 80, 20, 40)], [ABOVE, "20,75 72×50.1", BELOW]],
  ["needs a certain height below a picture", [around(20, 100, 110, 82)], ["20,20 110×75.1"]],
  ["begins beside a picture that leaves a line above it", [around(90, 28, 50, 40)], ["20,20 67×55.1", "20,75 110×115"]],
  ["ends beside a picture that leaves a line below it", [around(90, 150, 50, 31)], ["20,20 110×125.1", "20,145 67×45"]],
  [
    "has no line between pictures twice",
    [around(90, 80, 50, 20), around(90, 113, 50, 20)],
    [ABOVE, "20,75 67×30.1", "20,105 67×35.1", "20,140 110×50"],
  ],
  ["finds nothing free between pictures that touch", [around(48, 80, 20, 40), around(70, 80, 30, 40)], [ABOVE, BELOW]],
  ["gives way to the stricter picture", [around(60, 80, 30, 40), jump(100, 80, 10, 40)], [ABOVE, BELOW]],
  ["goes on overleaf when a picture leaves no place", [around(10, 10, 130, 200)], []],
  ["stays whole beside a picture that only touches it", [around(130, 80, 20, 40), jump(60, 2, 20, 18)], [WHOLE]],
  ["stays whole under other pictures", [picture("faro", 60, 80, 30, 40)], [WHOLE]],
])("the text %s", (_rule, pictures, places) => {
  const frames = [story, ...pictures].map((frame) => ({ frame, origin: "page" as const }));
  const shown = wrapStory(frames, LINE_MM).map(({ frame }) => frame);
  const texts = shown.slice(0, -pictures.length);
  expect(texts.map(({ x, y, width, height }) => `${x},${y} ${width}×${height}`)).toEqual(places);
  expect(texts.map(({ id }) => id)).toEqual(
    places[0] === WHOLE ? ["principal"] : places.map((_, index) => `principal~w${index}`),
  );
  expect(shown.slice(-pictures.length)).toEqual(pictures);
});
