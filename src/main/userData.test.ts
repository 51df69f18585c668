import { mkdtempSync, readFileSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { deviceIdentity } from "./deviceIdentity";
import { userDataFolder } from "./userData";

test("the folder can be moved by a setting", () => {
  expect(userDataFolder({ MARLEVO_USER_DATA: "/datos" })).toBe("/datos");
  expect(userDataFolder({ XDG_CONFIG_HOME: "/casa/.config" }, "linux")).toBe("/casa/.config/Marlevo");
});

test("a computer keeps its id, and gets a new one when the file is damaged", () => {
  const folder = mkdtempSync(join(tmpdir(), "marlevo-"));
  const { deviceId } = deviceIdentity(folder);
  expect(readFileSync(join(folder, "device.json"), "utf8")).toBe(`{"deviceId":"${deviceId}"}`);
  expect(deviceIdentity(folder).deviceId).toBe(deviceId);

  writeFileSync(join(folder, "device.json"), '{"deviceId":7}');
  expect(deviceIdentity(folder).deviceId).toMatch(/^[0-9a-f-]{36}$/);
});
