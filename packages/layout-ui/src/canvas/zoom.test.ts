import { spreadsOf } from "@marlevo/layout-engine";
import { expect, test } from "vitest";
import { clampPage, fitZoom, spreadIndexOfPage, stepZoom } from "./zoom";

test.each([
  [0.5, 1, 0.65],
  [0.5, -1, 0.35],
  [0.5005, 1, 0.65],
  [0.57, -1, 0.5],
  [2, 1, 2],
  [0.1, -1, 0.1],
])("from %s in the direction %s the zoom steps to %s", (zoom, delta, next) => {
  expect(stepZoom(zoom, delta)).toBe(next);
});

test("a page and a spread fit with a margin, and a window without room changes nothing", () => {
  const page = { width: 152.4, height: 228.6 };
  expect(fitZoom({ width: 1000, height: 800 }, page)).toBe(0.85);
  expect(fitZoom({ width: 1000, height: 800 }, { ...page, width: 304.8 })).toBe(0.81);
  expect(fitZoom({ width: 60, height: 800 }, page, { fallback: 0.57 })).toBe(0.57);
});

test("a page beyond the book is its last one, and each lies in its spread", () => {
  expect([7.8, 2.9, -3, Number.NaN].map((index) => clampPage(index, 5))).toEqual([4, 2, 0, 0]);
  expect(clampPage(3, 0)).toBe(0);
  expect([0, 2, 3, 9].map((page) => spreadIndexOfPage(spreadsOf(5, true), page))).toEqual([0, 1, 2, 0]);
});
