/*
 * Starts Vitest on the storm test alone and hands it the rounds and the seed through the
 * environment.
 */
import { spawnSync } from "node:child_process";

const HELP = `Lets storms break over the real application, wherever the author writes: power cuts, also in long jobs, full disks,
files deleted, cut off or set back, another process on the same scene. After each, every word that was shown as saved
must be in the book, and none of them twice.

  node scripts/storm.mjs ROUNDS [SEED]`;

const [rounds, seed = String(Date.now() % 100_000)] = process.argv.slice(2);
// Written with a negation so that a missing or unreadable number, which becomes NaN, also shows
// the help.
if (!(Number(rounds) > 0)) {
  console.log(HELP);
  process.exit();
}
console.log(`Storm ${seed}`);
const command = ["vitest", "run", "--project", "e2e", "e2e/storm.test.ts", "--disable-console-intercept"];
const env = { ...process.env, STORM_ROUNDS: rounds, STORM_SEED: seed };
// The status is null when a signal ended the run, and that counts as a failure.
process.exitCode = spawnSync("npx", command, { stdio: "inherit", env }).status ?? 1;
