import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { LocalFolderStore, type RecentProject } from "@marlevo/core";
import { startApplication } from "../e2e/application";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import type { Row } from "./row";

const PROJECTS = 200;

/** A project is open, and the author goes back to the list of two hundred. */
export default async function addRows(row: Row): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), "medida-"));
  const path = join(folder, "Libro 0.marlevo");
  await (await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Libro 0" })).store.close();
  mkdirSync(join(folder, "datos"));
  writeFileSync(join(folder, "datos/recent-projects.json"), JSON.stringify(projectsIn(folder)));

  const { page, kill } = await startApplication(folder);
  await row(`The home screen with ${PROJECTS} projects`, async () => {
    await page.getByRole("button", { name: "Proyectos" }).waitFor();
    const ms = await page.evaluate(async (count) => {
      const start = performance.now();
      const button = [...document.querySelectorAll("button")].find((each) => each.textContent === "Proyectos");
      button?.click();
      const nextFrame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
      while (document.querySelectorAll("li").length < count) await nextFrame();
      return performance.now() - start;
    }, PROJECTS);
    await page.getByRole("button", { name: /^Libro 0 / }).click();
    return ms;
  });
  await kill();
  rmSync(folder, { recursive: true });
}

/** In series, for of loose projects the list keeps only the last few. */
function projectsIn(folder: string): readonly RecentProject[] {
  return Array.from({ length: PROJECTS }, (_, i) => ({
    path: join(folder, `Libro ${i}.marlevo`),
    title: `Libro ${i}`,
    openedAt: new Date(-i).toISOString(),
    series: `Serie ${i % 30}`,
    seriesOrder: i,
  }));
}
