import { type BinderNode, createMeta, findRoot, LocalFolderStore } from "@marlevo/core";
import type { Page } from "playwright-core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";

const SCENES = 5000;

/** The author turns the wheel over a long outline. A screen shows a frame every 16.7 ms; a longer one was dropped. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject(plantScenes);
  await page.getByRole("treeitem", { name: "Escena 1", exact: true }).hover();
  await row(`The longest frame while ${SCENES} rows scroll`, () => longestFrameMs(page));
  await end();
}

async function longestFrameMs(page: Page): Promise<number> {
  const longest = page.evaluate(async () => {
    const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve));
    const frames = [await nextFrame()];
    while (frames.length < 60) frames.push(await nextFrame());
    return Math.max(...frames.map((time, i) => time - (frames[i - 1] ?? time)));
  });
  for (let turns = 0; turns < 60; turns++) await page.mouse.wheel(0, 400);
  return longest;
}

async function plantScenes(path: string): Promise<void> {
  const { store, manifest } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Saga" });
  const parentId = findRoot(manifest.binder, "manuscript").id;
  const scenes = Array.from({ length: SCENES }, (_, i): BinderNode => {
    return {
      ...createMeta(),
      kind: "text",
      title: `Escena ${i + 1}`,
      parentId,
      order: i,
      words: 0,
      status: "Borrador",
    };
  });
  await store.saveManifest({ ...manifest, binder: [...manifest.binder, ...scenes] }, manifest.rev);
  await store.close();
}
