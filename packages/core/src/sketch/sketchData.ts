import { normalizePlan } from "../plan/normalizePlan";
import type { Plan } from "../plan/plan";
import { keepIfSame } from "../record/isSame";
import { readItems } from "../record/readItems";
import { fieldsOf } from "../record/storedValues";
import { round } from "./canvas";
import { color, fontName, oneOf, within } from "./fieldRules";
import { type MapImages, normalizeMapImages } from "./mapImages";
import {
  DEFAULT_SEA,
  LEVEL_DEFAULTS,
  MAP_LEVELS,
  type MapLevel,
  NEW_TEXTURE_STRENGTH,
  SHAPE_TEXTURES,
  type ShapeTexture,
} from "./mapKinds";
import { outlined, placed } from "./placedItems";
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

/** A map that the author draws, or the floor plan of a building. */
export interface SketchData {
  readonly images: MapImages;
  readonly plan: Plan;
  readonly level: MapLevel;
  /** What the width of the canvas measures in the world of the book. */
  readonly widthMeters: number;
  /** The background: the ground on maps of cities and buildings. */
  readonly sea: string;
  /** Later things are drawn over earlier ones. */
  readonly shapes: readonly SketchShape[];
  readonly paths: readonly SketchPath[];
  readonly marks: readonly SketchMark[];
  readonly labels: readonly SketchLabel[];
  readonly seaTexture: ShapeTexture;
  readonly seaTextureStrength: number;
  /** How many bands of shallow water surround the land. */
  readonly coastBands: number;
  readonly scales: MapScales;
  readonly font: string;
}

/** Factors for every icon, text and line of a map. */
export interface MapScales {
  readonly marks: number;
  readonly text: number;
  readonly lines: number;
}

/** Names one thing of a map. */
export interface SketchRef {
  readonly type: "shape" | "path" | "mark" | "image" | "label";
  readonly id: string;
}

export const MAX_SHAPES = 300;
export const MAX_PATHS = 500;
export const MAX_MARKS = 1000;
export const MAX_LABELS = 500;

export function emptySketch(): SketchData {
  return { ...normalizeSketchData({}), seaTextureStrength: NEW_TEXTURE_STRENGTH.water };
}

export function newSketchForLevel(level: MapLevel): SketchData {
  return applyLevelDefaults(emptySketch(), level);
}

/** A map that already has terrains keeps the colours it was drawn with. */
export function applyLevelDefaults(data: SketchData, level: MapLevel): SketchData {
  const { widthMeters, background, seaTexture, coastBands } = LEVEL_DEFAULTS[level];
  const sized = { ...data, level, widthMeters };
  return keepIfSame(data, data.shapes.length > 0 ? sized : { ...sized, sea: background, seaTexture, coastBands });
}

/** Reads whatever a board file holds: what is broken, repeated or too much is left out, and the rest stays. */
export function normalizeSketchData(raw: unknown): SketchData {
  const stored = fieldsOf(raw);
  const level = oneOf(stored.level, MAP_LEVELS, "world");
  const takenIds = new Set<string>();
  return {
    images: normalizeMapImages(stored.images),
    plan: normalizePlan(stored.plan),
    level,
    widthMeters: cleanWidth(stored.widthMeters, LEVEL_DEFAULTS[level].widthMeters),
    sea: color(stored.sea, DEFAULT_SEA),
    shapes: readItems(stored.shapes, MAX_SHAPES, takenIds, outlined(fixShape, 3, MAX_POINTS)),
    paths: readItems(stored.paths, MAX_PATHS, takenIds, outlined(fixPath, 2, MAX_POINTS)),
    marks: readItems(stored.marks, MAX_MARKS, takenIds, placed(fixMark)),
    labels: readItems(stored.labels, MAX_LABELS, takenIds, placed(fixLabel)),
    seaTexture: oneOf(stored.seaTexture, SHAPE_TEXTURES, "waves"),
    seaTextureStrength: within(stored.seaTextureStrength, 0, 1, 0.5),
    coastBands: cleanBands(stored.coastBands, 4),
    scales: cleanScales(stored.scales, { marks: 1, text: 1, lines: 1 }),
    font: fontName(stored.font),
  };
}

export function cleanWidth(value: unknown, fallback: number): number {
  return within(value, 1, 1_000_000_000, fallback);
}

export function cleanBands(value: unknown, fallback: number): number {
  return round(within(value, 0, 6, fallback), 0);
}

export function cleanScales(value: unknown, fallback: MapScales): MapScales {
  const { marks, text, lines } = fieldsOf(value);
  return {
    marks: within(marks, 0.3, 3, fallback.marks),
    text: within(text, 0.3, 3, fallback.text),
    lines: within(lines, 0.3, 3, fallback.lines),
  };
}
