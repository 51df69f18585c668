import { clickToTextMs } from "./clickToTextMs";
import { plantScenes } from "./plantScenes";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";

const SCENES = 900;
const CHARACTERS = 300;

/** The author looks someone up in the world of a long series. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject((path) => plantScenes(path, SCENES, { tags: ["agua"] }, CHARACTERS));
  const press = (name: string) => page.getByRole("button", { name, exact: true }).first().click();

  await row(`From a click to the lore of a book with ${SCENES + CHARACTERS} scenes and fichas`, async () => {
    await press("Escribir");
    await page.waitForTimeout(300);
    return clickToTextMs(page, () => press("Lore"), "[aria-label='Fichas por tipo']");
  });
  await row(`From there to its ${CHARACTERS} characters`, async () => {
    await press("Todo el Lore");
    await page.waitForTimeout(300);
    return clickToTextMs(page, () => press("Personajes"), "[aria-label='Fichas: Personaje']");
  });
  await end();
}
