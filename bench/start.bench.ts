import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { startApplication } from "../e2e/application";
import type { Row } from "./row";

export default async function addRows(row: Row): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), "medida-"));
  await row("From the start to the visible home page", async () => {
    const startedAt = Date.now();
    const { page, kill } = await startApplication(folder);
    const paintedAt = await page.evaluate(async () => {
      const paint = await new Promise<PerformanceEntry>((resolve) => {
        const observer = new PerformanceObserver((list) => resolve(list.getEntries()[0] as PerformanceEntry));
        observer.observe({ type: "paint", buffered: true });
      });
      return performance.timeOrigin + paint.startTime;
    });
    await kill();
    return paintedAt - startedAt;
  });
  rmSync(folder, { recursive: true });
}
