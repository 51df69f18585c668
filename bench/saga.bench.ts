import { setTimeout as wait } from "node:timers/promises";
import { type Binder, type BinderNode, createMeta, findRoot, LocalFolderStore, newDocumentRecord } from "@marlevo/core";
import type { Page } from "playwright-core";
import { breakWindow } from "../e2e/application";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { clickToTextMs } from "./clickToTextMs";
import { longestFrameMs } from "./longestFrameMs";
import { plantQuijote } from "./plantQuijote";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";
import { typeLetters } from "./typeLetters";

const FICHAS_A_VOLUME = 300;

/** The author goes on with a long series. What costs more there than in a novel grows with the book. */
export default async function addRows(row: Row): Promise<void> {
  for (const volumes of [1, 10]) {
    const { page, folder, end } = await startOnProject((path) => plantSaga(path, volumes));
    const press = (name: string) => page.getByRole("button", { name, exact: true }).first().click();

    await press("Corcho");
    await page.getByRole("combobox", { name: "Carpeta" }).selectOption("Manuscrito");
    await row(`From a click to the outline of ${400 * volumes} scenes`, async () => {
      await press("Fichas");
      await page.waitForTimeout(500);
      return clickToTextMs(page, () => press("Esquema"), ".mlv-outline tbody");
    });
    const status = page.getByRole("combobox", { name: /^Estado de/ }).first();
    const statuses = ["Idea", "Borrador"];
    await row("The longest frame when one of them changes its status", () =>
      longestFrameMs(page, async () => {
        await status.selectOption(statuses.reverse()[0] ?? "");
      }),
    );

    await page.locator(".mlv-outline tbody button").first().click();
    await page.getByRole("textbox", { name: "Texto de la escena" }).click();
    await row(
      "The slowest letter in one of them",
      async () => (await typeLetters(page, "el barco tocaba tierra ")).at(-1) ?? 0,
    );
    await row("The longest frame while it is typed in and all is saved", () =>
      longestFrameMs(page, async () => {
        await typeLetters(page, "y nadie ");
        await page.waitForTimeout(SAVED_AFTER_MS);
      }),
    );

    await press("Lore");
    await row(`The slowest letter while ${FICHAS_A_VOLUME * volumes} fichas are searched`, async () => {
      await page.getByRole("searchbox").fill("");
      return (await typeLetters(page, "personaje de la saga")).at(-1) ?? 0;
    });

    await press("Escribir");
    const names = ["hidalgo", "caballerete"];
    await row("The longest frame while a word is replaced in the whole book", () => replaceMs(page, names));
    await row("The longest frame while all pages are laid out", () => layOutMs(folder));
    await end();
  }
}

/** The outline follows the text after some seconds. */
const SAVED_AFTER_MS = 7000;

/** To another name, and the next time back. */
async function replaceMs(page: Page, names: string[]): Promise<number> {
  const [name = "", other = ""] = names;
  names.reverse();
  const dialog = page.getByRole("dialog");
  await page.getByRole("button", { name: "Buscar y reemplazar…" }).click();
  return longestFrameMs(page, async () => {
    await dialog.getByLabel("Buscar").fill(name);
    await dialog.getByLabel("Reemplazar con").fill(other);
    await dialog.getByRole("button", { name: /^Reemplazar [1-9]/ }).click({ timeout: LONG_MS });
    await dialog.getByRole("button", { name: "Cerrar" }).click({ timeout: LONG_MS });
  });
}

const LONG_MS = 600_000;
/** One that broke sooner would not come back: it would only break again. */
const WINDOW_LIVES_MS = 11_000;

/** In a new window, which knows no page yet. */
async function layOutMs(folder: string): Promise<number> {
  await wait(WINDOW_LIVES_MS);
  const page = await breakWindow(folder);
  await page.getByRole("button", { name: "Maquetar", exact: true }).click({ timeout: LONG_MS });
  const bring = page.getByRole("button", { name: "Traer manuscrito…" });
  const status = page.locator(".mlv-pages-status__text");
  await bring.or(status).first().waitFor();
  if (await bring.isVisible()) {
    await bring.click();
    await page.getByRole("button", { name: /^Todo el Manuscrito/ }).click();
  }
  return longestFrameMs(page, () => status.filter({ hasText: /^[\d.]+ páginas$/ }).waitFor({ timeout: LONG_MS }));
}

async function plantSaga(path: string, volumes: number): Promise<void> {
  await plantQuijote(path);
  const store = new LocalFolderStore(new NodeFileSystem(), path);
  const manifest = await store.open();
  let { binder } = manifest;
  for (let volume = 2; volume <= volumes; volume++) binder = [...binder, ...(await copyVolume(store, manifest.binder))];
  const parentId = findRoot(binder, "bible").id;
  const fichas = Array.from({ length: volumes * FICHAS_A_VOLUME }, (_, order): BinderNode => {
    return { ...createMeta(), kind: "text", title: `Personaje ${order + 1} de la saga`, parentId, order, words: 0 };
  });
  await store.saveManifest({ ...manifest, binder: [...binder, ...fichas] }, manifest.rev);
  await store.close();
}

async function copyVolume(store: LocalFolderStore, binder: Binder): Promise<Binder> {
  const nodes = binder.filter(({ role }) => !role);
  const ids = new Map(nodes.map(({ id }) => [id, createMeta().id]));
  const idOf = (id: string | null) => ids.get(id ?? "") ?? id;
  for (const { id, kind } of nodes) {
    if (kind === "text")
      await store.saveDocument(newDocumentRecord(idOf(id) ?? "", (await store.loadDocument(id)).content), 0);
  }
  return nodes.map((node) => ({ ...node, id: idOf(node.id) ?? "", parentId: idOf(node.parentId) }));
}
