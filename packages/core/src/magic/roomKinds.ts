import type { BuildingType } from "./buildingTypes";
import { areaOf } from "./floorLayout";
import type { MetreRect } from "./furnisher";
import { type RoomKind, roomMin, roomRank } from "./rooms";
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

export type Storey = "only" | "ground" | "upper";

/** What stands on a floor. An only floor has what would otherwise lie upstairs, too: nobody lives without a bedroom. */
export function pickKinds(rng: Rng, { required, pool }: BuildingType, storey: Storey, count: number): RoomKind[] {
  const isOnly = storey === "only";
  const needed = isOnly ? [...required.ground, ...required.upper] : required[storey];
  const choice = isOnly ? [...pool.ground, ...pool.upper] : pool[storey];
  const kinds = needed.slice(0, count);
  for (let draws = 0; kinds.length < count && draws < 200; draws++) {
    const kind = rng.weighted(choice);
    const isRare = SINGLE.includes(kind) || (draws < 60 && !PLENTY.includes(kind));
    if (!isRare || !kinds.includes(kind)) kinds.push(kind);
  }
  return [...kinds, ...Array.from({ length: count - kinds.length }, (): RoomKind => "closet")];
}

/**
 * The grander kinds go to the larger rooms. A room too narrow for its kind becomes a bath, or else a closet,
 * unless the building can't do without it: an inn has a common room, however small.
 */
export function assignKinds(
  rng: Rng,
  { required }: BuildingType,
  rects: readonly MetreRect[],
  kinds: readonly RoomKind[],
): RoomBox[] {
  const bySize = rects
    .map((rect, index) => ({ rect, index, size: areaOf(rect) * rng.range(0.85, 1.15) }))
    .sort((a, b) => b.size - a.size);
  const byRank = rng.shuffle(kinds).sort((a, b) => roomRank(b) - roomRank(a));
  const mostBaths = Math.max(1, Math.floor(rects.length / 5));
  let baths = 0;
  const boxes: RoomBox[] = [];
  for (const [place, { rect, index }] of bySize.entries()) {
    const shorter = Math.min(rect.width, rect.depth) + 1e-6;
    const wished = byRank[place] ?? "closet";
    const spare = shorter >= roomMin("bath") && baths < mostBaths ? "bath" : "closet";
    const isNeeded = required.ground.includes(wished) || required.upper.includes(wished);
    const kind = isNeeded || shorter >= roomMin(wished) ? wished : spare;
    if (kind === "bath") baths += 1;
    boxes[index] = { rect, kind };
  }
  return boxes;
}
