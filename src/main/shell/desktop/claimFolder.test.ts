/*
 * Plays several starts of the application within one process, each a call of claimFolder on a
 * fresh folder. The callback given to the first start decides whether a second one is sent away
 * with null or waits for its turn, and the spy on the console shows what the user would be told.
 */
import { mkdirSync, mkdtempSync, renameSync, rmSync } from "node:fs";
import { createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { claimFolder } from "./claimFolder";

let folder: string;
beforeEach(() => {
  // The name has 143 letters, too many for the address of a socket, so a claim by the plain path
  // would fail.
  folder = join(mkdtempSync(join(tmpdir(), "marlevo-")), "una carpeta con un nombre muy largo ".repeat(4).trim());
  mkdirSync(folder);
});
afterEach(() => rmSync(folder, { recursive: true }));

test("only the first start on a folder goes on, and hears of the second", async () => {
  const comeForward = vi.fn(() => true);
  const say = vi.spyOn(console, "log").mockReturnValue();
  expect(await claimFolder(folder, "1", comeForward)).not.toBeNull();
  expect(await claimFolder(folder, "1", () => true)).toBeNull();
  // The folder above is a claim of its own, so this start doesn't disturb the first.
  expect(await claimFolder(join(folder, ".."), "1", () => true)).not.toBeNull();
  expect(comeForward).toHaveBeenCalledTimes(1);
  expect(say).not.toHaveBeenCalled();
  expect(await claimFolder(folder, "2", () => true)).toBeNull();
  expect(say.mock.calls.join()).toContain("Sigue abierta la versión anterior");
});

test("a second start waits for a first that is about to end, until that lets go", async () => {
  const say = vi.spyOn(console, "log").mockReturnValue();
  const letGo = await claimFolder(folder, "1", () => false);
  const answered = vi.fn();
  void claimFolder(folder, "1", () => true).then(answered);
  await expect.poll(() => say.mock.calls.flat().join()).toContain("todavía se está cerrando");
  expect(answered).not.toHaveBeenCalled();
  // This cuts the waiting connection, upon which the second start tries again and finds the folder
  // free.
  letGo?.();
  await expect.poll(() => answered.mock.calls).toEqual([[expect.any(Function)]]);
});

test("of several starts in one moment one gets the folder, also where a crash left the door", async () => {
  // The socket begins in the folder above, whose path is short enough to listen on.
  const left = join(folder, "../abierta");
  const crashed = createServer();
  await new Promise<void>((resolve) => crashed.listen(left, resolve));
  renameSync(left, join(folder, "abierta")); // or it would go with the server, as it does not with a process that is killed
  crashed.close();
  const claims = await Promise.all([1, 2, 3].map(() => claimFolder(folder, "1", () => true)));
  expect(claims.filter(Boolean)).toHaveLength(1);
});
