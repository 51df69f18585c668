import { expect, test } from "vitest";
import { nextZoom } from "./zoom";

test("zooming goes from tenth to tenth between 50 % and 200 %", () => {
  const up = Array.from({ length: 11 }).reduce<number[]>((all) => [...all, nextZoom(all.at(-1) ?? 1, "in")], []);
  expect(up).toEqual([1.1, 1.2, 1.3, 1.4, 1.5, 1.6, 1.7, 1.8, 1.9, 2, 2]);
  expect([nextZoom(1.25, "in"), nextZoom(0.5, "out"), nextZoom(1.7, "reset")]).toEqual([1.4, 0.5, 1]);
});
