/*
 * Adds one new thing to a map by passing the chosen input fields through the matching fix function
 * and appending the result to its list, up to that list's limit. Pictures take another way,
 * through addMapImage. The map given is not written to here: callers have to keep the returned
 * one. A caller can pass its own id; otherwise each call makes a new one.
 */
import { newId } from "../record/id";
import { append, withField } from "../record/itemList";
import { cleanPoints } from "./canvas";
import { addMapImage, type NewMapImage } from "./mapImages";
import { NEW_TEXTURE_STRENGTH } from "./mapKinds";
import { MAX_LABELS, MAX_MARKS, MAX_PATHS, MAX_SHAPES, type SketchData } from "./sketchData";
import {
  fixLabel,
  fixMark,
  fixPath,
  fixShape,
  MAX_POINTS,
  type SketchLabel,
  type SketchMark,
  type SketchPath,
  type SketchShape,
} from "./sketchItems";

// New things of a drawn map. When a list is full or points are missing, the very same map comes back.

export type NewShape = Pick<SketchShape, "kind" | "points"> &
  Partial<Pick<SketchShape, "name" | "color" | "smooth" | "texture" | "holes">>;

export function addShape(data: SketchData, input: NewShape, id = newId()): SketchData {
  const { kind, name, color, smooth, texture, holes } = input;
  const points = cleanPoints(input.points, MAX_POINTS);
  // Counted after cleaning, since only the cleaned points are stored; an area needs three corners.
  if (points.length < 3) return data;
  // Set here because the input can't carry a strength: new land gets 0.15, where a stored one
  // without it counts as 0.5.
  const textureStrength = NEW_TEXTURE_STRENGTH[kind];
  const shape = fixShape({ kind, name, color, smooth, texture, textureStrength, holes }, id, points);
  return withField(data, "shapes", append(data.shapes, shape, MAX_SHAPES));
}

export type NewPath = Pick<SketchPath, "kind" | "points"> & Partial<Pick<SketchPath, "name" | "smooth" | "width">>;

export function addPath(data: SketchData, input: NewPath, id = newId()): SketchData {
  const { kind, name, smooth, width } = input;
  const points = cleanPoints(input.points, MAX_POINTS);
  // Two points already make a line.
  if (points.length < 2) return data;
  const path = fixPath({ kind, name, smooth, width }, id, points);
  return withField(data, "paths", append(data.paths, path, MAX_PATHS));
}

export type NewMark = Pick<SketchMark, "kind" | "x" | "y"> & Partial<Pick<SketchMark, "label" | "nodeId" | "scale">>;

/**
 * A new mark takes no mapId; updateMark can set one later.
 */
export function addMark(data: SketchData, input: NewMark, id = newId()): SketchData {
  const { kind, x, y, label, nodeId, scale } = input;
  const mark = fixMark({ kind, label, nodeId, scale }, id, x, y);
  return withField(data, "marks", append(data.marks, mark, MAX_MARKS));
}

export type NewLabel = Pick<SketchLabel, "x" | "y" | "text"> &
  Partial<Pick<SketchLabel, "size" | "angle" | "fontSize">>;

export function addLabel(data: SketchData, input: NewLabel, id = newId()): SketchData {
  const { x, y, text, size, angle, fontSize } = input;
  // Unlike updateLabel, nothing here derives the font size from the size: a missing one reaches
  // fixLabel as undefined.
  const label = fixLabel({ text, size, angle, fontSize }, id, x, y);
  return withField(data, "labels", append(data.labels, label, MAX_LABELS));
}

export function addImage(data: SketchData, input: NewMapImage, id = newId()): SketchData {
  return withField(data, "images", addMapImage(data.images, input, id));
}
