/*
 * Builds a whole continent from a few wishes and one seeded random stream. Land comes first, then
 * realms with their names, lakes, rivers, and at last the icons, places and roads. Each stage
 * reads what the earlier ones left: the outlines, the ground already covered in the two FreeSpace
 * objects, and the set of used names. Because all stages draw from the same stream, moving, adding
 * or skipping a draw changes everything after it for existing seeds. The facts are taken from the
 * result, not from the wishes.
 */
import { type Bounds, clamp, type Point, round, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { centroid, ringArea } from "../sketch/geometry";
import { FreeSpace, textBox } from "./freeSpace";
import type { Genre } from "./genre";
import { digLakes, MOUNTAIN_KINDS, plantForests, raiseMountains, scatterIslands } from "./landscape";
import { inland, type Mainland, raiseMainland } from "./mainland";
import { Builder, type GeneratedMap } from "./mapBuilder";
import { crossings, pointInPolygon } from "./outlines";
import { invented, regionName, unusedName } from "./placeNames";
import { type Rng, seededRand } from "./seededRand";
import { type Place, settle } from "./settlements";
import { divideLand } from "./territories";
import { riversFrom, roadsBetween } from "./ways";

export interface ContinentOptions {
  readonly genre: Genre;
  /** Percentage of the map that is land. */
  readonly landPct: number;
  readonly islands: number;
  readonly regions: number;
  /** With mountains, forests, places and roads; otherwise only the shape. */
  readonly icons: boolean;
  readonly seed: string;
}

export const CONTINENT_LIMITS = {
  landPct: { min: 15, max: 65, default: 45 },
  islands: { min: 0, max: 12, default: 3 },
  regions: { min: 0, max: 6, default: 3 },
} as const;

export interface ContinentFacts {
  readonly landPct: number;
  readonly islands: number;
  readonly regions: number;
  readonly places: number;
  readonly rivers: number;
}

/** Land is measured against the map without its margin. */
const MAP_AREA = (SKETCH_W - 80) * (SKETCH_H - 80);
/**
 * What each wished island adds to the islands' share, until that share reaches 45 percent of all
 * land.
 */
const ISLAND_AREA = 12_000;

/**
 * Picked by index, so there must be at least as many colors as the largest number of regions.
 */
const REGION_COLORS = ["#c0533f", "#7a5ca8", "#4f8fa8", "#c9a23f", "#5f8a4a", "#a8527a"] as const;

/** The same options and seed always give the same map, ids included. */
export function generateContinent({ genre, icons, seed, ...wished }: ContinentOptions): GeneratedMap<ContinentFacts> {
  // Limits come before seeding, so a wish beyond a limit gives the same map as the limit itself.
  const landPct = withinLimits("landPct", wished.landPct);
  const islands = withinLimits("islands", wished.islands);
  const regions = withinLimits("regions", wished.regions);
  const rng = seededRand(["continent", genre, landPct, islands, regions, icons, seed].join("|"));
  const map = new Builder("world", seed);
  const names = new Set<string>();

  const area = (landPct / 100) * MAP_AREA;
  // Three islands take 36,000 from the mainland, unless that is more than 45 percent of the land.
  // The cap keeps the larger part for the mainland on small maps with many islands.
  const islandArea = Math.min(0.45 * area, islands * ISLAND_AREA);
  const mainland = raiseMainland(rng, area - islandArea);
  map.land(mainland.outline, { rough: 0.5 });
  const isles = scatterIslands(rng, mainland.outline, islands, islandArea);
  for (const isle of isles) map.land(isle, { rough: 0.45 });
  // The first gathers all ground that is taken, lakes and rivers included; the second holds only
  // the realm names at this stage.
  const [space, texts] = [new FreeSpace(), new FreeSpace()];
  const realmNames: Bounds[] = [];
  const territories = partLand(rng, mainland, regions);
  for (const [index, territory] of territories.entries()) {
    // The same set is handed to settle later, so realms and places draw on one stock of used
    // names.
    const name = unusedName(names, () => regionName(genre, rng));
    names.add(name);
    // Letters and their gaps together are about two thirds as wide as they are high.
    const nameSize = clamp((0.9 * breadthAt(centroid(territory), territory)) / (0.67 * name.length), 18, 40);
    // With a breadth of 200 and a name of 8 letters, the size is 180 / 5.36, about 33.6. The box
    // is reckoned for 1.2 times that, which leaves some air around the letters.
    const written = textBox(centroid(territory), name, 1.2 * nameSize);
    for (const taken of [space, texts]) taken.cover(written);
    realmNames.push(written);
    map.land(territory, { kind: "region", name, color: REGION_COLORS[index], nameSize, rough: 0.1 });
  }
  const lakes = landPct < 35 ? [] : digLakes(rng, mainland, space);
  for (const lake of lakes) {
    map.land(lake, { kind: "water", rough: 0.2 });
    space.coverArea(lake);
  }

  const mountains = icons ? raiseMountains(rng, mainland, space) : [];
  // With fewer than five mountains, or none because icons are off, rivers start from eight inland
  // points instead. So a map without icons can still have rivers.
  const springs = mountains.length > 4 ? mountains : Array.from({ length: 8 }, () => inland(rng, mainland, 120));
  const rivers = riversFrom(springs, landPct < 25 ? 1 : rng.int(2, 3), mainland, { lakes, texts: realmNames });
  for (const river of rivers) {
    map.path("river", river);
    space.coverLine(river, 16);
  }

  let places: readonly Place[] = [];
  if (icons) {
    for (const at of mountains) map.mark(rng.weighted(MOUNTAIN_KINDS), at, { scale: rng.range(0.85, 1.25) });
    // Land of 15 percent asks for 5 places, 45 for 7 and 65 for 8. Places are settled before
    // forests are planted, though their marks are added after the trees.
    places = settle({ rng, genre, mainland, space, texts, names, rivers }, 4 + Math.floor(landPct / 15));
    for (const tree of plantForests(rng, mainland, space)) map.mark(tree.kind, tree.at, { scale: tree.scale });
    for (const { kind, at, label, scale } of places) map.mark(kind, at, { label, scale });
    const roads = roadsBetween(
      places.map(({ at }) => at),
      mainland,
      { mountains, rivers, lakes, texts: realmNames },
    );
    for (const road of roads) map.path(rng.chance(0.7) ? "road" : "trail", road);
  }
  // Realms are left out of the sum, since they lie on the mainland and would count its area twice.
  const dry = [mainland.outline, ...isles].reduce((sum, ring) => sum + ringArea(ring), 0);
  const wet = lakes.reduce((sum, ring) => sum + ringArea(ring), 0);
  return {
    data: map.data,
    name: `Continente de ${invented(rng)}`,
    facts: {
      landPct: round(((dry - wet) / MAP_AREA) * 100, 0),
      islands: isles.length,
      regions: territories.length,
      places: places.length,
      rivers: rivers.length,
    },
  };
}

/**
 * A realm that winds around a bay has its middle in the water, and its name there too.
 * So the land is parted anew a few times, until every name has room.
 */
function partLand(rng: Rng, mainland: Mainland, count: number): Point[][] {
  let best = divideLand(rng, mainland, count);
  // Small realms can't offer the full breadth. Four realms on 400,000 square units have a side of
  // about 316 each, so 253 is enough there.
  const enough = Math.min(NAME_BREADTH, 0.8 * Math.sqrt(ringArea(mainland.outline) / count));
  for (let tries = 0; tries < 4 && leastBreadth(best) < enough; tries++) {
    const other = divideLand(rng, mainland, count);
    // Only a strictly better division replaces the best, so at most five are made and the first of
    // equals stays.
    if (leastBreadth(other) > leastBreadth(best)) best = other;
  }
  return best;
}

/** A name of usual length can be read there with the whole map in sight. */
const NAME_BREADTH = 320;

function leastBreadth(territories: readonly Point[][]): number {
  const breadths = territories.map((territory) => {
    const middle = centroid(territory);
    // A middle outside its own outline counts as no breadth at all, which makes such a division
    // the worst possible.
    return pointInPolygon(middle, territory) ? breadthAt(middle, territory) : 0;
  });
  // Without territories this is Infinity, so partLand doesn't try again.
  return Math.min(...breadths);
}

/** How far an outline reaches to both sides of a point in it. */
function breadthAt([x, y]: Point, outline: readonly Point[]): number {
  const level: Point[] = [
    [0, y],
    [SKETCH_W, y],
  ];
  // The first point is repeated to close the ring; otherwise a crossing on its last edge would be
  // missed.
  const sides = crossings([[...outline, ...outline.slice(0, 1)]], level).map(([side]) => side);
  // Only the nearest crossing on either side counts. With crossings at 100, 300, 500 and 900 and a
  // middle at 600, the breadth is 400, not 800.
  return Math.min(...sides.filter((side) => side > x)) - Math.max(...sides.filter((side) => side <= x));
}

function withinLimits(option: keyof typeof CONTINENT_LIMITS, value: number): number {
  const { min, max } = CONTINENT_LIMITS[option];
  return clamp(round(value, 0), min, max);
}
