import { expect, test } from "vitest";
import { PX_PER_MM } from "../pages/pxPerMm";
import { rulerMarks, rulerSteps } from "./rulerMarks";

test.each([
  [0.1, 20, 200],
  [0.25, 10, 100],
  [0.35, 10, 50],
  [0.5, 5, 50],
  [0.65, 5, 20],
  [0.8, 5, 20],
  [1, 2, 20],
  [1.25, 2, 20],
  [1.5, 2, 10],
  [2, 1, 10],
])("at the zoom %s marks stand every %s mm and numbers every %s", (zoom, minor, major) => {
  expect(rulerSteps(PX_PER_MM * zoom)).toEqual({ minor, major });
});

test("marks begin before the ruler and end behind it, with 0 at the page's edge", () => {
  const marks = rulerMarks(100, 800, PX_PER_MM);
  expect([marks[0]?.mm, marks.at(-1)?.mm]).toEqual([-28, 186]);
  expect(marks.find(({ mm }) => mm === 0)).toEqual({ mm: 0, px: 100, size: "major" });
  expect(marks.find(({ mm }) => mm === 4)?.size).toBe("middle");
});
