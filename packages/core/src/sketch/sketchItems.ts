import { clean, type Loose, link, listOf } from "../record/storedValues";
import { clampX, clampY, cleanPoints, type Point } from "./canvas";
import { color, fontName, oneOf, textAngle, within } from "./fieldRules";
import {
  DEFAULT_BORDER,
  DEFAULT_COLORS,
  DEFAULT_ROUGH,
  DEFAULT_TEXTURE,
  DEFAULT_WIDTH,
  LABEL_FONT_SIZE,
  LABEL_SIZES,
  type LabelSize,
  MARK_KINDS,
  type MarkKind,
  PATH_KINDS,
  type PathKind,
  SHAPE_KINDS,
  SHAPE_TEXTURES,
  type ShapeKind,
  type ShapeTexture,
} from "./mapKinds";

// The things of a drawn map. Sizes are in canvas units, angles in degrees, and "" is the map's own font or colour.

export const MAX_POINTS = 800;
export const MAX_HOLES = 40;

/** A terrain. Its last point joins the first. */
export interface SketchShape {
  readonly id: string;
  readonly kind: ShapeKind;
  readonly name: string;
  readonly color: string;
  readonly points: readonly Point[];
  readonly holes: readonly (readonly Point[])[];
  readonly smooth: boolean;
  readonly texture: ShapeTexture;
  readonly textureStrength: number;
  /** How irregular the edge is drawn, from 0 to 1. */
  readonly rough: number;
  readonly border: number;
  readonly nameSize: number;
  readonly font: string;
}

export function fixShape(item: Loose<SketchShape>, id: string, points: readonly Point[]): SketchShape {
  const kind = oneOf(item.kind, SHAPE_KINDS, "land");
  return {
    id,
    kind,
    name: clean(item.name),
    color: color(item.color, DEFAULT_COLORS[kind]),
    points,
    holes: cleanHoles(item.holes),
    smooth: item.smooth !== false,
    texture: oneOf(item.texture, SHAPE_TEXTURES, DEFAULT_TEXTURE[kind]),
    textureStrength: within(item.textureStrength, 0, 1, 0.5),
    rough: within(item.rough, 0, 1, DEFAULT_ROUGH[kind]),
    border: within(item.border, 0, 14, DEFAULT_BORDER[kind]),
    nameSize: within(item.nameSize, 12, 240, 40),
    font: fontName(item.font),
  };
}

/** A river, road, border or trail, open from its first point to its last. */
export interface SketchPath {
  readonly id: string;
  readonly kind: PathKind;
  readonly name: string;
  readonly points: readonly Point[];
  readonly smooth: boolean;
  readonly width: number;
  /** Drawn thin at its source and wide at its mouth. */
  readonly taper: boolean;
  readonly nameSize: number;
  readonly font: string;
}

export function fixPath(item: Loose<SketchPath>, id: string, points: readonly Point[]): SketchPath {
  const kind = oneOf(item.kind, PATH_KINDS, "river");
  return {
    id,
    kind,
    name: clean(item.name),
    points,
    smooth: item.smooth !== false,
    width: within(item.width, 0.5, 40, DEFAULT_WIDTH[kind]),
    taper: typeof item.taper === "boolean" ? item.taper : kind === "river",
    nameSize: within(item.nameSize, 10, 200, 26),
    font: fontName(item.font),
  };
}

/** The icon of a place. */
export interface SketchMark {
  readonly id: string;
  readonly kind: MarkKind;
  readonly x: number;
  readonly y: number;
  readonly label: string;
  readonly scale: number;
  readonly angle: number;
  readonly color: string;
  readonly nameSize: number;
  readonly font: string;
  /** The ficha of the place. */
  readonly nodeId?: string;
  /** The drawn map that shows the inside of the place. */
  readonly mapId?: string;
}

export function fixMark(item: Loose<SketchMark>, id: string, x: number, y: number): SketchMark {
  const nodeId = link(item.nodeId);
  const mapId = link(item.mapId, 80);
  return {
    id,
    kind: oneOf(item.kind, MARK_KINDS, "town"),
    x: clampX(x),
    y: clampY(y),
    label: clean(item.label),
    scale: within(item.scale, 0.3, 6, 1),
    angle: within(item.angle, -180, 180, 0),
    color: color(item.color),
    nameSize: within(item.nameSize, 10, 200, 30),
    font: fontName(item.font),
    ...(nodeId && { nodeId }),
    ...(mapId && { mapId }),
  };
}

/** A free text, centred on its position. */
export interface SketchLabel {
  readonly id: string;
  readonly x: number;
  readonly y: number;
  readonly text: string;
  readonly size: LabelSize;
  readonly angle: number;
  readonly fontSize: number;
  readonly font: string;
  readonly color: string;
  readonly spacing: number;
  /** How far the line bends into an arc, from -100 to 100; 0 is straight. */
  readonly curve: number;
  /** Percentage of the font size; 0 is none. */
  readonly outline: number;
  readonly outlineColor: string;
}

export function fixLabel(item: Loose<SketchLabel>, id: string, x: number, y: number): SketchLabel {
  const size = oneOf(item.size, LABEL_SIZES, "m");
  return {
    id,
    x: clampX(x),
    y: clampY(y),
    text: clean(item.text),
    size,
    angle: textAngle(item.angle),
    fontSize: within(item.fontSize, 10, 400, LABEL_FONT_SIZE[size]),
    font: fontName(item.font),
    color: color(item.color),
    spacing: within(item.spacing, 0, 60, 4),
    curve: within(item.curve, -100, 100, 0),
    outline: within(item.outline, 0, 40, 14),
    outlineColor: color(item.outlineColor),
  };
}

function cleanHoles(raw: unknown): Point[][] {
  const holes: Point[][] = [];
  for (const entry of listOf(raw)) {
    if (holes.length === MAX_HOLES) break;
    const hole = cleanPoints(entry, MAX_POINTS);
    if (hole.length >= 3) holes.push(hole);
  }
  return holes;
}
