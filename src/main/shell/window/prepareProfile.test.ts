/*
 * Runs prepareProfile against real shell processes that a hand-made lock names as holders of the
 * folder.
 */
import { type ChildProcess, spawn } from "node:child_process";
import { existsSync } from "node:fs";
import { mkdtemp, rm, symlink } from "node:fs/promises";
import { hostname, tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { kill } from "../chromium/launchChromium";
import { prepareProfile } from "./prepareProfile";

test("a start waits for the browser that a crash left on the same folder, and for no other program", async () => {
  const folder = await mkdtemp(join(tmpdir(), "marlevo-profile-"));
  async function hold(script: string, ...args: readonly string[]): Promise<ChildProcess> {
    const holder = spawn("sh", ["-c", script, ...args], { detached: true });
    // The earlier lock names this computer, so prepareProfile leaves it, and symlink fails on a
    // taken name.
    await rm(join(folder, "SingletonLock"), { force: true });
    await symlink(`${hostname()}-${holder.pid}`, join(folder, "SingletonLock"));
    return holder;
  }
  // The folder, passed as $0, shows up in the command line that prepareProfile reads. Ending takes
  // 0.3 s, far below the 5 s after which it would be killed.
  await hold('sleep 0.3; touch "$0/ended"', folder);
  await prepareProfile(folder);
  expect(existsSync(join(folder, "ended"))).toBe(true);

  // Nothing here names the folder, so the wait ends at the first look.
  const stranger = await hold("sleep 60; exit");
  await prepareProfile(folder);
  expect(stranger.exitCode).toBeNull();
  kill(stranger);
  await rm(folder, { recursive: true });
});
