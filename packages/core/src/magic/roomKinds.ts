import type { BuildingType } from "./buildingTypes";
import type { MetreRect } from "./furnisher";
import type { RoomKind } from "./rooms";
import type { Rng } from "./seededRand";

export interface RoomBox {
  readonly rect: MetreRect;
  readonly kind: RoomKind;
}

/** No floor has two of them. */
// biome-ignore format: a word list reads better in rows
const SINGLE: readonly RoomKind[] = [
  "kitchen", "hall", "bridge", "engine", "greatHall", "tavern", "reception", "airlock", "living",
];

/** A second one of any other kind comes only when there is hardly anything else left to draw. */
// biome-ignore format: a word list reads better in rows
const PLENTY: readonly RoomKind[] = ["bedroom", "dormitory", "classroom", "office", "cell", "cargo"];

const SMALL: readonly RoomKind[] = ["bath", "closet"];

export type Storey = "only" | "ground" | "upper";

/** What stands on a floor. An only floor has what would otherwise lie upstairs, too: nobody lives without a bedroom. */
export function pickKinds(
  rng: Rng,
  { genre, required, pool }: BuildingType,
  storey: Storey,
  count: number,
): RoomKind[] {
  const isOnly = storey === "only";
  const needed = isOnly ? [...required.ground, ...required.upper] : required[storey];
  const choice = isOnly ? [...pool.ground, ...pool.upper] : pool[storey];
  const kinds = needed.slice(0, count);
  // Of two rooms, each has half a floor for itself: too much for a bath.
  const mostSmall = count < 3 ? 0 : Math.max(1, Math.floor(count / 5));
  for (let draws = 0; kinds.length < count && draws < 200; draws++) {
    const kind = rng.weighted(choice);
    const isRare = SINGLE.includes(kind) || (draws < 60 && !PLENTY.includes(kind));
    const known = kinds.filter((other) => other === kind).length;
    if (known < (SMALL.includes(kind) ? mostSmall : isRare ? 1 : count)) kinds.push(kind);
  }
  // Only a farmhouse does without.
  const lacksBath = genre !== "fantasy" && storey !== "upper" && !kinds.includes("bath");
  if (lacksBath && count > Math.max(2, needed.length)) kinds.splice(-1, 1, "bath");
  return [...kinds, ...Array.from({ length: count - kinds.length }, (): RoomKind => "closet")];
}
