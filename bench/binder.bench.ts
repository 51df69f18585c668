import { longestFrameMs } from "./longestFrameMs";
import { plantScenes } from "./plantScenes";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";

const SCENES = 5000;

/** The author turns the wheel over a long outline. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject((path) => plantScenes(path, SCENES, { status: "Borrador" }));
  await page.getByRole("treeitem", { name: "Escena 1", exact: true }).hover();
  await row(`The longest frame while ${SCENES} rows scroll`, () =>
    longestFrameMs(page, async () => {
      for (let turns = 0; turns < 60; turns++) await page.mouse.wheel(0, 400);
    }),
  );
  await end();
}
