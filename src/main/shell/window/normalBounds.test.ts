import { expect, test } from "vitest";
import { APP_NAME } from "./firstPaint";
import { withNormalBounds } from "./normalBounds";

const NORMAL = { left: 120, top: 60, width: 1200, height: 760 };

test.each([
  ["maximised", [0, 19, 1600, 1000], true, [120, 60, 1320, 820]],
  ["maximised on the screen beside it", [1600, 0, 3200, 1000], true, [1600, 60, 2800, 820]],
  ["maximised on a smaller screen", [0, 0, 1024, 768], true, [0, 8, 1200, 768]],
  ["not maximised", [5, 5, 1005, 705], false, [5, 5, 1005, 705]],
])("a window closed %s goes back to the size it had before", (_case, closed, maximized, expected) => {
  const settings = ([left, top, right, bottom]: number[]) =>
    JSON.stringify({ browser: { places: { [APP_NAME]: { left, top, right, bottom, maximized } } }, other: {} });
  expect(withNormalBounds(settings(closed), NORMAL)).toBe(settings(expected));
});
