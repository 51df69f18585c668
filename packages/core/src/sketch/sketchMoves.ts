/*
 * Moves whole things of a map and edits single points of its outlines, giving back a new map
 * instead of changing the one passed in. Edits of points run through changePoints, as do moves of
 * paths, while a terrain is moved on its own because its holes must follow. Unchanged lists are
 * handed back as they are, so callers can tell by identity that nothing happened.
 */
import { changeById, withField } from "../record/itemList";
import type { Point } from "./canvas";
import { moveMapImage } from "./mapImages";
import { clampShift, dropPoint, insertAfter, replacePoint, shift, slide } from "./pointMoves";
import type { SketchData, SketchRef } from "./sketchData";
import { MAX_POINTS } from "./sketchItems";

// Where the things of a drawn map lie. A move that can't be made gives back the very same map.

export function moveItem(data: SketchData, ref: SketchRef, dx: number, dy: number): SketchData {
  const { type, id } = ref;
  switch (type) {
    case "shape": {
      const shapes = changeById(data.shapes, id, (shape) => {
        // The step is limited by the outline and then shared with the holes. With a left edge at
        // 10, a dx of -50 becomes -10 for both; limiting each ring by itself would shift the holes
        // against the terrain.
        const step = clampShift(shape.points, dx, dy);
        return { ...shape, points: shift(shape.points, step), holes: shape.holes.map((hole) => shift(hole, step)) };
      });
      return withField(data, "shapes", shapes);
    }
    case "path":
      return changePoints(data, ref, (points) => shift(points, clampShift(points, dx, dy)));
    case "mark":
      return withField(
        data,
        "marks",
        changeById(data.marks, id, (mark) => slide(mark, dx, dy)),
      );
    case "label":
      return withField(
        data,
        "labels",
        changeById(data.labels, id, (label) => slide(label, dx, dy)),
      );
    case "image":
      return withField(data, "images", moveMapImage(data.images, id, dx, dy));
  }
}

export function movePoint(data: SketchData, ref: SketchRef, index: number, x: number, y: number): SketchData {
  return changePoints(data, ref, (points) => replacePoint(points, index, x, y));
}

/** After the last point of a terrain comes the side that closes it. */
export function insertPoint(data: SketchData, ref: SketchRef, afterIndex: number, x: number, y: number): SketchData {
  return changePoints(data, ref, (points) => insertAfter(points, afterIndex, x, y, MAX_POINTS));
}

export function removePoint(data: SketchData, ref: SketchRef, index: number): SketchData {
  // The fewest points that may remain: a closed terrain needs three, an open path two.
  return changePoints(data, ref, (points) => dropPoint(points, index, ref.type === "shape" ? 3 : 2));
}

function changePoints(data: SketchData, { type, id }: SketchRef, change: (points: Points) => Points): SketchData {
  const changed = <T extends { readonly points: Points }>(thing: T): T =>
    withField(thing, "points", change(thing.points));
  if (type === "shape") return withField(data, "shapes", changeById(data.shapes, id, changed));
  if (type === "path") return withField(data, "paths", changeById(data.paths, id, changed));
  // Marks, labels and images have no list of points, so the map comes back untouched.
  return data;
}

type Points = readonly Point[];
