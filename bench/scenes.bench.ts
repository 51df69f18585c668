import type { Page } from "playwright-core";
import { plantQuijote } from "./plantQuijote";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";
import { typeLetters } from "./typeLetters";

/** In a novel of some 400 scenes the author goes back to the scene before, and on again, and looks for a word. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject(plantQuijote);
  await page.keyboard.press("Tab");
  for (const row of ["Primera Parte", /^Capítulo/]) await page.getByRole("treeitem", { name: row }).first().click();
  for (const scene of [/, 1$/, /, 2$/]) {
    await page.getByRole("treeitem", { name: scene }).first().click();
    await page.getByRole("textbox", { name: "Texto de la escena" }).click();
    await page.waitForTimeout(500);
  }
  const keys = ["ArrowLeft", "ArrowRight"];
  let turns = 0;
  await row("From one scene to another, with the caret in its place", () => switchMs(page, `Alt+${keys[turns++ % 2]}`));

  const search = page.getByRole("searchbox");
  await row("The slowest letter while the whole novel is searched", async () => {
    await search.fill("");
    return (await typeLetters(page, "molinos de viento")).at(-1) ?? 0;
  });
  await row("From the last letter to the scenes found", () => searchMs(page));
  await end();
}

/** Until the text of the other scene is painted and has the keyboard. */
async function switchMs(page: Page, keys: string): Promise<number> {
  const switched = page.evaluate(async () => {
    const before = document.activeElement;
    const start = await new Promise<number>((resolve) => {
      addEventListener("keydown", ({ key, timeStamp }) => key !== "Alt" && resolve(timeStamp), { capture: true });
    });
    const nextFrame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    do await nextFrame();
    while (document.activeElement === before || !document.activeElement?.matches(".ProseMirror"));
    return performance.now() - start;
  });
  await page.waitForTimeout(300);
  await page.keyboard.press(keys);
  return switched;
}

/** Of these, 200 ms are a pause, in case more letters come. */
async function searchMs(page: Page): Promise<number> {
  await page.getByRole("searchbox").fill("");
  await page.getByRole("tree").waitFor();
  const found = page.evaluate(async () => {
    const start = await new Promise<number>((resolve) => {
      addEventListener("input", ({ timeStamp }) => resolve(timeStamp), { capture: true, once: true });
    });
    const nextFrame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    while (!document.querySelector(".mlv-result")) await nextFrame();
    return performance.now() - start;
  });
  await page.getByRole("searchbox").fill("molinos");
  return found;
}
