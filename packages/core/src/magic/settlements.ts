import type { Point } from "../sketch/canvas";
import { distance } from "../sketch/geometry";
import type { MarkKind } from "../sketch/mapKinds";
import { type FreeSpace, iconBox, textBox } from "./freeSpace";
import type { Genre } from "./genre";
import { coastDistance, inland, type Mainland } from "./mainland";
import { pointInPolygon, type Stop, walk } from "./outlines";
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
  /** Where something is written. */
  readonly texts: FreeSpace;
  readonly names: Set<string>;
  readonly rivers: readonly (readonly Point[])[];
}

/** The capital first. Each place has room for its icon and its name. */
export function settle({ rng, genre, mainland, space, texts, names, rivers }: Country, count: number): Place[] {
  const places: Place[] = [];
  const kinds = PLACE_KINDS[genre];
  const harbours = walk([...mainland.outline, ...mainland.outline.slice(0, 1)], 30);
  const fords = rivers.flatMap((river) => walk(river, 30).slice(2, -2));
  const siteFor = (kind: MarkKind, away: number): Point | undefined => {
    if (kind === "port" || kind === "lighthouse") return ashore(rng.pick(harbours), mainland);
    if (kind !== "bridge") return inland(rng, mainland, away);
    return fords.length > 0 ? across(rng.pick(fords)) : undefined;
  };
  for (let tries = 0; tries < 240 && places.length < count; tries++) {
    const isCapital = places.length === 0;
    const kind = isCapital ? kinds.capital : rng.weighted(kinds.others);
    // The longer the search, the nearer to the coast, and in the end a name may lie over hills and woods.
    const away = (isCapital ? 110 : 50) * Math.max(0.4, 1 - tries / 60);
    const at = siteFor(kind, away);
    if (!at || places.some((place) => distance(place.at, at) < 140)) continue;
    const scale = isCapital ? 1.35 : 1;
    const label = unusedName(names, () => placeName(genre, rng));
    const written = textBox([at[0], at[1] + NAME_SIZE], label, NAME_SIZE);
    const isFree = kind === "bridge" || space.isFree(iconBox(at, scale, tries < 80 ? label : ""));
    // Among six realms on a tiny land, a name over another one is better than no town at all.
    if (!isFree || !(texts.take(written) || (tries > 160 && places.length < 3))) continue;
    space.cover(iconBox(at, scale, label));
    names.add(label);
    places.push({ kind, at, label, scale });
  }
  return places;
}

const NAME_SIZE = 30;

/** Just inside the coast. On a narrow cape there is no room for a harbour. */
function ashore({ at: [x, y], normal: [nx, ny] }: Stop, mainland: Mainland): Point | undefined {
  const sides: Point[] = [
    [x + nx * 18, y + ny * 18],
    [x - nx * 18, y - ny * 18],
  ];
  return sides.find((side) => pointInPolygon(side, mainland.outline) && coastDistance(side, mainland) > 13);
}

/** With the middle of its icon on the water. */
function across({ at: [x, y] }: Stop): Point {
  return [x, y + 27];
}
