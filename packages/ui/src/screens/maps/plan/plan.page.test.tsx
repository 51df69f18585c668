/*
 * Runs the whole plan editor in a real browser and checks both what is on the screen and what is
 * stored in the novel. `openHouse` creates the board, shows the editor and returns functions that
 * read the stored plan; the other helpers find controls by their Spanish names and turn metres
 * into places on the sheet. Expected coordinates are in canvas units, 2000 for 30 metres, so a
 * metre is 66.7 units.
 */
import {
  addFloor,
  addRoom,
  type Board,
  boardSketch,
  emptyPlan,
  type Floor,
  newSketchForLevel,
  type SketchData,
} from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../../state/openNovel.fixture";
import { ProjectContext } from "../../../state/useProject";
import { DrawnMapEditor } from "../DrawnMapEditor";

/** An empty house, 30 metres wide: a square of the grid measures half a metre, 33.3 units. */
async function openHouse(change: Partial<SketchData> = {}, foundId?: string) {
  const novel = await openNovel();
  const { id } = (await novel.controller.boards.create("sketch", "Casa", {
    ...newSketchForLevel("building"),
    ...change,
  })) as Board;
  // The fixed size gives the sheet room to be drawn and pressed on; the exact width does not
  // matter, since `at` measures it.
  show(
    <ProjectContext value={novel.controller}>
      <div style={{ display: "flex", height: 800, width: 1400 }}>
        <DrawnMapEditor boardId={id} foundId={foundId} onOpenBoard={() => {}} />
      </div>
    </ProjectContext>,
  );
  // Waits for the sheet, because `at` reads its width at once and does not retry.
  await expect.element(sheet()).toBeVisible();
  // Reads the state anew at each call, so a test sees the plan as it is after its last step, even
  // when the editor shows something else.
  const data = () => boardSketch(novel.getState().boards.find((board) => board.id === id) as Board);
  return { data, floor: (index = 0) => data().plan.floors[index] as Floor };
}

const sheet = () => page.getByRole("group", { name: "Dibujo del plano" });
/**
 * Exact, so that a short name does not also match a longer one that contains it.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });
const field = (name: string) => page.getByRole("textbox", { name, exact: true });

/** A place on the sheet, in metres. */
function at(x: number, y: number) {
  // Holds for a plan 30 metres wide that is neither zoomed nor moved, so the tests use places
  // before they zoom.
  const px = sheet().element().clientWidth / 30;
  return { x: x * px, y: y * px };
}

async function drags(from: readonly [number, number], to: readonly [number, number]): Promise<void> {
  await userEvent.dragAndDrop(sheet(), sheet(), { sourcePosition: at(...from), targetPosition: at(...to) });
}

test("with the pointer a room is drawn, measured exactly, given a door and a bed, and taken back step by step", async () => {
  const { floor } = await openHouse();
  // The drag makes a room of 4 by 3 metres. Typing 4,5 moves its right side from 9 to 9.5 metres,
  // and 4.5 × 3 gives the 13,5 m² below.
  await button("Cuarto").click();
  await drags([5, 4], [9, 7]);
  await field("Ancho").fill("4,5");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Superficie: 13,5 m²")).toBeVisible();

  await button("Puerta").click();
  // Pressed a little beside the right side of the room, yet the door lands on it at 9.5 metres,
  // about 633 units, and turns by 90 degrees to follow the upright wall.
  await sheet().click({ position: at(9.4, 5.5) });
  expect(floor().openings).toMatchObject([{ angle: 90, width: 60 }]);
  expect(floor().openings[0]?.x).toBeCloseTo((9.5 * 2000) / 30, 0);

  await button("Mueble").click();
  // Typed without the accent on purpose: the search still has to find "Baúl".
  await page.getByRole("searchbox", { name: "Buscar un mueble" }).fill("baul");
  await button("Baúl").click();
  await sheet().click({ position: at(7, 6) });
  // The tool stays active after placing, so a second press puts down a second chest. The five
  // things counted are the room, the wall that came with it, the door and the two chests.
  await sheet().click({ position: at(8, 6) });
  expect(floor().items.map(({ kind }) => kind)).toEqual(["chest", "chest"]);
  await expect.element(page.getByText("5 elementos en todas las plantas")).toBeVisible();

  // Five steps: two chests, the door, the new width, and the room together with its wall.
  for (let step = 0; step < 5; step++) await userEvent.keyboard("{Control>}z{/Control}");
  expect([floor().rooms, floor().walls, floor().items]).toEqual([[], [], []]);
  await expect.element(button("Deshacer")).toBeDisabled();
});

test("without the pointer a house is drawn, furnished and given another floor", async () => {
  const { floor } = await openHouse();
  button("Cuarto").element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(sheet()).toHaveFocus();
  // With Shift an arrow goes 2.5 metres and without it 0.5, hence a width of 2.5 + 0.5 = 3 and a
  // length of 2.5.
  await userEvent.keyboard("{Enter}{Enter}{Shift>}{ArrowRight}{ArrowDown}{/Shift}{ArrowRight}{Enter}");
  await expect.element(field("Ancho")).toHaveValue("3");
  await expect.element(field("Largo")).toHaveValue("2,5");

  button("Mueble").element().focus();
  // Escape leaves the palette for the sheet before the arrows are pressed, and `r` turns the
  // placed chair by a quarter.
  await userEvent.keyboard("{Enter}{Escape}{ArrowLeft}{ArrowLeft}{Enter}r");
  expect(floor().items).toMatchObject([{ kind: "chair", angle: 90 }]);
  const x = floor().items[0]?.x ?? 0;
  await userEvent.keyboard("{ArrowRight}{Enter}{Enter}");
  // One chair stands where the first was placed and one a grid square to the right: 33.3 units,
  // rounded to 33.
  expect(floor().items.map((item) => Math.round(item.x - x))).toEqual([33, 0]);
  await userEvent.keyboard("{Delete}");
  expect(floor().items).toHaveLength(1);

  button("+ Planta").element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("tab", { name: "Planta 2" })).toHaveAttribute("aria-selected", "true");
  button("Pared").element().focus();
  await userEvent.keyboard("{Enter}{Enter}{Enter}{ArrowRight}{Enter}{ArrowDown}{Enter}{Enter}");
  // Start, one step right and one step down make three points; the last Enter, pressed without
  // moving, adds no fourth.
  expect(floor(1).walls.map(({ points }) => points.length)).toEqual([3]);
  // The wall that came with the room, so drawing upstairs left the ground floor alone.
  expect(floor(0).walls).toHaveLength(1);
});

test("corners and things are dragged on the grid, and what is pressed only is chosen", async () => {
  const { floor } = await openHouse();
  await button("Cuarto").click();
  await drags([5, 4], [9, 7]);
  await button("Seleccionar").click();
  await sheet().click({ position: at(7, 5) });
  // Stays as it was while the room is dragged, since an edit makes a new plan, and so serves for
  // comparison below.
  const before = floor();
  // The corner at 9 and 7 metres: 9 × 66.7 = 600 and 7 × 66.7 = 466.7.
  expect(before.rooms[0]?.points[2]).toEqual([600, 466.7]);
  await drags([9, 7], [10.1, 8]);
  // Dropped at 10.1 and 8 metres, the corner snaps to 10 and 8.
  expect(floor().rooms[0]?.points[2]).toEqual([666.7, 533.3]);
  await drags([7, 5], [8.1, 5.1]);
  // The room is dragged by 1.1 and 0.1 metres and moves by 1 and 0: its first corner goes from
  // 333.3 to 400 and keeps its height.
  expect(floor().rooms[0]?.points[0]).toEqual([400, 266.7]);
  // A room moves and changes shape without its walls.
  expect(floor().walls).toEqual(before.walls);
  await userEvent.keyboard("{Delete}");
  expect(floor().rooms).toEqual([]);
});

test("the story of a room is found from another floor, and what it happens in comes into sight", async () => {
  const { floor } = await openHouse();
  await button("Cuarto").click();
  await drags([25, 15], [29, 18]);
  const link = page.getByRole("combobox", { name: "Escena o ficha de este lugar" });
  await link.selectOptions("La libreta");
  expect(floor().rooms[0]?.nodeId).toBeTruthy();
  await page.getByRole("searchbox", { name: "Buscar una escena o ficha" }).fill("no hay tal");
  // A search that matches nothing must not drop the linked node from the list, or the box would
  // show another value than the one stored.
  await expect.element(link).toHaveValue(floor().rooms[0]?.nodeId ?? "");

  await button("+ Planta").click();
  // Zoomed in this far, the room near the lower right corner lies out of sight, so `find` has to
  // bring it back.
  for (let i = 0; i < 6; i++) await button("Acercar").click();
  await button("Planta baja · Habitación").click();
  await expect.element(page.getByRole("tab", { name: "Planta baja" })).toHaveAttribute("aria-selected", "true");
  await expect.element(field("Ancho")).toHaveValue("4");
  // Looked up at each call, because the drawing may still be moving.
  const room = () => sheet().element().querySelector("[data-item^='room:']")?.getBoundingClientRect() as DOMRect;
  const { right, bottom } = sheet().element().getBoundingClientRect();
  // Polled for the same reason, with one pixel to spare for rounding.
  await expect.poll(() => [room().right <= right + 1, room().bottom <= bottom + 1]).toEqual([true, true]);
});

test("a plan opens on the floor of what was looked for", async () => {
  const points = [[100, 100], [400, 100], [400, 300]] as const; // biome-ignore format: a triangle
  const plan = addRoom(addFloor(emptyPlan(), "Desván", "attic"), "attic", { points, name: "Alcoba" }, "room");
  // Type and id as `parseRef` reads them: the room was given the id `room` when it was added.
  await openHouse({ plan }, "room:room");
  await expect.element(page.getByRole("tab", { name: "Desván" })).toHaveAttribute("aria-selected", "true");
  await expect.element(button("Habitación: Alcoba")).toHaveAttribute("aria-current", "true");
});

test("a building that becomes a city keeps its floors and the way back", async () => {
  const { data } = await openHouse();
  await button("Cuarto").click();
  await drags([5, 4], [9, 7]);
  await page.getByRole("combobox", { name: "Tipo de mapa" }).selectOptions("Ciudad");
  await expect.element(sheet()).not.toBeInTheDocument();
  // The floors stay in the data although the city editor does not show them.
  expect(data().plan.floors[0]?.rooms).toHaveLength(1);
  // The first step back restores the kind of map and with it the sheet, the second takes the room
  // away.
  await button("Deshacer").click();
  await expect.element(sheet()).toBeVisible();
  await button("Deshacer").click();
  expect(data().plan.floors[0]?.rooms).toEqual([]);
});
