/*
 * Tests the folder for data outside any project: where it lies, who may read it, and what is kept
 * in it. Each test works on real files in a fresh temporary folder, removed afterwards.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { deviceIdentity } from "./deviceIdentity";
import { fakeWindow } from "./fakeWindow.fixture";
import { attachEditLog } from "./logs";
import { prepareUserData, userDataFolder } from "./userData";

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "marlevo-data-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

test("the folder can be moved by a setting", () => {
  expect(userDataFolder({ MARLEVO_USER_DATA: "/datos" })).toBe("/datos");
  // The platform is passed in, so the result doesn't depend on the computer that runs the test.
  expect(userDataFolder({ XDG_CONFIG_HOME: "/casa/.config" }, "linux")).toBe("/casa/.config/Marlevo");
});

test("no other user of the computer reads what lies there", () => {
  const data = join(folder, "datos");
  // mkdirSync leaves the rights of an existing folder alone, so only the later chmodSync can turn
  // 755 into 700.
  mkdirSync(data, { mode: 0o755 });
  prepareUserData(data);
  expect(statSync(data).mode & 0o777).toBe(0o700);
});

test("a folder that can't be used is named", () => {
  // A plain file in the folder's place makes mkdirSync throw, even with recursive set.
  writeFileSync(join(folder, "datos"), "");
  expect(() => prepareUserData(join(folder, "datos"))).toThrow(`no puede escribir en «${join(folder, "datos")}»`);
});

test("a computer keeps its id, and gets a new one when the file is damaged", () => {
  const { deviceId } = deviceIdentity(folder);
  expect(readFileSync(join(folder, "device.json"), "utf8")).toBe(`{"deviceId":"${deviceId}"}`);
  expect(deviceIdentity(folder).deviceId).toBe(deviceId);

  // Valid JSON, but the id is a number, so a new one in the form of a UUID must take its place.
  writeFileSync(join(folder, "device.json"), '{"deviceId":7}');
  expect(deviceIdentity(folder).deviceId).toMatch(/^[0-9a-f-]{36}$/);
});

test("the edit log keeps what the editor notes, nothing else, and not forever", () => {
  const { window, raise } = fakeWindow();
  // About 1.26 MB of old lines, with one recent line at the end that has to outlast the trimming.
  writeFileSync(join(folder, "edicion.log"), `${"[edicion] hace años\n".repeat(60_000)}[edicion] ayer\n`);
  attachEditLog(window, folder);
  // The mark counts only at the very start of a text, so the leading space keeps the second one
  // out.
  for (const text of ["[edicion] guardada", " [edicion] no", "otra cosa", "[edicion] cerrada"]) {
    raise("consoleMessage", text);
  }
  const lines = readFileSync(join(folder, "edicion.log"), "utf8").split("\n");
  expect(lines.length).toBeLessThan(60_000);
  // New lines carry a time, which is cut off before comparing. The last, empty entry comes from
  // the closing line break.
  expect(lines.slice(-4).map((line) => line.replace(/^\d{4}-\S+Z /, ""))).toEqual([
    "[edicion] ayer",
    "[edicion] guardada",
    "[edicion] cerrada",
    "",
  ]);
});
