import { spawn } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

const LIMIT_MINUTES = 25; // a busy computer needs more than ten for what takes two on a quiet one

export const types = { name: "tipos", command: ["npx", "tsc", "--noEmit"] };
export const lint = { name: "estilo", command: ["npx", "biome", "check", "--diagnostic-level=error"] };
export const tests = (project) => ({
  name: project,
  command: ["npx", "vitest", "run", "--project", project],
  counts: true,
});

/**
 * Runs the steps of each group side by side, one group after the other. Only a step that failed shows what it printed.
 * All that they leave in the folder for temporary files goes at the end, unless a test failed and names something there.
 * The last line sums up the tests of all; a step without tests of its own counts as one.
 */
export async function runSteps(...groups) {
  const folder = mkdtempSync(join(tmpdir(), "marlevo-"));
  process.env.TMPDIR = folder;
  const results = [];
  for (const group of groups) {
    results.push(...(await Promise.all(group.map((step) => runStep(step, join(folder, `${step.name}.json`))))));
  }
  const sum = (key) => results.reduce((total, result) => total + result[key], 0);
  if (sum("failed") === 0) rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  console.log(`\n${sum("passed")} passed, ${sum("failed")} failed`);
  process.exitCode = sum("failed") > 0 ? 1 : 0;
}

async function runStep({ name, command, counts }, report) {
  const reporters = counts ? ["--reporter=minimal", "--reporter=json", `--outputFile.json=${report}`] : [];
  const started = Date.now();
  const { isGood, output } = await runBounded([...command, ...reporters]);
  const result = counts ? readCounts(report, isGood) : { passed: isGood ? 1 : 0, failed: isGood ? 0 : 1 };

  const seconds = ((Date.now() - started) / 1000).toFixed(1);
  console.log(`${isGood ? "✓" : "✗"} ${name} (${counts ? `${result.passed + result.failed}, ` : ""}${seconds} s)`);
  if (!isGood) console.log(output.trimEnd());
  return result;
}

/** A file that fails before its first test, or a runner that ended badly, counts as a failure too. */
function readCounts(report, isGood) {
  let counts = { passed: 0, failed: 0 };
  try {
    const { numPassedTests, numFailedTests, testResults } = JSON.parse(readFileSync(report, "utf8"));
    const brokenFiles = testResults.filter((file) => file.status === "failed" && file.assertionResults.length === 0);
    counts = { passed: numPassedTests, failed: numFailedTests + brokenFiles.length };
  } catch {
    // No report: the runner did not get that far, and its exit code says so.
  }
  return isGood || counts.failed > 0 ? counts : { ...counts, failed: 1 };
}

/** Each program leads a process group of its own, so whatever it leaves behind ends with it. */
function runBounded([program, ...args]) {
  return new Promise((resolve) => {
    const child = spawn(program, args, {
      detached: true,
      stdio: ["ignore", "pipe", "pipe"],
      env: { ...process.env, NO_COLOR: "1", FORCE_COLOR: undefined },
    });
    let output = "";
    for (const stream of [child.stdout, child.stderr])
      stream.setEncoding("utf8").on("data", (text) => (output += text));

    const endGroup = () => {
      try {
        process.kill(-child.pid, "SIGKILL");
      } catch {
        // Nobody left.
      }
    };
    const limit = setTimeout(() => {
      output += `\nNo terminó en ${LIMIT_MINUTES} minutos.`;
      endGroup();
    }, LIMIT_MINUTES * 60_000);
    const interrupt = () => {
      endGroup();
      process.exit(130);
    };
    process.once("SIGINT", interrupt).once("SIGTERM", interrupt);

    child.once("exit", (code) => {
      clearTimeout(limit);
      endGroup();
      resolve({ isGood: code === 0, output });
    });
  });
}
