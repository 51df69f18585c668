/*
 * Turns sketch data into the markup of a small picture in the sketch's own coordinates. A
 * sea-coloured rectangle comes first, then shapes, paths and marks, each turned into one element
 * by its own helper. Marks are reduced to three symbols: a circle, a triangle or a block.
 */
import type { Point } from "../sketch/canvas";
import { SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { MARK_FAMILIES, type MarkKind, type PathKind } from "../sketch/mapKinds";
import { samplePath } from "../sketch/pathText";
import type { SketchData } from "../sketch/sketchData";
import type { SketchMark, SketchPath, SketchShape } from "../sketch/sketchItems";
import { drawing, outlineD, tag } from "./thumbMarkup";

const TREES: readonly MarkKind[] = MARK_FAMILIES.trees;
const HILLS: readonly MarkKind[] = ["mountain", "peak", "range", "hills", "volcano", "mesa"];

const LINES: Readonly<Record<PathKind, Readonly<Record<string, string>>>> = {
  river: { stroke: "#6fa3c0", "stroke-width": "9" },
  road: { stroke: "#8b6b4a", "stroke-width": "6" },
  border: { stroke: "#7a3b3b", "stroke-width": "6", "stroke-dasharray": "14 10" },
  trail: { stroke: "#8b6b4a", "stroke-width": "4", "stroke-dasharray": "6 8" },
};

/** A whole map as a small picture: its shapes and where things stand, without names or textures. */
export function mapThumbSvg({ sea, shapes, paths, marks, level }: SketchData): string {
  // SVG paints in list order, so roads and rivers must come after the land they cross, and marks
  // after both.
  return drawing(`0 0 ${SKETCH_W} ${SKETCH_H}`, [
    tag("rect", { width: SKETCH_W, height: SKETCH_H, fill: sea }),
    ...shapes.map(terrain),
    ...paths.map(line),
    ...marks.map((mark) => icon(mark, level === "city" ? 1.9 : 2.1)),
  ]);
}

/**
 * The outline and its holes share one path, and the even-odd rule leaves the holes unpainted, so
 * what was drawn before shows through them. A region is filled at 0.28 to keep the land below it
 * visible.
 */
function terrain({ kind, color, points, holes }: SketchShape): string {
  return tag("path", {
    d: [points, ...holes].map((ring) => outlineD(ring, true)).join(""),
    "fill-rule": "evenodd",
    fill: color,
    "fill-opacity": kind === "region" ? 0.28 : 1,
    stroke: { land: "#8a8467", region: color, water: "#7aa0b4" }[kind],
    "stroke-width": kind === "land" ? 5 : 4,
    "stroke-linejoin": "round",
  });
}

function line({ kind, points, smooth }: SketchPath): string {
  const ends = { "stroke-linecap": "round", "stroke-linejoin": "round" };
  // SVG fills even an open path with black unless told otherwise, hence the fill of none.
  return tag("path", {
    d: outlineD(samplePath(points, false, smooth, 4), false),
    fill: "none",
    ...LINES[kind],
    ...ends,
  });
}

function icon({ kind, x, y, scale }: SketchMark, factor: number): string {
  // Scales under 0.6 count as 0.6, so no mark gets too small to see. Outside a city, scale 1 gives
  // 11 * 1 * 2.1 = 23.1 units and scale 0.3 gives 11 * 0.6 * 2.1 = 13.86.
  const size = 11 * Math.max(0.6, scale) * factor;
  if (TREES.includes(kind)) return tag("circle", { cx: x, cy: y - 0.4 * size, r: 0.55 * size, fill: "#5f8a4a" });
  if (HILLS.includes(kind)) {
    const slopes: Point[] = [
      [x - size, y],
      [x, y - 1.5 * size],
      [x + size, y],
    ];
    return tag("path", { d: outlineD(slopes, true), fill: "#8c8576" });
  }
  // Whatever is in neither list becomes a block. Its lower edge lies on y, like the foot of the
  // slopes above.
  const walls = { x: x - 0.7 * size, y: y - 1.2 * size, width: 1.4 * size, height: 1.2 * size };
  return tag("rect", { ...walls, fill: "#4a3f2c" });
}
