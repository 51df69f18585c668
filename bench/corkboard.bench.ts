import type { Page } from "playwright-core";
import { clickToTextMs } from "./clickToTextMs";
import { longestFrameMs } from "./longestFrameMs";
import { plantScenes } from "./plantScenes";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";

const SCENES = 400;
const INFO = {
  status: "Borrador",
  synopsis: "Toca el bronce con las yemas y dice un nombre que nadie pronuncia desde hace cuarenta años.",
  tags: ["Oreste", "campana muda"],
};

/** The author lays out a whole novel on the corkboard, and drags a card over others. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject((path) => plantScenes(path, SCENES, INFO));
  await row(`From a click to a corkboard of ${SCENES} cards`, () => openMs(page));
  await row("The longest frame while one of them is dragged", () => longestFrameMs(page, () => dragCard(page)));
  await end();
}

async function openMs(page: Page): Promise<number> {
  await page.getByRole("button", { name: "Escribir" }).click();
  await page.waitForTimeout(300);
  return clickToTextMs(page, () => page.getByRole("button", { name: "Corcho" }).click(), "article");
}

/** Over three cards and back. */
async function dragCard(page: Page): Promise<void> {
  const cards = await page
    .getByRole("article")
    .evaluateAll((all) => all.slice(0, 4).map((card) => card.getBoundingClientRect().toJSON()));
  const places = cards.map(({ x, y }) => ({ x: x + 20, y: y + 20 }));
  for (const [turn, { x, y }] of [...places, ...places.toReversed()].entries()) {
    await page.mouse.move(x, y, { steps: 8 });
    if (turn === 0) await page.mouse.down();
  }
  await page.mouse.up();
}
