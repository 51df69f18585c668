import { type GraphData, type LinkKind, LocalFolderStore, newBoard } from "@marlevo/core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { longestFrameMs } from "./longestFrameMs";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";

const THINGS = 500;
const LINKS = 800;
/** Not as many as fit, so that others can join. */
const FAMILIES = [200, 480];

/** The author drags something through a network that holds as much as one can, and adds people to large families. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject(plantBoards);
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

  for (const people of FAMILIES) {
    for (const name of ["Árboles genealógicos", `Abrir Familia de ${people}`]) {
      await page.getByRole("button", { name, exact: true }).click();
    }
    await page.getByRole("button", { name: "Elemento Persona 1", exact: true }).waitFor();
    await row(`The longest frame while somebody joins a family of ${people}`, () =>
      longestFrameMs(page, async () => {
        await page.getByRole("textbox", { name: "Nombre nuevo" }).fill("Oreste");
        await page.keyboard.press("Enter");
      }),
    );
    await page.getByRole("button", { name: "← Volver a la lista" }).click();
  }
  await end();
}

async function plantBoards(path: string): Promise<void> {
  const { store } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Saga" });
  const data: GraphData = {
    nodes: Array.from({ length: THINGS }, (_, i) => {
      return { id: `${i}`, label: `Casa ${i}`, x: (i % 25) * 180 + 1, y: Math.floor(i / 25) * 110 };
    }),
    links: Array.from({ length: LINKS }, (_, i) => {
      return { id: `l${i}`, kind: "ally", from: `${i % THINGS}`, to: `${(i * 7 + 2) % THINGS}` };
    }),
  };
  await store.saveBoard({ ...newBoard("network", "Alianzas"), data }, 0);
  for (const people of FAMILIES) {
    await store.saveBoard({ ...newBoard("tree", `Familia de ${people}`), data: familyOf(people) }, 0);
  }
  await store.close();
}

/** Couples with two children, each of whom marries. */
function familyOf(people: number): GraphData {
  const couples = Math.floor(people / 2);
  const tie = (kind: LinkKind, from: number, to: number) => ({
    id: `${kind} ${from} ${to}`,
    kind,
    from: `${from}`,
    to: `${to}`,
  });
  return {
    nodes: Array.from({ length: people }, (_, i) => ({ id: `${i}`, label: `Persona ${i}`, x: 0, y: 0 })),
    links: Array.from({ length: couples }, (_, i) => {
      const parents = 2 * Math.floor((i - 1) / 2);
      const partners = tie("partner", 2 * i, 2 * i + 1);
      return i === 0 ? [partners] : [partners, tie("parent", parents, 2 * i), tie("parent", parents + 1, 2 * i)];
    }).flat(),
  };
}
