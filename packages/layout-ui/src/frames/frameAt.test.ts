/*
 * Checks which of several overlapping frames a press takes, and how repeated presses go down
 * through them. The views share one place, so only kind, letters and order decide; the last in a
 * list is drawn uppermost.
 */
import type { FrameView } from "@marlevo/layout-engine";
import { expect, test } from "vitest";
import { frameAt, frameBelow } from "./frameAt";

const view = (id: string, kind: string) =>
  ({ id, x: 0, y: 0, width: 100, height: 100, content: { kind } }) as unknown as FrameView;
const at = { x: 50, y: 50 };

test.each([
  ["a picture over the text", "story:libro image:faro", "libro", "faro"],
  ["a letter of the text over a picture", "image:faro story:libro", "libro", "libro"],
  ["the picture beside the letters", "image:faro story:libro", "", "faro"],
  ["the running head beside the page's number", "text:cabecera pageNumber:numero", "cabecera", "cabecera"],
  ["an empty frame before the text around it", "story:libro text:nota", "", "nota"],
])("the pointer takes %s", (_what, drawn, lettersOf, taken) => {
  const views = drawn.split(" ").map((frame) => view(frame.split(":")[1] ?? "", frame.split(":")[0] ?? ""));
  expect(frameAt(views, at, ({ id }) => id === lettersOf)?.id).toBe(taken);
});

test("each time the frame below comes next, and the book's text never", () => {
  const views = [view("faro", "image"), view("libro", "story"), view("barco", "image")];
  // From above, the pictures are barco and faro. An id that isn't among them has the index -1,
  // which leads to the first: barco.
  const taken = ["barco", "faro", "libro", undefined].map((id) => frameBelow(views, at, id)?.id);
  expect(taken).toEqual(["faro", "barco", "barco", "barco"]);
  // A remainder by the length 0 is NaN, and no frame is found there.
  expect(frameBelow([], at, undefined)).toBeUndefined();
});
