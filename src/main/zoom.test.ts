import { expect, test } from "vitest";
import { nextZoom, zoomActionFor } from "./zoom";

test("the zoom keys want Ctrl or Command, and never Alt", () => {
  const press = { key: "+", ctrl: false, meta: false, alt: false };
  expect(zoomActionFor({ ...press, ctrl: true })).toBe("in");
  expect(zoomActionFor({ ...press, meta: true, key: "0" })).toBe("reset");
  expect(zoomActionFor(press)).toBeUndefined();
  expect(zoomActionFor({ ...press, ctrl: true, alt: true })).toBeUndefined();
});

test("zooming goes from tenth to tenth between 50 % and 200 %", () => {
  const up = Array.from({ length: 11 }).reduce<number[]>((all) => [...all, nextZoom(all.at(-1) ?? 1, "in")], []);
  expect(up).toEqual([1.1, 1.2, 1.3, 1.4, 1.5, 1.6, 1.7, 1.8, 1.9, 2, 2]);
  expect([nextZoom(1.25, "in"), nextZoom(0.5, "out"), nextZoom(1.7, "reset")]).toEqual([1.4, 0.5, 1]);
});
