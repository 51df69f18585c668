import { newId } from "../record/id";
import { withField } from "../record/itemList";
import { type Bounds, bounds, type Point, round, SKETCH_H, SKETCH_W } from "./canvas";
import { distance, ringArea, simplifyPoints } from "./geometry";
import { NEW_TEXTURE_STRENGTH, type ShapeKind } from "./mapKinds";
import { difference, intersection, type MultiPolygon, type Polygon, type Ring, union } from "./polygons";
import { MAX_SHAPES, type SketchData } from "./sketchData";
import { fixShape, MAX_HOLES, type SketchShape } from "./sketchItems";

/** The area that a round brush paints along its trail. */
export function brushStroke(trail: readonly Point[], radius: number): MultiPolygon {
  if (trail.length === 0 || !(radius > 0)) return [];
  const points = thin(trail.length > 2 ? simplifyPoints(trail, Math.max(0.5, radius * 0.2)) : trail);
  const painted = points.flatMap((point, index) => {
    const before = points[index - 1];
    const isApart = before && distance(before, point) >= 0.01;
    return isApart ? [band(before, point, radius), disc(point, radius)] : [disc(point, radius)];
  });
  return intersection(painted, [CANVAS]);
}

/**
 * Adds the stroke to the terrains of one kind, or cuts it out of them. Only the terrains that it truly meets change:
 * the ones nearby keep their name, their colour and their very object.
 */
export function paintTerrain(
  data: SketchData,
  stroke: MultiPolygon,
  mode: "add" | "subtract",
  kind: ShapeKind,
): SketchData {
  if (stroke.length === 0) return data;
  const strokeBox = bounds(stroke.flat(2));
  const near = data.shapes.filter((shape) => shape.kind === kind && overlap(bounds(shape.points), strokeBox));
  const met = near.filter((shape) => intersection([toPolygon(shape)], stroke).length > 0);
  const shapes = mode === "add" ? add(data.shapes, stroke, kind, near, met) : subtract(data.shapes, stroke, met);
  // A file takes no more than this: lakes cut long ago would silently fill up again.
  const isTooMuch = shapes.length > MAX_SHAPES || shapes.some(({ holes }) => holes.length > MAX_HOLES);
  return isTooMuch ? data : withField(data, "shapes", shapes);
}

/** One more terrain, or one more lake cut out of one, may be too many. */
export function isFullOfTerrain({ shapes }: SketchData): boolean {
  return shapes.length === MAX_SHAPES || shapes.some(({ holes }) => holes.length === MAX_HOLES);
}

type Shapes = readonly SketchShape[];

function add(shapes: Shapes, stroke: MultiPolygon, kind: ShapeKind, near: Shapes, met: Shapes): Shapes {
  const pieces = piecesOf(union([...met.map(toPolygon), ...stroke]));
  if (pieces.length === 0) return shapes;
  // The terrains that the stroke joins go on as the lowest of them. An islet beside an island looks like it, too.
  const model = met[0] ?? near[0];
  if (!model) {
    const textureStrength = NEW_TEXTURE_STRENGTH[kind];
    return [
      ...shapes,
      ...pieces.map(({ points, holes }) => fixShape({ kind, textureStrength, holes }, newId(), points)),
    ];
  }
  const painted = met.length > 0 ? likeShape(model, pieces) : [model, ...likeShape(model, pieces, newId())];
  return shapes.flatMap((shape) => {
    if (shape === model) return painted;
    return met.includes(shape) ? [] : [shape];
  });
}

function subtract(shapes: Shapes, stroke: MultiPolygon, met: Shapes): Shapes {
  if (met.length === 0) return shapes;
  return shapes.flatMap((shape) =>
    met.includes(shape) ? likeShape(shape, piecesOf(difference([toPolygon(shape)], stroke))) : [shape],
  );
}

function likeShape(shape: SketchShape, pieces: readonly TerrainPiece[], firstId = shape.id): SketchShape[] {
  return pieces.map((piece, index) => ({ ...shape, ...piece, id: index === 0 ? firstId : newId() }));
}

function overlap(a: Bounds, b: Bounds): boolean {
  return a.left <= b.right && b.left <= a.right && a.top <= b.bottom && b.top <= a.bottom;
}

/** Joining hundreds of discs is the costly step, so a long trail gives up some of its points. */
function thin(trail: readonly Point[]): readonly Point[] {
  const stride = Math.ceil(trail.length / MAX_TRAIL);
  return trail.filter((_, index) => index % stride === 0 || index === trail.length - 1);
}

const MAX_TRAIL = 150;

function disc([x, y]: Point, radius: number): Polygon {
  const sides = radius < 18 ? 14 : radius < 60 ? 24 : 36;
  const ring = Array.from({ length: sides }, (_, corner): Point => {
    const angle = (2 * Math.PI * corner) / sides;
    return [x + radius * Math.cos(angle), y + radius * Math.sin(angle)];
  });
  return [closeRing(ring)];
}

function band(a: Point, b: Point, radius: number): Polygon {
  const scale = radius / distance(a, b);
  const [nx, ny] = [(a[1] - b[1]) * scale, (b[0] - a[0]) * scale];
  const ring: Ring = [
    [a[0] + nx, a[1] + ny],
    [b[0] + nx, b[1] + ny],
    [b[0] - nx, b[1] - ny],
    [a[0] - nx, a[1] - ny],
  ];
  return [closeRing(ring)];
}

function closeRing(ring: Ring): Ring {
  return [...ring, ...ring.slice(0, 1)];
}

const CANVAS: Polygon = [
  closeRing([
    [0, 0],
    [SKETCH_W, 0],
    [SKETCH_W, SKETCH_H],
    [0, SKETCH_H],
  ]),
];

function toPolygon({ points, holes }: SketchShape): Polygon {
  return [points, ...holes].map(closeRing);
}

/** An outline and its holes in the form in which a terrain keeps them. */
type TerrainPiece = Pick<SketchShape, "points" | "holes">;

/** Crumbs too small to see or to take hold of are left out. */
function piecesOf(polygons: MultiPolygon): TerrainPiece[] {
  return polygons.flatMap((polygon) => {
    const [outline, ...holes] = polygon.map(ringToPoints);
    return outline && isLarge(outline) ? [{ points: outline, holes: holes.filter(isLarge) }] : [];
  });
}

const MIN_AREA = 60;

function isLarge(ring: Ring): boolean {
  return ring.length >= 3 && ringArea(ring) >= MIN_AREA;
}

/** A terrain holds 800 points, so a long coast is drawn more roughly until it fits. */
function ringToPoints(ring: Ring): readonly Point[] {
  const open = ring.slice(0, -1);
  let tolerance = 1.2;
  let points = simplifyPoints(open, tolerance);
  while (points.length > 780 && tolerance < 200) {
    tolerance *= 1.6;
    points = simplifyPoints(open, tolerance);
  }
  return points.map(([x, y]) => [round(x), round(y)]);
}
