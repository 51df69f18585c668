import {
  Clipper64,
  ClipType,
  FillRule,
  type Path64,
  type Paths64,
  type PolyPath64,
  PolyTree64,
  trimCollinear,
} from "clipper2-ts";
import { DomainError } from "../record/errors";
import type { Point } from "./canvas";

/** Its last point repeats the first. */
export type Ring = readonly Point[];
/** An outline and its holes. */
export type Polygon = readonly Ring[];
export type MultiPolygon = readonly Polygon[];

export class PolygonError extends DomainError {
  override readonly name = "PolygonError";
  constructor() {
    super("No se pudo calcular la nueva forma del terreno.");
  }
}

/** One area out of all the polygons. */
export function union(polygons: MultiPolygon): MultiPolygon {
  return toPolygons(merge(polygons));
}

export function intersection(a: MultiPolygon, b: MultiPolygon): MultiPolygon {
  return toPolygons(combine(ClipType.Intersection, FillRule.NonZero, merge(a), merge(b)));
}

/** What is left of the first area without the second. */
export function difference(a: MultiPolygon, b: MultiPolygon): MultiPolygon {
  return toPolygons(combine(ClipType.Difference, FillRule.NonZero, merge(a), merge(b)));
}

/**
 * Each polygon is made clean by itself, as it is drawn: where its outline crosses itself it winds the other way,
 * and thrown together with others it would cut a hole into them. Then halves are joined, for many overlapping
 * polygons at once take several times longer.
 */
function merge(polygons: MultiPolygon): Paths64 {
  const [first] = polygons;
  if (!first) return [];
  if (polygons.length === 1) return combine(ClipType.Union, FillRule.EvenOdd, first.flatMap(toPaths));
  const middle = Math.ceil(polygons.length / 2);
  const [left, right] = [merge(polygons.slice(0, middle)), merge(polygons.slice(middle))];
  return combine(ClipType.Union, FillRule.NonZero, left, right);
}

function combine(type: ClipType, rule: FillRule, subject: Paths64, clip: Paths64 = []): Paths64 {
  const result: Paths64 = [];
  checkDone(clipper(subject, clip).execute(type, rule, result));
  return result;
}

/** The library says which hole lies in which outline. What stands inside a hole is a polygon of its own. */
function toPolygons(paths: Paths64): MultiPolygon {
  const tree = new PolyTree64();
  checkDone(clipper(paths, []).execute(ClipType.Union, FillRule.NonZero, tree));
  const outlines = childrenOf(tree);
  // The list grows while it is walked.
  for (const outline of outlines) outlines.push(...childrenOf(outline).flatMap(childrenOf));
  return outlines.map((outline) => [outline, ...childrenOf(outline)].map(({ poly }) => toRing(poly ?? [])));
}

function clipper(subject: Paths64, clip: Paths64): Clipper64 {
  const engine = new Clipper64();
  engine.addSubject(subject);
  engine.addClip(clip);
  return engine;
}

/** The library catches its own errors and gives an empty area, which would wipe terrains off the map. */
function checkDone(isDone: boolean): void {
  if (!isDone) throw new PolygonError();
}

function childrenOf(node: PolyPath64): PolyPath64[] {
  return Array.from({ length: node.count }, (_, index) => node.child(index));
}

/** The library counts in whole numbers: thousandths of a unit. */
const SCALE = 1000;

/** A ring without an area is no path: the library fails over it. */
function toPaths(ring: Ring): Paths64 {
  const path = withoutFolds(ring.map(([x, y]) => ({ x: Math.round(x * SCALE), y: Math.round(y * SCALE) })));
  return path.length > 0 ? [path] : [];
}

/**
 * An outline drawn past the edge of the map runs to and fro along it. Over such folds the library loses land
 * or never comes to an end. Each pass can bring the ends of another fold together.
 */
function withoutFolds(path: Path64): Path64 {
  const corners = trimCollinear(path);
  return corners.length === path.length ? path : withoutFolds(corners);
}

function toRing(path: Path64): Ring {
  const points = path.map(({ x, y }): Point => [x / SCALE, y / SCALE]);
  return [...points, ...points.slice(0, 1)];
}
