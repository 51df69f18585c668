import { linkSync, mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { LocalFolderStore, toFileText } from "@marlevo/core";
import type { Page } from "playwright-core";
import sharp from "sharp";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { clickToTextMs } from "./clickToTextMs";
import { type Row, timed } from "./row";
import { startOnProject } from "./startOnProject";

const PICTURES = 3000;

/** The author looks through the pictures of a long series, each as a camera gives it. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject(plantPictures);
  const press = (name: string) => page.getByRole("button", { name, exact: true }).first().click();
  await press("Lore");

  await row(`From a click to a gallery of ${PICTURES} pictures`, async () => {
    await press("Todo el Lore");
    await page.waitForTimeout(300);
    return clickToTextMs(page, () => press("Imágenes"), ".mlv-image-grid");
  });
  let share = 0;
  await row("From a leap in it until all pictures in view are there", () => {
    share += 1 / 6;
    return timed(() => leapTo(page, share));
  });
  await end();
}

async function leapTo(page: Page, share: number): Promise<void> {
  await page.locator(".mlv-gallery").evaluate((gallery, share) => {
    gallery.scrollTop = share * gallery.scrollHeight;
    return new Promise((resolve) => requestAnimationFrame(resolve)); // until then the pictures of before are in view
  }, share);
  await page.waitForFunction(() => {
    const places = [...document.querySelectorAll(".mlv-image")].filter((it) => {
      const { top, bottom } = it.getBoundingClientRect();
      return bottom > 0 && top < innerHeight;
    });
    return places.length > 0 && places.every((it) => it.querySelector("img")?.complete);
  });
}

/** One photo under many names: what it costs to read and to draw is the same. */
async function plantPictures(path: string): Promise<void> {
  const store = (await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Galería" })).store;
  const noise = { type: "gaussian", mean: 128, sigma: 30 } as const;
  const photo = sharp({ create: { width: 2400, height: 1600, channels: 3, background: "teal", noise } });
  const first = await store.createAsset("foto.jpg", new Uint8Array(await photo.jpeg({ quality: 90 }).toBuffer()));
  await store.close();
  const folder = join(path, "assets");
  mkdirSync(folder, { recursive: true });
  for (let number = 1; number < PICTURES; number++) {
    const id = first.id.slice(0, -4) + String(number).padStart(4, "0");
    writeFileSync(join(folder, `${id}.json`), toFileText({ ...first, id, name: `foto ${number}` }));
    linkSync(join(folder, `${first.id}.jpg`), join(folder, `${id}.jpg`));
  }
}
