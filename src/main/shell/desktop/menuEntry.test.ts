import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { leaveMenuEntry } from "./menuEntry";

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "menu-"));
  vi.stubEnv("XDG_DATA_HOME", folder);
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});

const file = () => join(folder, "applications/marlevo.desktop");
const leave = (place: string) =>
  leaveMenuEntry(
    { name: "Faro", iconPath: `${place}/icon.png`, command: ["/usr/bin/node", `${place}/start`], windowName: "faro" },
    join(folder, "copia"),
  );

test("the entry follows the application's folder, and stays away once the author has removed it", () => {
  leave("/casa/Faro");
  leave('/casa/100 % "mío" $1');
  expect(readFileSync(file(), "utf8").split("\n").slice(3, 6)).toEqual([
    String.raw`Exec="/usr/bin/node" "/casa/100 %% \\"mío\\" \\$1/start"`,
    'Icon=/casa/100 % "mío" $1/icon.png',
    "StartupWMClass=faro",
  ]);
  rmSync(file());
  leave("/casa/Faro");
  expect(() => readFileSync(file())).toThrow("ENOENT");
});
