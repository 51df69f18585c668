import { type Point, SKETCH_W } from "../sketch/canvas";
import { distance } from "../sketch/geometry";
import { samplePath } from "../sketch/pathText";
import { clampPoint, crossings, distToPolyline, walk } from "./outlines";
import type { Rng } from "./seededRand";

type Points = readonly Point[];

/** What a river has to pass, as it is drawn. */
interface TownLines {
  readonly middle: Point;
  readonly streets: readonly Points[];
  /** Empty around an open town. */
  readonly wall: Points;
}

/** Room for the monument in the middle, or for a castle. */
const FROM_MIDDLE = 110;
/** Between two bridges, and from a gate to the water. */
const APART = 50;

/** From one edge of the map to the other. Of several that wind by chance, the first that suits the town. */
export function riverThrough(rng: Rng, { middle, streets, wall }: TownLines): Points {
  const gates = crossings(streets, wall);
  const places = [...streets, wall].flatMap((line) => walk(line, 20)).map(({ at }) => at);
  let best = { water: [] as Points, fitness: -1 };
  for (let tries = 0; tries < 60 && best.fitness < 1; tries++) {
    const water = meander(rng, middle);
    const drawn = samplePath(water, false, true, 4);
    const bridges = crossings(streets, drawn);
    const isThrough = bridges.length > 0 && distToPolyline(middle, drawn) >= FROM_MIDDLE;
    const room = isThrough ? roomAround(bridges, gates, drawn) : 0;
    // One along a street is still better than one without room for its bridges.
    const fitness = room < 1 ? room / 2 : squareness(drawn, [...bridges, ...crossings([wall], drawn)], places);
    if (fitness > best.fitness) best = { water, fitness };
  }
  return best.water;
}

/** 1 or more when no bridge touches another one, and no gate the water. */
function roomAround(bridges: Points, gates: Points, water: Points): number {
  const apart = bridges.flatMap((at, index) => bridges.slice(index + 1).map((other) => distance(at, other)));
  const fromGates = gates.map((gate) => distToPolyline(gate, water));
  return Math.min(...apart, ...fromGates, APART) / APART;
}

/** 1 for a river that crosses streets and walls, and runs along none of them; otherwise at least a half. */
function squareness(water: Points, meetings: Points, places: Points): number {
  // It flows evenly from west to east, so only places near that part of its way need to be measured.
  const wet = places.filter((place) => {
    const [, level = 0] = water[Math.round((place[0] / SKETCH_W) * (water.length - 1))] ?? [];
    return Math.abs(place[1] - level) < 80 && distToPolyline(place, water) < 14;
  });
  const astray = wet.map((place) => Math.min(...meetings.map((at) => distance(at, place))));
  return 0.5 + (0.5 * APART) / Math.max(...astray, APART);
}

function meander(rng: Rng, [, middle]: Point): Points {
  const level = middle + rng.range(-220, 220);
  return Array.from({ length: 9 }, (_, index) => {
    const bend = Math.sin(0.9 * index + rng.range(0, 1)) * 150;
    return clampPoint([250 * index, level + bend + rng.range(-25, 25)], 0);
  });
}
