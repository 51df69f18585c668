/*
 * Runs the browser search on shell scripts in a temporary folder that stands in for the whole
 * PATH, so browsers installed on the computer can't change the result. The scripts print a
 * version, fail or name a snap, which is all that the code under test looks at.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { homedir, tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { findChromium, writableFolder } from "./findChromium";

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "marlevo-browsers-"));
  vi.stubEnv("PATH", folder);
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});

function install(name: string, script: string): string {
  const program = join(folder, name);
  writeFileSync(program, `#!/bin/sh\n${script}\n`, { mode: 0o755 });
  return program;
}

test("of several browsers one that is new enough draws the window", () => {
  expect(() => findChromium()).toThrow("Instala Chromium");
  const old = install("chromium", "echo Chromium 120.0.6099.224 built on Debian");
  // Alone, it is returned without being asked for its version, though 120 is below the oldest
  // allowed, 140.
  expect(findChromium()).toBe(old);
  // A program that fails when asked for its version counts as too old.
  install("google-chrome", "exit 127");
  const recent = install("brave-browser", "echo Brave Browser 151.1.70.117");
  expect(findChromium()).toBe(recent);
  expect(findChromium("chromium")).toBe(old);
  expect(() => findChromium("chromiun")).toThrow("MARLEVO_CHROMIUM dice «chromiun»");
});

test("a snap gets its profile where it may write", () => {
  // This script is read, not run: the snap's name comes from its text.
  const snap = install("chromium-browser", 'exec /snap/bin/chromium "$@"');
  expect(writableFolder(snap, "/home/ana/.config/Marlevo")).toBe(
    join(homedir(), "snap/chromium/common/home/ana/.config/Marlevo"),
  );
  expect(writableFolder(install("chromium", "exec /usr/lib/chromium"), "/datos")).toBe("/datos");
});
