import type { Point } from "../sketch/canvas";
import type { MarkKind } from "../sketch/mapKinds";
import { samplePath } from "../sketch/pathText";
import { riverThrough } from "./cityRiver";
import { FreeSpace, iconBox, textBox } from "./freeSpace";
import type { Genre } from "./genre";
import { Builder, type GeneratedMap } from "./mapBuilder";
import { blob, crossings, ellipseLine, walk, wander } from "./outlines";
import { invented, placeName } from "./placeNames";
import { type Rng, seededRand } from "./seededRand";

export const CITY_SIZES = ["small", "medium", "large"] as const;
export type CitySize = (typeof CITY_SIZES)[number];

export interface CityOptions {
  readonly genre: Genre;
  readonly size: CitySize;
  readonly river: boolean;
  readonly seed: string;
}

export interface CityFacts {
  readonly places: number;
  readonly rivers: number;
}

const LAYOUT = { fantasy: "organic", modern: "grid", scifi: "radial", academy: "campus" } as const;
type Layout = (typeof LAYOUT)[Genre];

/** How far the town reaches from its centre, how many buildings it has, and how far they stand apart. */
const SIZES = {
  small: { reach: [483.6, 291.4], most: 60, spacing: 50 },
  medium: { reach: [639.6, 385.4], most: 105, spacing: 46 },
  large: { reach: [780, 470], most: 165, spacing: 42 },
} as const;

interface Buildings {
  readonly center: readonly MarkKind[];
  readonly mid: readonly MarkKind[];
  readonly outer: readonly MarkKind[];
}

/** A kind that stands twice comes twice as often. */
const BUILDINGS: Readonly<Record<Genre, Buildings>> = {
  fantasy: {
    center: ["market", "tavern", "inn", "temple", "library", "manor", "shop"],
    mid: ["house", "house", "house", "shop", "bakery", "smithy", "apothecary", "stable"],
    outer: ["house", "house", "farm", "mill", "stable", "cemetery"],
  },
  scifi: {
    center: ["market", "shop", "library", "tower", "inn"],
    mid: ["house", "house", "shop", "tower", "apothecary", "barracks"],
    outer: ["house", "farm", "barracks", "mill"],
  },
  academy: {
    center: ["library", "temple", "tower", "manor", "statue"],
    mid: ["house", "library", "stable", "apothecary", "tower", "manor"],
    outer: ["farm", "stable", "house", "cemetery", "mill"],
  },
  modern: {
    center: ["market", "shop", "library", "inn", "tavern", "barracks"],
    mid: ["house", "house", "house", "shop", "bakery", "apothecary", "library"],
    outer: ["house", "house", "farm", "stable", "mill"],
  },
};

const GRAND: readonly MarkKind[] = ["manor", "temple", "library"];
/** A town has no use for more of them. Where one too many would stand, people live. */
const FEW: Partial<Record<MarkKind, number>> = {
  cemetery: 1,
  market: 2,
  temple: 2,
  library: 2,
  barracks: 2,
  smithy: 2,
  statue: 3,
  apothecary: 3,
  bakery: 3,
  stable: 3,
  mill: 4,
};

interface Landmark {
  readonly kind: MarkKind;
  /** From the middle, in parts of the town's reach. */
  readonly east: number;
  readonly south: number;
  readonly scale: number;
  /** A castle is named after somebody. */
  readonly label: string;
}

/** What a town is known for, beside the monument in its middle. */
const LANDMARKS: Readonly<Record<Exclude<Genre, "academy">, Landmark>> = {
  fantasy: { kind: "castle", east: 0.28, south: -0.3, scale: 1.7, label: "" },
  modern: { kind: "barracks", east: -0.2, south: 0.12, scale: 1, label: "Comisaría" },
  scifi: { kind: "tower", east: 0.12, south: -0.15, scale: 1.6, label: "Torre de control" },
};

const CENTER: Point = [1000, 650];
const TITLE_AT: Point = [1000, 90];
const TITLE_SIZE = 90;
const UNDER_TITLE = 150;

type Points = readonly Point[];

/** The same options and seed always give the same map, ids included. */
export function generateCity({ genre, size, river, seed }: CityOptions): GeneratedMap<CityFacts> {
  const rng = seededRand(["city", genre, size, river, seed].join("|"));
  const { reach, most, spacing } = SIZES[size];
  const layout = LAYOUT[genre];
  const name = genre === "academy" ? `Academia ${invented(rng)}` : placeName(genre, rng);
  const town: Town = { rng, genre, reach, map: new Builder("city", seed), space: new FreeSpace() };
  const { map, space } = town;
  space.cover(textBox(TITLE_AT, name, TITLE_SIZE));

  // What stands beside a line or crosses it goes by the curve that is drawn, not by its few points.
  const streets = layStreets(rng, layout, reach).map((street) => {
    map.path(layout === "campus" ? "trail" : "road", street, { smooth: layout !== "grid" });
    return samplePath(street, false, layout !== "grid");
  });
  for (const street of streets) space.coverLine(street, 14);
  const wall = genre === "fantasy" ? ellipseLine(CENTER, [reach[0] * 1.05, reach[1] * 1.05], 40) : [];
  const drawnWall = samplePath(wall, false, true);
  if (river) {
    const water = riverThrough(rng, { middle: CENTER, streets, wall: drawnWall });
    map.path("river", water, { width: 18, taper: false });
    const drawn = samplePath(water, false, true);
    space.coverLine(drawn, 44);
    for (const at of crossings(streets, drawn)) raise(town, "bridge", at, 0.6);
  }
  if (wall.length > 0) {
    map.path("border", wall, { width: 7 });
    space.coverLine(drawnWall, 14);
    for (const at of crossings(streets, drawnWall)) raise(town, "gate", at, 0.7);
  }
  const landmarks = raiseLandmarks(town);
  layParks(town);
  const places = landmarks + raiseBuildings(town, streets, most - landmarks, spacing);
  map.label(name, TITLE_AT, TITLE_SIZE);
  return {
    data: map.data,
    name: genre === "academy" ? name : `Ciudad de ${name}`,
    facts: { places, rivers: river ? 1 : 0 },
  };
}

interface Town {
  readonly rng: Rng;
  readonly genre: Genre;
  readonly reach: Point;
  readonly map: Builder;
  readonly space: FreeSpace;
}

function layStreets(rng: Rng, layout: Layout, [reachX, reachY]: Point): Points[] {
  if (layout === "grid") return layGrid(rng, [reachX, reachY]);
  const count = layout === "campus" ? 4 : rng.int(5, 7);
  const turned = rng.range(0, Math.PI);
  const spokes = Array.from({ length: count }, (_, index) => {
    const angle = turned + (index / count) * 2 * Math.PI + rng.range(-0.2, 0.2);
    const end: Point = [CENTER[0] + Math.cos(angle) * 1.2 * reachX, CENTER[1] + Math.sin(angle) * 1.2 * reachY];
    return wander(rng, CENTER, [end[0], Math.max(end[1], UNDER_TITLE)], 6, layout === "radial" ? 6 : 24);
  });
  const rings = { organic: [0.34, 0.7], radial: [0.26, 0.52, 0.78], campus: [0.5] }[layout];
  return [...spokes, ...rings.map((part) => ellipseLine(CENTER, [reachX * part, reachY * part]))];
}

function layGrid(rng: Rng, [reachX, reachY]: Point): Points[] {
  const [left, top] = [CENTER[0] - reachX, CENTER[1] - reachY];
  const lines = (length: number, block: number) => {
    const count = Math.max(3, Math.round(length / block));
    return Array.from({ length: count }, (_, index) => ((index + 0.5) / count) * length + rng.range(-12, 12));
  };
  return [
    ...lines(2 * reachX, 230).map(
      (x): Points => [
        [left + x, top],
        [left + x + rng.range(-10, 10), top + 2 * reachY],
      ],
    ),
    ...lines(2 * reachY, 190).map(
      (y): Points => [
        [left, top + y],
        [left + 2 * reachX, top + y + rng.range(-10, 10)],
      ],
    ),
  ];
}

/** Sets an icon with its middle on a point, whatever is there. */
function raise({ map, space }: Town, kind: MarkKind, at: Point, scale: number): void {
  const foot = footOf(at, scale);
  map.mark(kind, foot, { scale });
  space.cover(iconBox(foot, scale));
}

/** The same, but only where there is room for the icon and its name. */
function raiseIfFree({ map, space }: Town, kind: MarkKind, at: Point, scale: number, label = ""): boolean {
  const foot = footOf(at, scale);
  const fits = space.take(iconBox(foot, 0.85 * scale));
  if (fits) map.mark(kind, foot, { scale, label });
  // A name may lie over a street, but not under a house.
  if (fits) space.cover(iconBox(foot, scale, label));
  return fits;
}

function footOf([x, y]: Point, scale: number): Point {
  return [x, y + 29 * scale];
}

/** Lawns between the streets, each as large as its block allows. */
function layParks({ rng, reach, map, space }: Town): void {
  let left = rng.int(1, 3);
  for (let tries = 0; tries < 60 && left > 0; tries++) {
    const angle = rng.range(0, 2 * Math.PI);
    const far = rng.range(0.3, 0.8);
    const [x, y] = [CENTER[0] + Math.cos(angle) * reach[0] * far, CENTER[1] + Math.sin(angle) * reach[1] * far];
    const radius = rng.range(60, 95) * (1 - tries / 120);
    if (!space.isFree({ left: x - radius, right: x + radius, top: y - radius, bottom: y + radius })) continue;
    left -= 1;
    const lawn = blob(rng, [x, y], [1.1 * radius, radius], { rough: 0.2, count: 18 });
    map.land(lawn, { color: "#b9d19a", texture: "grass", rough: 0.15 });
    for (let tree = rng.int(5, 8); tree > 0; tree--) {
      const foot: Point = [x + rng.range(-0.65, 0.65) * radius, y + rng.range(-0.3, 0.75) * radius];
      if (space.take(iconBox(foot, 0.5))) map.mark("oak", foot, { scale: 0.5 });
    }
    space.coverArea(lawn);
  }
}

/** The monument in the middle and what the town is known for. Tells how many stand. */
function raiseLandmarks(town: Town): number {
  const { rng, genre, reach } = town;
  if (genre === "academy") {
    raise(town, "castle", CENTER, 2.2);
    return 1;
  }
  raise(town, rng.pick(["fountain", "statue"]), CENTER, 0.9);
  const { kind, east, south, scale, label } = LANDMARKS[genre];
  const name = label || `Castillo de ${invented(rng)}`;
  const wished: Point = [CENTER[0] + east * reach[0], CENTER[1] + south * reach[1]];
  const spots = Array.from({ length: 500 }, (_, step) => spiral(wished, step)).filter(
    (at) => outwardness(at, reach) < 0.9,
  );
  const raiseAt = (size: number, isNameClear: boolean) =>
    spots.some((at) => {
      const isClear = !isNameClear || town.space.isFree(iconBox(footOf(at, size), size, name));
      return isClear && raiseIfFree(town, kind, at, size, name);
    });
  // Rather a smaller one than one whose name lies over a street, and rather that than a very small one.
  const isRaised =
    [1, 0.85, 0.7].some((part) => raiseAt(part * scale, true)) ||
    [1, 0.85, 0.7, 0.5].some((part) => raiseAt(part * scale, false));
  return isRaised ? 2 : 1;
}

/** Places around a first one, ever farther away and evenly spread. */
function spiral([x, y]: Point, step: number): Point {
  const [turn, away] = [2.4 * step, 14 * Math.sqrt(step)];
  return [x + Math.cos(turn) * away, y + Math.sin(turn) * away];
}

/** 0 in the middle of the town, 1 at its edge. */
function outwardness([x, y]: Point, reach: Point): number {
  return Math.hypot((x - CENTER[0]) / reach[0], (y - CENTER[1]) / reach[1]);
}

/** Along both sides of the streets, each round a little farther away. The grander ones stand near the middle. */
function raiseBuildings(town: Town, streets: readonly Points[], most: number, spacing: number): number {
  const { rng, genre, reach } = town;
  const { center, mid, outer } = BUILDINGS[genre];
  const isCampus = genre === "academy";
  const order = rng.shuffle(streets);
  const raised = new Map<MarkKind, number>();
  let count = 0;
  for (let round = 1; round <= 6; round++) {
    for (const { at, normal } of order.flatMap((street) => walk(street, spacing))) {
      for (const side of [1, -1]) {
        if (count >= most) return count;
        const away = side * ((isCampus ? 32 : 18) + rng.range(-2, 4) + 13 * round);
        const spot: Point = [at[0] + normal[0] * away + rng.range(-3, 3), at[1] + normal[1] * away + rng.range(-3, 3)];
        const outward = outwardness(spot, reach);
        if (outward > 1.15 || (isCampus && rng.chance(0.45))) continue;
        const wished = rng.pick(outward < 0.3 ? center : outward < 0.65 ? mid : outer);
        const known = raised.get(wished) ?? 0;
        const kind = known < (FEW[wished] ?? most) ? wished : "house";
        if (!raiseIfFree(town, kind, spot, GRAND.includes(kind) ? 0.9 : 0.7)) continue;
        raised.set(kind, (raised.get(kind) ?? 0) + 1);
        count += 1;
      }
    }
  }
  return count;
}
