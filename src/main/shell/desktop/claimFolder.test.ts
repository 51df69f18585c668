import { expect, test, vi } from "vitest";
import { claimFolder } from "./claimFolder";

test("only the first start on a folder goes on, and hears of the second", async () => {
  const comeForward = vi.fn(() => true);
  expect(await claimFolder("/tmp/libros", comeForward)).toBe(true);
  expect(await claimFolder("/tmp/libros", () => true)).toBe(false);
  expect(await claimFolder("/tmp/otros", () => true)).toBe(true);
  expect(comeForward).toHaveBeenCalledTimes(1);
});

test("a second start waits for a first that is about to end", async () => {
  const say = vi.spyOn(console, "log").mockReturnValue();
  expect(await claimFolder("/tmp/cuentos", () => false)).toBe(true);
  const answered = vi.fn();
  void claimFolder("/tmp/cuentos", () => true).then(answered);
  await expect.poll(() => say.mock.calls.flat().join()).toContain("todavía se está cerrando");
  expect(answered).not.toHaveBeenCalled();
});
