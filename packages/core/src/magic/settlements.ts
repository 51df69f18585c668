import type { Point } from "../sketch/canvas";
import { distance } from "../sketch/geometry";
import type { MarkKind } from "../sketch/mapKinds";
import { type FreeSpace, iconBox } from "./freeSpace";
import type { Genre } from "./genre";
import { inland, type Mainland } from "./mainland";
import { pointInPolygon, walk } from "./outlines";
import { placeName, unusedName } from "./placeNames";
import type { Rng, Weighted } from "./seededRand";

interface PlaceKinds {
  readonly capital: MarkKind;
  readonly others: readonly Weighted<MarkKind>[];
}

// biome-ignore format: a table reads better in rows
const PLACE_KINDS: Readonly<Record<Genre, PlaceKinds>> = {
  fantasy: { capital: "castle", others: [["city", 3], ["town", 3], ["port", 2], ["tower", 2], ["temple", 1], ["ruins", 1], ["cave", 1]] },
  scifi: { capital: "city", others: [["town", 3], ["tower", 2], ["camp", 2], ["mine", 2], ["port", 1], ["lighthouse", 1]] },
  academy: { capital: "castle", others: [["town", 3], ["tower", 2], ["temple", 2], ["library", 1], ["ruins", 1], ["port", 1]] },
  modern: { capital: "city", others: [["city", 3], ["town", 3], ["port", 2], ["lighthouse", 1], ["farm", 1], ["bridge", 1]] },
};

export interface Place {
  readonly kind: MarkKind;
  readonly at: Point;
  readonly label: string;
  readonly scale: number;
}

/** A continent while it is being settled. */
export interface Country {
  readonly rng: Rng;
  readonly genre: Genre;
  readonly mainland: Mainland;
  readonly space: FreeSpace;
  readonly names: Set<string>;
}

/** The capital first. Each place has room for its icon and its name. */
export function settle({ rng, genre, mainland, space, names }: Country, count: number): Place[] {
  const places: Place[] = [];
  const kinds = PLACE_KINDS[genre];
  const harbours = walk([...mainland.outline, ...mainland.outline.slice(0, 1)], 30);
  for (let tries = 0; tries < 160 && places.length < count; tries++) {
    const isCapital = places.length === 0;
    const kind = isCapital ? kinds.capital : rng.weighted(kinds.others);
    const isOnCoast = kind === "port" || kind === "lighthouse";
    // The longer the search, the nearer to the coast, and in the end names may touch.
    const away = (isCapital ? 110 : 50) * Math.max(0.4, 1 - tries / 60);
    const at = isOnCoast ? ashore(rng.pick(harbours), mainland) : inland(rng, mainland, away);
    if (places.some((place) => distance(place.at, at) < 140)) continue;
    const scale = isCapital ? 1.35 : 1;
    const label = unusedName(names, () => placeName(genre, rng));
    if (!space.take(iconBox(at, scale, tries < 80 ? label : ""))) continue;
    names.add(label);
    places.push({ kind, at, label, scale });
  }
  return places;
}

/** Just inside the coast. */
function ashore({ at: [x, y], normal: [nx, ny] }: { at: Point; normal: Point }, { outline }: Mainland): Point {
  const inside: Point = [x + nx * 18, y + ny * 18];
  return pointInPolygon(inside, outline) ? inside : [x - nx * 18, y - ny * 18];
}
