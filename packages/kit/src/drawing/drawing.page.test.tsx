/*
 * Runs the drawing in a real browser page: a small React sheet with one rectangle and one resize
 * handle is put on a Stage, and the tests zoom, pan and drag it. Every test starts with a new
 * DrawingView, which turns places of the drawing into window pixels for the simulated events and
 * then tells where the view has gone. Sheet reports back through two shared variables, a count of
 * its renders and a list of what its handlers heard. At zoom 1 two units of the drawing take one
 * pixel, and the expected numbers rest on that.
 */
import { useState } from "react";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { show } from "../testing/show";
import { applyDrag } from "./boxes";
import { DrawingView } from "./DrawingView";
import { Handles } from "./Handles";
import { Stage } from "./Stage";
import { startDrag } from "./startDrag";
import type { Point } from "./units";

const START = { x: 800, y: 400, width: 200, height: 100 };

let view: DrawingView;
let drawn: number;
let heard: string[];

/** A sheet of 2000 × 1300 on a stage of half that size, with one chosen thing that can be moved and resized. */
function Sheet() {
  const [box, setBox] = useState(START);
  const [preview, setPreview] = useState<typeof START>();
  drawn++;
  // Each move is reckoned from the box as it was at the press and the whole travel since then,
  // never from the previous preview. The newest result reaches onDrop through last, because
  // preview in this closure keeps the value of the render in which the press came.
  const drag = (grip: Parameters<typeof applyDrag>[1], press: React.PointerEvent) => {
    press.stopPropagation();
    let last = box;
    startDrag(press, {
      onMove: ({ rightPx, downPx }) => {
        last = applyDrag(box, grip, rightPx * view.unitsPerPx, downPx * view.unitsPerPx);
        setPreview(last);
      },
      onDrop: () => {
        heard.push("drop");
        setBox(last);
        setPreview(undefined);
      },
      onCancel: () => setPreview(undefined),
    });
  };
  const shown = preview ?? box;
  return (
    <Stage view={view} aria-label="Mapa" style={{ width: 1000, height: 650 }} onClick={() => heard.push("ground")}>
      <svg ref={view.follow} aria-label="Hoja" role="img">
        {/* biome-ignore lint/a11y/noStaticElementInteractions: a thing on the sheet */}
        <rect
          data-testid="thing"
          {...shown}
          onPointerDown={(press) => drag("move", press)}
          onClick={(click) => {
            // Otherwise the click would go on to the Stage and be heard as "ground" as well.
            click.stopPropagation();
            heard.push("click");
          }}
          onDoubleClick={() => heard.push("double click")}
        />
        <Handles box={shown} handles={["se"]} onGrab={(handle, press) => handle !== "rot" && drag(handle, press)} />
      </svg>
    </Stage>
  );
}

// The view must exist before show, since Sheet reads it while rendering, and the count must be
// reset before it too: show renders at once, so a test begins with drawn at 1.
beforeEach(() => {
  view = new DrawingView({ whole: { x: 0, y: 0, width: 2000, height: 1300 }, maxZoom: 40, bounded: true });
  [drawn, heard] = [0, []];
  show(<Sheet />);
});

const stage = () => page.getByRole("group", { name: "Mapa" }).element() as HTMLElement;
const thing = () => page.getByTestId("thing").element();
const handle = () => document.querySelector('[data-handle="se"] .mlv-handles__dot') as Element;

/** The pointer as the engine reports it, at places of the drawing. */
function pointer(type: string, at: Point, target: Element = stage(), button = 0): void {
  // Turned into pixels with the view as it stands at this call. After a pan the same place lies at
  // another pixel, which makes no difference to a pointerup, as startDrag reads only its
  // pointerId.
  const place = { ...view.toScreen(at), button, pointerId: 1, bubbles: true, cancelable: true };
  target.dispatchEvent(new PointerEvent(type, place));
}

function turnWheel(at: Point, deltaY: number): void {
  stage().dispatchEvent(new WheelEvent("wheel", { ...view.toScreen(at), deltaY, bubbles: true, cancelable: true }));
}

test("what lies under the pointer stays there while zooming, up to the sheet's edge, and nothing is drawn anew", () => {
  const town: Point = [700, 900];
  const before = view.toScreen(town);
  for (let i = 0; i < 5; i++) turnWheel(town, -100);
  expect(view.place.zoom).toBeCloseTo(1.1 ** 5);
  expect(view.toScreen(town).clientX).toBeCloseTo(before.clientX);
  expect(view.toScreen(town).clientY).toBeCloseTo(before.clientY);

  // Five turns take back the zoom of about 1.61, the other four meet the lower limit of 1.
  for (let i = 0; i < 9; i++) turnWheel([1900, 100], 100);
  expect(view.place).toEqual({ x: 0, y: 0, zoom: 1 });
  // The limit is met at turn 39, as 1.1 ** 39 is about 41. The stage then shows 2000 / 40 = 50
  // units across, so with the right edge in view x is 2000 - 50 = 1950.
  for (let i = 0; i < 90; i++) turnWheel([2000, 1300], -100);
  expect(view.place.zoom).toBe(40);
  expect(view.place.x).toBeCloseTo(1950, 0);
  expect(drawn).toBe(1);
});

test("handles keep their size on screen", () => {
  const widthPx = () => Math.round(handle().getBoundingClientRect().width);
  const before = widthPx();
  view.show(START, 4);
  expect(view.place.zoom).toBe(4);
  expect(widthPx()).toBe(before);
});

test("a part is shown as large as the stage has room for, whatever the proportions of the whole", () => {
  view.setLimits({ whole: { x: 0, y: 0, width: 2000, height: 200 }, minZoom: 0.2, maxZoom: 40 });
  // The part has the proportions of the stage, 500 : 325 as 1000 : 650, and so fills it exactly.
  // Its lower left corner, at y = 300 + 325 = 625, must lie in the corner of the stage.
  view.show({ x: 100, y: 300, width: 500, height: 325 });
  const { left, bottom } = stage().getBoundingClientRect();
  expect(view.toScreen([100, 625])).toEqual({ clientX: left, clientY: bottom });
});

test("the ground goes along with the hand, with the middle button from anywhere, and with the keys", async () => {
  view.zoomBy(4);
  const { x } = view.place;
  pointer("pointerdown", [760, 650]);
  pointer("pointermove", [860, 650]);
  pointer("pointerup", [860, 650]);
  expect(view.place.x).toBeCloseTo(x - 100);

  // Pressed on the thing itself: had its own handler taken the press, the release would have left
  // a "drop" in heard.
  pointer("pointerdown", [850, 450], thing(), 1);
  pointer("pointermove", [750, 450]);
  pointer("pointerup", [750, 450]);
  expect(view.place.x).toBeCloseTo(x);
  expect(heard).toEqual([]);

  stage().focus();
  await userEvent.keyboard("{ArrowRight}");
  expect(view.place.x).toBeCloseTo(x + 60 * view.unitsPerPx);
  await userEvent.keyboard("0");
  expect(view.place.zoom).toBe(1);
});

test("a drag moves or resizes, Escape or another key gives it up, and a mere press stays a press", async () => {
  const box = () => ["x", "y", "width", "height"].map((side) => Number(thing().getAttribute(side)));

  await userEvent.dblClick(thing());
  expect(heard).toEqual(["click", "click", "double click"]);
  expect(box()).toEqual([800, 400, 200, 100]);

  // The thing stands at pixel 400, 200 of the stage, so the hand goes from 450, 225 to 550, 325.
  // That is 100 pixels each way, or 200 units. Neither "click" nor "ground" may follow the drop.
  await userEvent.dragAndDrop(thing(), stage(), {
    sourcePosition: { x: 50, y: 25 },
    targetPosition: { x: 550, y: 325 },
  });
  expect(heard.slice(3)).toEqual(["drop"]);
  expect(box()).toEqual([1000, 600, 200, 100]);

  for (const key of ["{Escape}", "z"]) {
    pointer("pointerdown", [1200, 700], handle());
    pointer("pointermove", [1300, 800]);
    // Polled, because React may render the preview only after the event has been dispatched. The
    // handle went 100 units each way, so 200 × 100 becomes 300 × 200 until the key gives it up.
    await expect.poll(box).toEqual([1000, 600, 300, 200]);
    await userEvent.keyboard(key);
    pointer("pointerup", [1300, 800]);
    await expect.poll(box).toEqual([1000, 600, 200, 100]);
  }
  expect(heard.slice(3)).toEqual(["drop"]);
});
