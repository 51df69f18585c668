/*
 * Mounts the editor with a picture made on the spot and places, moves and removes pins with the
 * pointer and the keyboard. The picture fills the width of the stage, 900 × 450 pixels, so a
 * position in a test divided by these gives the place that should be stored. Results are read from
 * the project's state, and from the screen where focus, size or zoom matter.
 */
import { type Board, boardMap } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../../../state/openNovel.fixture";
import { ProjectContext } from "../../../../state/useProject";
import { PinnedMapEditor } from "./PinnedMapEditor";

/** A map with a picture of 800 × 400 on a stage of 900 × 760. */
async function openMap() {
  const novel = await openNovel();
  const picture = new OffscreenCanvas(800, 400);
  picture.getContext("2d")?.fillRect(0, 0, 800, 400);
  await novel.controller.assets.addFiles([new File([await picture.convertToBlob()], "reino.png")]);
  const assetId = novel.getState().assets[0]?.id ?? null;
  const { id } = (await novel.controller.boards.create("map", "Reino", { assetId, pins: [] })) as Board;
  show(
    <ProjectContext value={novel.controller}>
      <div style={{ display: "flex", height: 800, width: 1200 }}>
        <PinnedMapEditor boardId={id} />
      </div>
    </ProjectContext>,
  );
  // The picture is hidden until it has loaded, and its height is needed to place anything, so the
  // tests begin after that.
  await expect.element(map()).toBeVisible();
  const data = () => boardMap(novel.getState().boards.find((board) => board.id === id) as Board);
  return { ...novel, data };
}

const map = () => page.getByRole("img", { name: "Reino" });
const button = (name: string) => page.getByRole("button", { name, exact: true });
const name = () => page.getByRole("textbox", { name: "Nombre del pin" });

/** Where in the window the tip of a pin points, as parts of the picture. */
function tipOf(label: string): readonly [number, number] {
  // A pin is 24 pixels wide and points downwards: its tip is 12 from the left, at the bottom edge.
  const pin = button(`Pin ${label}`).element().getBoundingClientRect();
  const image = map().element().getBoundingClientRect();
  return [(pin.left + 12 - image.left) / image.width, (pin.bottom - image.top) / image.height];
}

test("pins are placed, named at once, and keep their size and their point while zooming", async () => {
  const { data } = await openMap();
  await button("Colocar pin").click();
  // 225 / 900 = 0.25 and 225 / 450 = 0.5. The first click already places the pin, so the rest of
  // the double click must not add a second.
  await userEvent.dblClick(map(), { position: { x: 225, y: 225 } });
  await expect.element(name()).toHaveFocus();
  // The preset name is selected when the box takes the focus, so typing replaces it.
  await userEvent.keyboard("Puerto Lonja{Enter}");
  expect(data().pins).toHaveLength(1);
  expect(data().pins[0]?.label).toBe("Puerto Lonja");

  // Now without the tool: outside the placing mode a double click places a pin by itself, here at
  // (0.5, 0.1).
  await userEvent.dblClick(map(), { position: { x: 450, y: 45 } });
  await userEvent.keyboard("Ibarz{Enter}");
  // A double click on a pin must not put another on top of it; the list below would then have
  // three.
  await userEvent.dblClick(button("Pin Ibarz"));
  expect(data().pins.map(({ x, y }) => [x, y].map((part) => Math.round(part * 100)))).toEqual([
    [25, 50],
    [50, 10],
  ]);
  for (let i = 0; i < 3; i++) await button("Acercar").click();
  expect(tipOf("Puerto Lonja")[0]).toBeCloseTo(0.25, 2);
  expect(tipOf("Puerto Lonja")[1]).toBeCloseTo(0.5, 2);
  // The picture grows with the zoom, but the pins keep their 24 pixels.
  expect(button("Pin Ibarz").element().getBoundingClientRect().width).toBe(24);
});

test("without the pointer a pin is placed in the middle, moved and taken away", async () => {
  const { data } = await openMap();
  button("Colocar pin").element().focus();
  // The first Enter presses the tool; the focus then moves to the stage, where the second places
  // the pin in the middle.
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.element(button("Pin Nuevo pin")).toHaveFocus();
  await userEvent.keyboard("{ArrowLeft}{Shift>}{ArrowUp}{/Shift}");
  // One step of 0.01 to the left of 0.5; with Shift the step up is 0.05, which gives 0.45.
  expect(data().pins[0]?.x).toBeCloseTo(0.49);
  expect(data().pins[0]?.y).toBeCloseTo(0.45);
  await userEvent.keyboard("{Delete}");
  expect(data().pins).toEqual([]);
});

test("a pin that is dragged out of the picture stops at its edge", async () => {
  const { data } = await openMap();
  await userEvent.dblClick(map(), { position: { x: 450, y: 225 } });
  // The button lies above the picture and near its left side, so y stops at 0 while x still
  // follows the pointer.
  await userEvent.dragAndDrop(button("Pin Nuevo pin"), button("Cambiar la imagen…"));
  expect(data().pins[0]?.y).toBe(0);
  expect(data().pins[0]?.x).toBeLessThan(0.2);
});
