import { appendFileSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { RecentProject } from "@marlevo/core";
import type { ShellWindow } from "./shell/shell";

/** Some months of work. Nobody traces a sentence further back. */
const KEPT_BYTES = 1_000_000;

/** Keeps what the editor notes about its work, so that a lost sentence can be traced. */
export function attachEditLog(window: ShellWindow, userData: string): void {
  const file = join(userData, "edicion.log");
  shorten(file);
  window.on("consoleMessage", (text) => {
    if (!text.startsWith("[edicion]")) return;
    try {
      appendFileSync(file, `${new Date().toISOString()} ${text}\n`);
    } catch {
      // A full disk must not stop the author over a diagnostic line.
    }
  });
}

/** Says which folders this run uses: the first thing to ask when projects seem to be gone. */
export async function writeStartupLog(
  userData: string,
  readRecent: () => Promise<readonly RecentProject[]>,
): Promise<void> {
  try {
    const record = {
      at: new Date().toISOString(),
      userData,
      cwd: process.cwd(),
      recentFile: join(userData, "recent-projects.json"),
      recentCount: (await readRecent()).length,
    };
    await writeFile(join(userData, "arranque.log"), JSON.stringify(record, null, 2));
  } catch {
    // Only a diagnostic.
  }
}

function shorten(file: string): void {
  try {
    if (statSync(file).size <= KEPT_BYTES) return;
    const text = readFileSync(file, "utf8");
    writeFileSync(file, text.slice(text.indexOf("\n", text.length - KEPT_BYTES) + 1));
  } catch {
    // There is none yet, or the disk refuses it and the next start tries again.
  }
}
