import { appendFileSync } from "node:fs";
import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { RecentProject } from "@marlevo/core";
import type { ShellWindow } from "./shell/shell";

/** Keeps what the editor notes about its work, so that a lost sentence can be traced. */
export function attachEditLog(window: ShellWindow, userData: string): void {
  const file = join(userData, "edicion.log");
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
