import { join } from "node:path";
import {
  addLabel,
  addMark,
  addPath,
  addShape,
  type Board,
  LocalFolderStore,
  newBoard,
  newSketchForLevel,
  type Point,
  type SketchData,
} from "@marlevo/core";
import type { Page } from "playwright-core";
import { answerNextDialog, takeTimeAtDialogs } from "../e2e/application";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { clickToTextMs } from "./clickToTextMs";
import { longestFrameMs } from "./longestFrameMs";
import { type Row, timed } from "./row";
import { startOnProject } from "./startOnProject";

/** The author works on a map about as full as still travels to the cloud. */
export default async function addRows(row: Row): Promise<void> {
  const { page, folder, end } = await startOnProject(plantMap);
  await page.setViewportSize({ width: 1440, height: 900 });
  const press = (name: string) => page.getByRole("button", { name, exact: true }).click();
  await press("Mapas");
  await row("From a click to a full map", async () => {
    const back = page.getByRole("button", { name: "← Volver a la lista" });
    if (await back.isVisible()) await back.click();
    await page.waitForTimeout(500);
    return clickToTextMs(page, () => press("Abrir Ardemar"), "[aria-label='Dibujo del mapa']");
  });
  await page.waitForTimeout(3000);

  const frames = (name: string, act: () => Promise<void>) =>
    row(`The longest frame while ${name}`, async () => {
      await page.waitForTimeout(1500); // what was drawn last time has come to rest
      return longestFrameMs(page, act);
    });
  await frames("it is zoomed", async () => {
    await page.mouse.move(600, 500);
    for (let notch = 0; notch < 10; notch++) {
      await page.mouse.wheel(0, notch < 5 ? -100 : 100);
      await page.waitForTimeout(30);
    }
  });
  await press("Acercar");
  await press("Mover el mapa");
  await frames("it is moved", () => sweep(page, 600, 500));
  await press("Pincel");
  await frames("the brush paints", () => sweep(page, 600, 500, { letGo: false }));
  await page.keyboard.press("Escape");
  await page.mouse.up();
  await press("Restablecer el zoom");
  await press("Seleccionar");
  const mark = await page.locator("[data-item='mark:150'] rect").first().boundingBox();
  await frames("a place is dragged", () => sweep(page, (mark?.x ?? 0) + 8, (mark?.y ?? 0) + 8));
  const coast = await page.locator("[data-item='shape:0'] path").first().boundingBox();
  const { x, y, width, height } = coast ?? { x: 0, y: 0, width: 0, height: 0 };
  // Only its middle is free of places and texts.
  await frames("a painted coast is dragged", () => sweep(page, x + width / 2, y + height / 2));

  await page.getByRole("combobox", { name: "Tamaño de la imagen" }).selectOption("6000 × 3900 px");
  const picture = join(folder, "Ardemar.png");
  const save = () => {
    answerNextDialog(folder, [picture]);
    return timed(async () => {
      await press("Guardar como imagen PNG…");
      await page.getByText(`Guardado en ${picture}`).waitFor({ timeout: 300_000 });
    });
  };
  await row("The map as a picture 6000 pixels wide", save);
  takeTimeAtDialogs(folder, CHOOSING_S);
  await row(`What of it is left after ${CHOOSING_S} s in which its place is chosen`, async () => {
    return (await save()) - CHOOSING_S * 1000;
  });
  await end();
}

const CHOOSING_S = 3;

async function sweep(page: Page, x: number, y: number, { letGo = true } = {}): Promise<void> {
  await page.mouse.move(x, y);
  await page.mouse.down();
  for (const way of [120, 0]) await page.mouse.move(x + way, y + way / 2, { steps: 20 });
  if (letGo) await page.mouse.up();
}

async function plantMap(path: string): Promise<void> {
  const { store } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Saga" });
  const board: Board = { ...newBoard("sketch", "Ardemar"), data: fullMap() };
  await store.saveBoard(board, 0);
  await store.close();
}

function fullMap(): SketchData {
  let map = newSketchForLevel("world");
  const place = (index: number, columns: number, rows: number): Point => [
    ((index % columns) + 0.5) * (2000 / columns),
    (Math.floor(index / columns) + 0.5) * (1300 / rows),
  ];
  for (let i = 0; i < 15; i++) {
    map = addShape(map, { kind: "land", points: coast(place(i, 5, 3), 170, 780), name: `Tierra ${i}` }, `${i}`);
  }
  for (let i = 0; i < 60; i++) map = addShape(map, { kind: "land", points: coast(place(i, 10, 6), 30, 12) });
  for (let i = 0; i < 60; i++) {
    const [x, y] = place(i, 10, 6);
    map = addPath(map, { kind: i % 2 ? "river" : "road", points: [[x - 80, y], [x, y + 30], [x + 80, y]] }); // biome-ignore format: a way
    map = addLabel(map, { x, y: y + 60, text: `Comarca ${i}`, fontSize: 30 });
  }
  for (let i = 0; i < 300; i++) {
    const [x, y] = place(i, 20, 15);
    map = addMark(map, { kind: i % 3 ? "mountain" : "town", x, y, label: `Lugar ${i}` }, `${i}`);
  }
  return map;
}

/** As a brush leaves it: its points lie closer than a hand would set them. */
function coast([x, y]: Point, radius: number, count: number): Point[] {
  return Array.from({ length: count }, (_, i) => {
    const turn = (i / count) * 2 * Math.PI;
    const far = radius * (0.85 + 0.1 * Math.sin(turn * 9) + 0.04 * Math.sin(turn * 41));
    return [x + far * Math.cos(turn), y + far * 0.75 * Math.sin(turn)];
  });
}
