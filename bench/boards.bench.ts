import { type GraphData, LocalFolderStore, newBoard } from "@marlevo/core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { longestFrameMs } from "./longestFrameMs";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";

const THINGS = 500;
const LINKS = 800;

/** The author drags something through a network that holds as much as one can. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject(plantNetwork);
  for (const name of ["Lore", "Redes conceptuales", "Abrir Alianzas"]) {
    await page.getByRole("button", { name, exact: true }).click();
  }
  const { x = 0, y = 0 } = (await page.getByRole("button", { name: "Elemento Casa 262" }).boundingBox()) ?? {};

  const drag = (fromX: number, fromY: number) => async () => {
    await page.mouse.move(fromX, fromY);
    await page.mouse.down();
    for (const way of [150, 0]) await page.mouse.move(fromX + way, fromY + way, { steps: 24 });
    await page.mouse.up();
  };
  await row(`The longest frame while one of ${THINGS} things is dragged`, () =>
    longestFrameMs(page, drag(x + 2, y + 2)),
  );
  await row("The same while the whole network is", () => longestFrameMs(page, drag(x - 2, y - 2)));
  await end();
}

async function plantNetwork(path: string): Promise<void> {
  const { store } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Saga" });
  const data: GraphData = {
    nodes: Array.from({ length: THINGS }, (_, i) => {
      return { id: `${i}`, label: `Casa ${i}`, x: (i % 25) * 180, y: Math.floor(i / 25) * 110 };
    }),
    links: Array.from({ length: LINKS }, (_, i) => {
      return { id: `l${i}`, kind: "ally", from: `${i % THINGS}`, to: `${(i * 7 + 2) % THINGS}` };
    }),
  };
  await store.saveBoard({ ...newBoard("network", "Alianzas"), data }, 0);
  await store.close();
}
