import type { Bounds, Point } from "../sketch/canvas";
import { centroid, distance } from "../sketch/geometry";
import { easiestWays, PLACES, placeAt, placesIn, RIPPLES } from "./ground";
import type { Mainland } from "./mainland";
import { roundPoint, segmentIntersection, walk } from "./outlines";

type Points = readonly Point[];

const SHORTEST_RIVER = 6;

/** Down from the springs to the sea or a lake. A river that meets another flows into it. */
export function riversFrom(
  springs: Points,
  count: number,
  mainland: Mainland,
  { lakes, texts }: Pick<Obstacles, "lakes" | "texts">,
): Points[] {
  const { heights, outline } = mainland;
  const sea = PLACES.flatMap((_, place) => ((heights[place] ?? 0) > 0 ? [] : [place]));
  const hardness = heights.map((height, place) => 1 + 4 * height * height + (RIPPLES[place] ?? 0));
  for (const place of placesUnder(texts)) hardness[place] = (hardness[place] ?? 0) + AROUND_TEXT;
  const waysDown = easiestWays(hardness, [...sea, ...lakes.flatMap(placesIn)]);
  const rivers = new Network();
  const courses = springs.map((spring) => ({ spring, way: waysDown.from(placeAt(spring)) }));
  for (const { spring, way } of courses.sort((a, b) => b.way.length - a.way.length)) {
    if (rivers.lines.length === count) break;
    if (rivers.lines.some(([source]) => source && distance(source, spring) < 200)) continue;
    rivers.join(spring, way, SHORTEST_RIVER, (line) => cutAt([outline, ...lakes], line));
  }
  return rivers.lines;
}

export interface Obstacles {
  readonly mountains: Points;
  readonly rivers: readonly Points[];
  readonly lakes: readonly Points[];
  /** The names of the realms: easier to read without a line through them. */
  readonly texts: readonly Bounds[];
}

const AROUND_TEXT = 8;

function placesUnder(texts: readonly Bounds[]): number[] {
  return texts.flatMap(({ left, top, right, bottom }) =>
    placesIn([
      [left - 12, top - 12],
      [right + 12, top - 12],
      [right + 12, bottom + 12],
      [left - 12, bottom + 12],
    ]),
  );
}

/** From every other place to the first one, round lakes and mountains. A road that meets another ends there. */
export function roadsBetween(
  places: Points,
  { heights }: Mainland,
  { mountains, rivers, lakes, texts }: Obstacles,
): Points[] {
  const [capital, ...others] = places;
  if (!capital) return [];
  const hardness = heights.map((height, place) =>
    height > 0 ? 1 + (RIPPLES[place] ?? 0) + (height < 0.1 ? 2 : 0) : Infinity,
  );
  const hamper = (at: Point, by: number) => {
    hardness[placeAt(at)] = (hardness[placeAt(at)] ?? 0) + by;
  };
  for (const [x, y] of mountains) for (const aside of [-25, 0, 25]) hamper([x + aside, y - 10], 6);
  for (const river of rivers) for (const { at } of walk(river, 20)) hamper(at, 2);
  for (const place of placesUnder(texts)) hardness[place] = (hardness[place] ?? 0) + AROUND_TEXT;
  for (const lake of lakes) {
    // A line between two places on the shore would cut its corner.
    for (const place of placesIn(shoreAround(lake))) hardness[place] = (hardness[place] ?? 0) + 40;
    for (const place of placesIn(lake)) hardness[place] = Infinity;
  }
  // A harbour may stand where the nearest place of the net is already wet.
  for (const at of places) hardness[placeAt(at)] = 1;
  const waysHome = easiestWays(hardness, [placeAt(capital)]);
  const roads = new Network();
  for (const place of others) roads.join(place, waysHome.from(placeAt(place)), 2, (line) => line);
  return roads.lines;
}

function shoreAround(lake: Points): Points {
  const middle = centroid(lake);
  return lake.map((point) => {
    const further = 1 + 30 / distance(middle, point);
    return [middle[0] + (point[0] - middle[0]) * further, middle[1] + (point[1] - middle[1]) * further];
  });
}

/** Lines that run together from where they meet. */
class Network {
  readonly lines: Points[] = [];
  /** Where the drawn lines pass each place. */
  private readonly passed = new Map<number, Point>();

  join(start: Point, way: readonly number[], shortest: number, finish: (line: Points) => Points): void {
    const meeting = way.findIndex((place) => this.passed.has(place));
    const own = meeting < 0 ? way : way.slice(0, meeting + 1);
    if (own.length <= shortest) return;
    const points = own.map((place, index) => {
      const at = PLACES[place] ?? start;
      return this.passed.get(place) ?? (index < own.length - 2 ? wound(at) : at);
    });
    const line = finish(softened(points.with(0, start)));
    for (const place of own) {
      const at = PLACES[place] ?? start;
      this.passed.set(
        place,
        line.reduce((best, point) => (distance(point, at) < distance(best, at) ? point : best)),
      );
    }
    this.lines.push(line);
  }
}

/** A little aside, like its neighbours: across an even plain the easiest way would be a ruled line. */
function wound([x, y]: Point): Point {
  return [x + 8 * Math.sin(y / 34 + 2 * Math.sin(x / 90)), y + 8 * Math.sin(x / 37 + 2 * Math.sin(y / 80))];
}

/** The steps of the net turn into a winding line. */
function softened(points: Points): Points {
  let line = points;
  for (let round = 0; round < 3; round++) {
    line = line.map((point, index) => {
      const [before, after] = [line[index - 1], line[index + 1]];
      if (!before || !after) return point;
      return [(before[0] + 2 * point[0] + after[0]) / 4, (before[1] + 2 * point[1] + after[1]) / 4];
    });
  }
  return line.filter((_, index) => index % 3 === 0 || index === line.length - 1).map(roundPoint);
}

/** The line up to the first shore that it reaches. */
function cutAt(shores: readonly Points[], line: Points): Points {
  for (const [index, b] of line.entries()) {
    const a = line[index - 1];
    if (!a) continue;
    for (const shore of shores) {
      for (const [corner, to] of shore.entries()) {
        const mouth = segmentIntersection(a, b, shore[corner - 1] ?? shore.at(-1) ?? to, to);
        if (mouth) return [...line.slice(0, index), mouth];
      }
    }
  }
  return line;
}
