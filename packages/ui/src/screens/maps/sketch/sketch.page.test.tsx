/*
 * Runs the editor of drawn maps in a real browser, with presses, strokes and keys, and checks what
 * ends up in the stored map. Each test opens a new project with one sketch through openMap and
 * reads the board back from the state, not from the screen. Places are given in map units, and the
 * helpers halve them into pixels of the sheet. Points are compared after rounding to tens, because
 * a press cannot hit a map unit exactly. Names of buttons and fields are the Spanish ones of the
 * interface.
 */
import {
  addMark,
  addShape,
  type Board,
  boardSketch,
  newSketchForLevel,
  type Point,
  type SketchData,
} from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../../state/openNovel.fixture";
import { ProjectContext } from "../../../state/useProject";
import { DrawnMapEditor } from "../DrawnMapEditor";

/** A map on a sheet of 1000 × 650, half as large as its canvas. */
async function openMap(change: Partial<SketchData> = {}) {
  const novel = await openNovel();
  // The change comes last, so a test can replace any of the defaults, or pass a whole map.
  const data = { ...newSketchForLevel("world"), seaTexture: "none", ...change };
  const board = (await novel.controller.boards.create("sketch", "Ardemar", data)) as Board;
  // Collects the ids of boards the editor asks to open, in order; no other board is really shown.
  const opened: string[] = [];
  show(
    <ProjectContext value={novel.controller}>
      <div style={{ display: "flex", height: 650 + 32 + 40, width: 1000 + 32 + 40 + 300 }}>
        <DrawnMapEditor boardId={board.id} onOpenBoard={(id) => opened.push(id)} />
      </div>
    </ProjectContext>,
  );
  // The sheet has to be on screen before a test measures it or presses on it.
  await expect.element(sheet).toBeVisible();
  // Looks the board up anew on each call, because the state is replaced with each change and the
  // board from the start would go stale.
  const read = () => boardSketch(novel.getState().boards.find(({ id }) => id === board.id) as Board);
  return { ...novel, read, opened };
}

const sheet = page.getByRole("group", { name: "Dibujo del mapa" });
/**
 * Exact, so that a tool such as "Lugar" is not confused with a longer button name that contains
 * the word.
 */
const button = (name: string) => page.getByRole("button", { name, exact: true });

/** A press lies on whole pixels of the window. */
function near(points: readonly Point[] | undefined): string | undefined {
  // Rounds to the nearest ten, so 1016 reads 1020 and 904 reads 900. Missing points give
  // undefined, which fails against an expected string.
  return points?.map((point) => point.map((value) => Math.round(value / 10) * 10).join(",")).join(" ");
}

/** Presses at "200,200 600,200", in map units. */
async function press(places: string): Promise<void> {
  // One after the other, since the order of the presses is the order of the points.
  for (const place of places.split(" ")) {
    const [x = 0, y = 0] = place.split(",").map(Number);
    await sheet.click(at(x, y));
  }
}

/** In map units. */
function at(x: number, y: number) {
  // The sheet is half as large as its canvas, so 600,200 in map units is pressed at 300,100 in
  // pixels.
  return { position: { x: x / 2, y: y / 2 } };
}

/**
 * Sends the pointer events of a stroke by hand: down, eight moves and up. With "Shift" as the key,
 * all events carry it; with "Escape", the key is pressed before the pointer goes up, so the stroke
 * is broken off midway.
 */
async function drag(from: readonly [number, number], to: readonly [number, number], key = ""): Promise<void> {
  const stage = sheet.element();
  const { left, top } = stage.getBoundingClientRect();
  const point = ([x, y]: readonly [number, number]) => ({ clientX: left + x / 2, clientY: top + y / 2 });
  // The press has to start on whatever lies under the pointer, such as a corner or a mark, for the
  // editor to know what is dragged. The later events go to the sheet itself.
  const target = document.elementFromPoint(point(from).clientX, point(from).clientY) ?? stage;
  const fire = (name: string, place: readonly [number, number]) =>
    (name === "pointerdown" ? target : stage).dispatchEvent(
      new PointerEvent(name, {
        bubbles: true,
        pointerId: 1,
        isPrimary: true,
        shiftKey: key === "Shift",
        ...point(place),
      }),
    );
  // A made-up pointer is not active in the browser, and the real method throws for such an id.
  stage.setPointerCapture = () => {};
  fire("pointerdown", from);
  for (let step = 1; step <= 8; step++) {
    // From 1000 to 1400 the moves land on 1050, 1100 and so on, up to 1400.
    fire("pointermove", [from[0] + ((to[0] - from[0]) * step) / 8, from[1] + ((to[1] - from[1]) * step) / 8]);
  }
  // Waits without checking anything, which gives the page a turn to take in the moves before the
  // key or the release.
  await expect.poll(() => true).toBe(true);
  if (key === "Escape") await userEvent.keyboard("{Escape}");
  fire("pointerup", to);
}

test("terrains and lines are drawn point by point or in one stroke, and finished in every way", async () => {
  const { read } = await openMap();
  await button("Tierra").click();
  // The last press lies near the first point, so it closes the terrain and adds no fourth point.
  await press("200,200 600,200 600,500 210,210");
  expect(read().shapes.map(({ kind, points }) => [kind, near(points)])).toEqual([["land", "200,200 600,200 600,500"]]);
  await button("Río").click();
  await press("800,200");
  await userEvent.keyboard("{Enter}"); // a single point is no river
  // The press at 904 adds no point, as it lies 4 units from the one before. The point at 800,200
  // from before Enter is still the start of the river.
  await press("900,400 904,400");
  await button("Camino").click();
  await drag([1000, 1000], [1400, 1100]);
  // Broken off by Escape, so it leaves no road behind in the list below.
  await drag([1000, 200], [1400, 300], "Escape");
  expect(read().paths.map(({ kind, points }) => [kind, near(points)])).toEqual([
    ["river", "800,200 900,400"],
    ["road", "1000,1000 1400,1100"],
  ]);
});

test("a line on its way survives a hand that slips, takes in a stroke, and keeps other things from being removed", async () => {
  const { read } = await openMap();
  await button("Camino").click();
  await press("200,200 400,200");
  await userEvent.keyboard("{Enter}");
  await press("800,200");
  // A slip of 16 units counts as one press and leaves one point, 1016, which reads 1020 after
  // rounding.
  await drag([1000, 200], [1016, 200]);
  // Pressed with a line on its way, this must leave the finished first road alone.
  await userEvent.keyboard("{Delete}");
  // A straight stroke adds just its two ends: the points between them do not appear in the result.
  await drag([1200, 200], [1600, 400]);
  await userEvent.keyboard("{Enter}");
  const [first, second] = read().paths;
  expect(near(first?.points)).toBe("200,200 400,200");
  expect(near(second?.points)).toBe("800,200 1020,200 1200,200 1600,400");
});

test("Escape lets go of one thing after the other, wherever the keyboard is, and leads nowhere else", async () => {
  const { read } = await openMap();
  let heard = 0;
  // Counts each Escape that gets as far as the window. The test expects none, so the editor must
  // stop the key even when it has nothing left to let go of.
  window.addEventListener("keydown", ({ key }) => key === "Escape" && heard++);
  await button("Lugar").click();
  await press("400,400");
  await page.getByRole("textbox", { name: "Nombre", exact: true }).fill("Ibarz");
  // Enter stores the name, and the first Escape lets go of the mark, so its field disappears and
  // the sheet has the focus. The second goes back to the select tool, and the third changes
  // nothing.
  await userEvent.keyboard("{Enter}{Escape}");
  await expect.element(page.getByRole("textbox", { name: "Nombre", exact: true })).not.toBeInTheDocument();
  await expect.element(sheet).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(button("Seleccionar")).toHaveAttribute("aria-pressed", "true");
  await userEvent.keyboard("{Escape}");
  expect(read().marks).toMatchObject([{ label: "Ibarz" }]);
  expect(heard).toBe(0);
});

test("no press is lost, however quickly one follows the other", { timeout: 90_000 }, async () => {
  const { read } = await openMap();
  await button("Lugar").click();
  const { left, top } = sheet.element().getBoundingClientRect();
  // The clicks are sent straight to the sheet, 10 pixels apart, because the usual click would wait
  // for the page between them. Each must build on the map left by the one before, or marks would
  // be lost.
  for (let i = 0; i < 55; i++) {
    const place = { clientX: left + 20 + i * 10, clientY: top + 60 };
    sheet.element().dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1, ...place }));
    await Promise.resolve(); // the engine draws the change, and nothing that can wait
  }
  expect(read().marks).toHaveLength(55);
});

test("a text is written at once, though the press was a double one", async () => {
  const { read } = await openMap();
  await button("Texto").click();
  // Both presses fall on the same spot. The list below has to hold exactly one label, and the
  // typed text has to reach its field with no further click.
  await sheet.dblClick(at(600, 600));
  await userEvent.keyboard("Mar de Quell{Enter}");
  expect(read().labels).toMatchObject([{ text: "Mar de Quell" }]);
});

test("what was drawn is moved, bent, taken away and brought back", async () => {
  const { read } = await openMap();
  const shape = () => near(read().shapes[0]?.points);
  await button("Tierra").click();
  await press("200,200 600,200 600,500");
  await userEvent.keyboard("{Enter}");
  await button("Seleccionar").click();
  // Starts inside the terrain, away from its corners, so all three points move by 40,40.
  await drag([500, 300], [540, 340]);
  expect(shape()).toBe("240,240 640,240 640,540");
  // Starts on a corner, so this point alone moves.
  await drag([640, 240], [700, 200]);
  expect(shape()).toBe("240,240 700,200 640,540");
  // Halfway between 240,240 and 700,200, where a press puts in a new point.
  await press("470,220"); // between two points
  expect(shape()).toBe("240,240 470,220 700,200 640,540");
  // Each key moves the whole terrain by 8 units, 40 in all: 240 becomes 280.
  for (let i = 0; i < 5; i++) await userEvent.keyboard("{ArrowRight}");
  expect(shape()).toBe("280,240 510,220 740,200 680,540");
  // The removal is undone as one step and brings the terrain back where the arrows had left it.
  await userEvent.keyboard("{Delete}{Control>}z{/Control}");
  expect(shape()).toBe("280,240 510,220 740,200 680,540");
  // Enough steps to go back past the drawing itself, after which there is nothing left to undo.
  for (let i = 0; i < 9; i++) await userEvent.keyboard("{Control>}z{/Control}");
  expect(read().shapes).toEqual([]);
  await expect.element(button("Deshacer")).toBeDisabled();
  // Redoing once brings back the drawing alone, before it was moved or bent.
  await userEvent.keyboard("{Control>}y{/Control}");
  expect(shape()).toBe("200,200 600,200 600,500");
});

test("a map is made without the pointer", async () => {
  const { read } = await openMap();
  await button("Pincel").click();
  await userEvent.keyboard("{Enter}{Enter}"); // the cross stands in the middle
  expect(read().shapes).toHaveLength(1);
  await button("Lugar").click();
  await userEvent.keyboard("{Enter}{Enter}{ArrowLeft}");
  // The middle is 1000,650, and one press of the arrow takes 8 off x.
  expect(read().marks).toMatchObject([{ kind: "town", x: 992, y: 650 }]);
  await button("Texto").click();
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Texto del rótulo" })).toHaveFocus();
  await userEvent.keyboard("Ardemar{Enter}");
  expect(read().labels).toMatchObject([{ text: "Ardemar" }]);
  // The list names a mark without a label by its kind and the word for unnamed. Pressing it
  // chooses the mark, which brings up its name field without the pointer.
  await button("Pueblo: sin nombre").click();
  await page.getByRole("textbox", { name: "Nombre", exact: true }).fill("Ibarz");
  await userEvent.keyboard("{Enter}");
  // The entry takes the new name, and the mark is still the chosen one.
  await expect.element(button("Pueblo: Ibarz")).toHaveAttribute("aria-current", "true");
});

test("a font whose name has several words is typed letter by letter", async () => {
  const { read } = await openMap();
  await page.getByRole("combobox", { name: "Tipografía de todo el mapa" }).click();
  // After "IM " the map holds "IM" without the space. If the field showed that stored value, the
  // next letter would give "IMF".
  await userEvent.keyboard("IM Fell English");
  expect(read().font).toBe("IM Fell English");
});

test("a map is as wide as was typed, and says so when that is no number", async () => {
  const { read } = await openMap();
  await page.getByLabelText("Unidad del ancho").selectOptions("kilómetros");
  const width = page.getByRole("textbox", { name: "Ancho del mapa" });
  // The dot groups thousands, so this is four thousand km, stored as 4000 times 1000 meters.
  await width.fill("4.000");
  await userEvent.keyboard("{Enter}");
  expect(read().widthMeters).toBe(4_000_000);
  await width.fill("mil leguas");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("alert")).toHaveTextContent("«mil leguas» no vale aquí");
  // Text that is no number leaves the last good width in place.
  expect(read().widthMeters).toBe(4_000_000);
});

test("a picture that was just added is placed under its name", async () => {
  const { outside, read } = await openMap();
  const png = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  outside.picks([{ name: "escudo.png", bytes: png }]);
  await button("Imagen").click();
  await button("Agregar imagen nueva…").click();
  // The added picture is picked at once, under the name of its file without the ending, so the
  // next press on the sheet places it.
  await expect.element(button("escudo")).toHaveAttribute("aria-pressed", "true");
  await sheet.click(at(1000, 600));
  expect(read().images).toMatchObject([{ name: "escudo" }]);
});

test("a place and a terrain open maps of their own", async () => {
  const { read, opened, getState } = await openMap();
  await button("Lugar").click();
  await sheet.click(at(1000, 600));
  await button("Crear el mapa de este lugar").click();
  await expect.poll(() => opened).toHaveLength(1);
  // The link has to be on the mark itself, with the id of the board that was opened.
  const [town] = read().marks;
  expect(town?.mapId).toBe(opened[0]);
  // The mark has no name, so the board takes the word for its kind, and a town leads to a map of
  // level "city".
  expect(getState().boards.find(({ id }) => id === opened[0])).toMatchObject({
    name: "Pueblo",
    data: { level: "city" },
  });
  await button("Seleccionar").click();
  await sheet.dblClick(at(1000, 580));
  // A double press on the mark opens the linked map again and creates no second one.
  expect(opened).toEqual([opened[0], opened[0]]);

  await button("Región").click();
  await press("200,200 600,200 600,500");
  await userEvent.keyboard("{Enter}");
  await button("Crear un mapa de esto").click();
  await expect.poll(() => opened).toHaveLength(3);
  // The terrain has no name, so the map's name and the kind stand in for it. The flag comes second
  // in the list, after the town, and carries the id of the third map opened.
  expect(read().marks[1]).toMatchObject({ kind: "flag", label: "Ardemar: Región", mapId: opened[2] });
});

test("the picture that fills the edges of a moving view follows whatever is dragged, removed or added", async () => {
  const points: Point[] = [[200, 200], [600, 200], [600, 500]]; // biome-ignore format: a triangle
  let map = addShape(newSketchForLevel("world"), { kind: "land", points, name: "Norte" });
  for (const x of [900, 1100, 1300]) map = addMark(map, { kind: "town", x, y: 600, label: `Vado ${x}` });
  const { read } = await openMap(map);
  // The first layer holds the copy in a shadow root, and the second holds the picture in view.
  const [copy, sight] = sheet.element().querySelectorAll(".mlv-map-layer");
  // Polled, because the copy may be brought up to date a little after the picture in view.
  const isCopied = () =>
    expect.poll(() => copy?.shadowRoot?.innerHTML === sight?.firstElementChild?.innerHTML).toBe(true);
  await isCopied();
  await drag([1100, 590], [1200, 900]);
  // Dragged by 100,310, the middle mark goes from 1100,600 to 1200,910, and the other two stay.
  expect(near(read().marks.map(({ x, y }) => [x, y]))).toBe("900,600 1200,910 1300,600");
  await isCopied();
  // The mark that was just dragged is still chosen, so it is the one removed.
  await userEvent.keyboard("{Delete}");
  expect(read().marks).toHaveLength(2);
  await isCopied();
  await drag([500, 300], [500, 400]);
  await isCopied();
  await button("Tierra").click();
  // The press near the first point finishes the terrain, so the copy is checked against an added
  // shape as well.
  await press("800,200 1000,200 1000,400 810,210");
  expect(read().shapes).toHaveLength(2);
  await isCopied();
});
