import { expect, test, vi } from "vitest";
import { claimFolder } from "./claimFolder";

test("only the first start on a folder goes on, and hears of the second", async () => {
  const comeForward = vi.fn(() => true);
  const say = vi.spyOn(console, "log").mockReturnValue();
  expect(await claimFolder("/tmp/libros", "1", comeForward)).not.toBeNull();
  expect(await claimFolder("/tmp/libros", "1", () => true)).toBeNull();
  expect(await claimFolder("/tmp/otros", "1", () => true)).not.toBeNull();
  expect(comeForward).toHaveBeenCalledTimes(1);
  expect(say).not.toHaveBeenCalled();
  expect(await claimFolder("/tmp/libros", "2", () => true)).toBeNull();
  expect(say.mock.calls.join()).toContain("Sigue abierta la versión anterior");
});

test("a second start waits for a first that is about to end, until that lets go", async () => {
  const say = vi.spyOn(console, "log").mockReturnValue();
  const letGo = await claimFolder("/tmp/cuentos", "1", () => false);
  const answered = vi.fn();
  void claimFolder("/tmp/cuentos", "1", () => true).then(answered);
  await expect.poll(() => say.mock.calls.flat().join()).toContain("todavía se está cerrando");
  expect(answered).not.toHaveBeenCalled();
  letGo?.();
  await expect.poll(() => answered.mock.calls).toEqual([[expect.any(Function)]]);
});
