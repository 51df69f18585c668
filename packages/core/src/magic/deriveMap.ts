import { newId } from "../record/id";
import { bounds, type Point, round, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { centroid, simplifyPoints } from "../sketch/geometry";
import { LEVEL_DEFAULTS, type MapLevel } from "../sketch/mapKinds";
import { samplePath } from "../sketch/pathText";
import { intersection, type MultiPolygon, PolygonError, type Ring } from "../sketch/polygons";
import { addLabel, addMark, addPath, addShape } from "../sketch/sketchAdditions";
import { updateLabel, updateMark, updatePath, updateShape } from "../sketch/sketchChanges";
import { cleanWidth, emptySketch, type SketchData } from "../sketch/sketchData";
import type { SketchShape } from "../sketch/sketchItems";
import { clipPolyline, type MapWindow } from "./clipPolyline";

export interface DerivedMap {
  readonly data: SketchData;
  /** The name of the chosen terrain, if it has one. */
  readonly name: string;
  readonly level: MapLevel;
  /** Where the flag that leads to the new map stands on the old one. */
  readonly anchor: Point;
}

export function levelBelow(level: MapLevel): MapLevel | null {
  if (level === "world") return "region";
  return level === "region" ? "city" : null;
}

/** A map one level closer: a terrain with all that lies in it and around it, enlarged and with ids of its own. */
export function deriveMapFromShape(source: SketchData, shapeId: string): DerivedMap | null {
  const chosen = source.shapes.find(({ id }) => id === shapeId);
  const level = levelBelow(source.level);
  if (!chosen || !level) return null;
  const window = windowAround(chosen.points);
  const enlarged = ([x, y]: Point): Point => [
    round((x - window.x) * window.scale),
    round((y - window.y) * window.scale),
  ];
  let map = emptyMapOf(source, level, window);
  for (const shape of source.shapes) {
    const pieces = piecesInside(shape, window, shape === chosen);
    for (const [outline = [], ...holes] of pieces) {
      const id = newId();
      const look = {
        ...shape,
        name: pieces.length === 1 ? shape.name : "",
        holes: holes.map((hole) => opened(hole).map(enlarged)),
        // From nearer, a coast shows more of its inlets.
        rough: shape.kind === "land" ? Math.max(0.45, shape.rough) : shape.rough,
      };
      map = updateShape(addShape(map, { ...look, points: opened(outline).map(enlarged) }, id), id, look);
    }
  }
  if (chosen.kind === "region") {
    for (const run of clipPolyline(borderOf(chosen), window)) {
      map = addPath(map, { kind: "border", points: simplifyPoints(run.map(enlarged), 1), smooth: chosen.smooth });
    }
  }
  for (const path of source.paths) {
    for (const run of clipPolyline(path.points, window)) {
      const id = newId();
      map = updatePath(addPath(map, { ...path, points: run.map(enlarged) }, id), id, path);
    }
  }
  for (const mark of source.marks.filter(isInside(window))) {
    const id = newId();
    const [x, y] = enlarged([mark.x, mark.y]);
    map = updateMark(addMark(map, { ...mark, x, y }, id), id, mark);
  }
  for (const label of source.labels.filter(isInside(window))) {
    const id = newId();
    const [x, y] = enlarged([label.x, label.y]);
    map = updateLabel(addLabel(map, { ...label, x, y }, id), id, label);
  }
  return { data: map, name: chosen.name, level, anchor: centroid(chosen.points) };
}

/** In the proportions of the canvas, with a little room around the outline. */
export function windowAround(points: readonly Point[]): MapWindow {
  const { left, top, right, bottom } = bounds(points);
  const part = Math.max(0.001, Math.max((right - left) / SKETCH_W, (bottom - top) / SKETCH_H) * 1.14);
  const [w, h] = [SKETCH_W * part, SKETCH_H * part];
  return { x: (left + right - w) / 2, y: (top + bottom - h) / 2, w, h, scale: 1 / part };
}

function emptyMapOf(source: SketchData, level: MapLevel, { w }: MapWindow): SketchData {
  const { background, seaTexture, coastBands } = LEVEL_DEFAULTS[level];
  const ground = level === "region" ? source : { sea: background, seaTexture, coastBands };
  return {
    ...emptySketch(),
    level,
    widthMeters: cleanWidth(round((source.widthMeters * w) / SKETCH_W, 0), source.widthMeters),
    sea: ground.sea,
    seaTexture: ground.seaTexture,
    coastBands: ground.coastBands,
    seaTextureStrength: source.seaTextureStrength,
    scales: source.scales,
    font: source.font,
  };
}

/** The very line that is drawn around a realm: an open one through the same few points would bend another way. */
function borderOf({ points, smooth }: SketchShape): readonly Point[] {
  return smooth ? samplePath(points, true, true) : [...points, ...points.slice(0, 1)];
}

/** A neighbour whose outline can't be cut is left out; without the chosen terrain there is no map to make. */
function piecesInside({ points, holes }: SketchShape, { x, y, w, h }: MapWindow, isNeeded: boolean): MultiPolygon {
  const frame: Ring = [
    [x, y],
    [x + w, y],
    [x + w, y + h],
    [x, y + h],
    [x, y],
  ];
  try {
    return intersection([[points, ...holes].map((ring) => [...ring, ...ring.slice(0, 1)])], [[frame]]);
  } catch (error) {
    if (isNeeded || !(error instanceof PolygonError)) throw error;
    return [];
  }
}

/** Without the last point, which repeats the first. */
function opened(ring: Ring): Ring {
  return ring.slice(0, -1);
}

function isInside({ x, y, w, h }: MapWindow): (thing: { readonly x: number; readonly y: number }) => boolean {
  return (thing) => thing.x >= x && thing.x <= x + w && thing.y >= y && thing.y <= y + h;
}
