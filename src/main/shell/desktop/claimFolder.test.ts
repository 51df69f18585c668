import { expect, test } from "vitest";
import { claimFolder } from "./claimFolder";

test("only the first start on a folder goes on, and hears of the second", async () => {
  let secondStarts = 0;
  expect(await claimFolder("/tmp/libros", () => secondStarts++)).toBe(true);
  expect(await claimFolder("/tmp/libros", () => {})).toBe(false);
  expect(await claimFolder("/tmp/otros", () => {})).toBe(true);
  await expect.poll(() => secondStarts).toBe(1);
});
