import type { Page } from "playwright-core";
import { startApplication } from "../e2e/application";
import { plantQuijote } from "./plantQuijote";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";

/** The author left off in the middle of a novel of some 400 scenes, and starts the application the next day. */
export default async function addRows(row: Row): Promise<void> {
  const { page, folder, ended, end } = await startOnProject(plantQuijote);
  for (const row of ["Segunda Parte", /^Capítulo/, /, 2$/]) {
    await page.getByRole("treeitem", { name: row }).first().click();
  }
  await page.getByRole("textbox", { name: "Texto de la escena" }).click();
  await page.close({ runBeforeUnload: true });
  await ended;

  await row("From the start to the last scene with its caret", async () => {
    const startedAt = Date.now();
    const { page, ended } = await startApplication(folder);
    const paintedAt = await sceneShownAt(page);
    await page.close({ runBeforeUnload: true });
    await ended;
    return paintedAt - startedAt;
  });
  await end();
}

/** The caret comes in the same frame as the text. */
async function sceneShownAt(page: Page): Promise<number> {
  await page.waitForFunction(() => document.activeElement?.matches(".ProseMirror"));
  return page.evaluate(async () => {
    const paint = await new Promise<PerformanceEntry>((resolve) => {
      const observer = new PerformanceObserver((list) => {
        const scene = list
          .getEntries()
          .find((entry) => (entry as LargestContentfulPaint).element?.closest(".ProseMirror"));
        if (scene) resolve(scene);
      });
      observer.observe({ type: "largest-contentful-paint", buffered: true });
    });
    return performance.timeOrigin + paint.startTime;
  });
}
