/*
 * Takes a picture of the built application as it looks with a given project, theme, size and
 * series of clicks. It prepares a temporary folder, starts the application on it, brings the
 * window to the wanted state and saves the picture. The folder is removed at the end, even when a
 * step throws.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { parseArgs } from "node:util";
import { load } from "./load.mjs";

const HELP = `Shows what the window looks like.

  node scripts/screenshot.mjs picture.png [--project FOLDER] [--theme paper|porcelain|dark]
                              [--size 1440x900] [--click WORDS]…

--click presses whatever bears those words, one after the other, before the picture is taken.
The project's folder is opened as it is: give a copy.`;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    project: { type: "string" },
    theme: { type: "string" },
    size: { type: "string", default: "1440x900" },
    click: { type: "string", multiple: true, default: [] },
    help: { type: "boolean" },
  },
});
/**
 * Resolved before load() changes the working directory to the root, so a relative path means the
 * caller's folder.
 */
const [picture] = positionals.map((path) => resolve(path));
if (!picture || values.help) {
  console.log(HELP);
  process.exit();
}

const folder = mkdtempSync(join(tmpdir(), "captura-"));
if (values.project) {
  const project = { path: resolve(values.project), title: "", openedAt: new Date().toISOString() };
  mkdirSync(join(folder, "datos"));
  writeFileSync(join(folder, "datos/recent-projects.json"), JSON.stringify([project]));
}
const { sitDown } = await load("e2e/author.ts");
const author = await sitDown(folder);
try {
  if (values.theme) {
    await author.page.evaluate((theme) => localStorage.setItem("marlevo.theme", theme), values.theme);
    // The theme is stored in the page, then the application is reopened to start with it.
    await author.closesAndReopensTheApp();
  }
  const [width, height] = values.size.split("x").map(Number);
  await author.page.setViewportSize({ width, height });
  await author.page.locator("#root > *").first().waitFor();
  try {
    for (const words of values.click) await author.page.getByText(words, { exact: true }).first().click();
  } finally {
    // Waits for the fonts, so that the text isn't pictured in a substitute.
    await author.page.evaluate(() => document.fonts.ready);
    await author.page.screenshot({ path: picture }); // Also shows why a click found nothing.
  }
  await author.closesTheApp();
} finally {
  await author.leaves();
  rmSync(folder, { recursive: true });
}
