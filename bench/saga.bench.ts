import { type BinderNode, createMeta, findRoot, LocalFolderStore } from "@marlevo/core";
import type { Page } from "playwright-core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { clickToTextMs } from "./clickToTextMs";
import { longestFrameMs } from "./longestFrameMs";
import { plantQuijote } from "./plantQuijote";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";
import { typeLetters } from "./typeLetters";

const FICHAS_A_VOLUME = 300;

/** The author goes on with a long series. What it costs more than a novel tells what grows with the book. */
export default async function addRows(row: Row): Promise<void> {
  for (const volumes of [1, 10]) {
    const { page, end } = await startOnProject((path) => plantSaga(path, volumes));
    const press = (name: string) => page.getByRole("button", { name, exact: true }).first().click();
    const saga = volumes === 1 ? "one volume" : `${volumes} volumes`;

    await press("Corcho");
    await page.getByRole("combobox", { name: "Carpeta" }).selectOption("Manuscrito");
    await row(`From a click to the outline of ${saga}`, async () => {
      await press("Fichas");
      await page.waitForTimeout(500);
      return clickToTextMs(page, () => press("Esquema"), ".mlv-outline tbody");
    });
    let isDraft = false;
    await row("The longest frame when a scene there changes its status", () => {
      isDraft = !isDraft;
      const status = page.getByRole("combobox", { name: /^Estado de/ }).first();
      return longestFrameMs(page, async () => void (await status.selectOption(isDraft ? "Borrador" : "Idea")));
    });

    await press("Lore");
    await row(`The slowest letter in the search of its lore`, async () => {
      await page.getByRole("searchbox").fill("");
      return (await typeLetters(page, "personaje de la saga")).at(-1) ?? 0;
    });

    await press("Escribir");
    await row("The longest frame while a name is replaced in all scenes", () => replaceMs(page));

    await end();
  }
}

let name = "Quijote";

/** To another name, and the next time back. */
async function replaceMs(page: Page): Promise<number> {
  const dialog = page.getByRole("dialog");
  await page.getByRole("button", { name: "Buscar y reemplazar…" }).click();
  const other = name === "Quijote" ? "Quixote" : "Quijote";
  const ms = await longestFrameMs(page, async () => {
    await dialog.getByLabel("Buscar").fill(name);
    await dialog.getByLabel("Reemplazar con").fill(other);
    await dialog.getByRole("button", { name: /^Reemplazar [1-9]/ }).click({ timeout: 60_000 });
    await dialog.getByRole("button", { name: "Cerrar" }).click({ timeout: 300_000 });
  });
  name = other;
  return ms;
}

export async function plantSaga(path: string, volumes: number): Promise<void> {
  await plantQuijote(path, volumes);
  const store = new LocalFolderStore(new NodeFileSystem(), path);
  const manifest = await store.open();
  const parentId = findRoot(manifest.binder, "bible").id;
  const fichas = Array.from({ length: volumes * FICHAS_A_VOLUME }, (_, order): BinderNode => {
    return { ...createMeta(), kind: "text", title: `Personaje ${order + 1} de la saga`, parentId, order, words: 0 };
  });
  await store.saveManifest({ ...manifest, binder: [...manifest.binder, ...fichas] }, manifest.rev);
  await store.close();
}
