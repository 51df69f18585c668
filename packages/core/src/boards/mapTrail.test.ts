/*
 * Checks the path of maps that leads down to one map. Short texts become sketch boards with linked
 * marks and rising creation dates, and the trail of "ciudad" is compared by names.
 */
import { expect, test } from "vitest";
import { createMeta } from "../record/entityMeta";
import type { Board } from "./board";
import { mapTrail } from "./mapTrail";

/** "mundo>región,costa" has marks that lead to two other maps. Each map is a day younger than the one before. */
function maps(...lines: string[]): readonly Board[] {
  return lines.map((line, day) => {
    const [name = "", links = ""] = line.split(">");
    const marks = links.split(",").map((mapId) => ({ id: mapId, x: 1, y: 1, mapId }));
    // The name also serves as the id, so that the links in the text can point to it.
    return { ...createMeta(new Date(2025, 0, 1 + day), name), kind: "sketch", name, data: { marks } };
  });
}

test.each([
  ["every map above it leads to a map", maps("mundo>región", "región>ciudad", "ciudad"), "mundo, región, ciudad"],
  ["the oldest of two is the one above", maps("mundo>ciudad", "región>ciudad", "ciudad"), "mundo, ciudad"],
  ["maps that lead in a circle end", maps("ciudad>mundo", "mundo>ciudad"), "mundo, ciudad"],
  ["a mark may lead to its own map", maps("ciudad>ciudad"), "ciudad"],
  ["what is no map has no trail", maps("mundo>ciudad"), ""],
])("%s", (_rule, boards, trail) => {
  // The boards are handed over youngest first, so the oldest parent wins by its date and not by
  // its position. In the circle, the walk goes from ciudad to mundo and stops when ciudad comes up
  // again.
  const names = mapTrail(boards.toReversed(), "ciudad").map(({ name }) => name);
  expect(names.join(", ")).toBe(trail);
});
