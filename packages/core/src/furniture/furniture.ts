import { CATALOGUE } from "./catalogue";

export type FurnitureFamily = keyof typeof CATALOGUE;
export type FurnitureKind = { [Family in FurnitureFamily]: keyof (typeof CATALOGUE)[Family] }[FurnitureFamily];

export const FURNITURE_FAMILY_ORDER = Object.keys(CATALOGUE) as readonly FurnitureFamily[];

export const FURNITURE_FAMILIES = Object.fromEntries(
  Object.entries(CATALOGUE).map(([family, pieces]) => [family, Object.keys(pieces)]),
) as unknown as Readonly<Record<FurnitureFamily, readonly FurnitureKind[]>>;

export const FURNITURE_KINDS: readonly FurnitureKind[] = FURNITURE_FAMILY_ORDER.flatMap(
  (family) => FURNITURE_FAMILIES[family],
);

const pieces = Object.values(CATALOGUE).flatMap((family) => Object.entries(family));

/** Width and length in metres, before a piece is turned. */
export const FURNITURE_SIZE = Object.fromEntries(
  pieces.map(([kind, [width, length]]) => [kind, [width, length]]),
) as unknown as Readonly<Record<FurnitureKind, readonly [width: number, length: number]>>;

/** The colour of a piece that has none of its own. */
export const FURNITURE_COLOR = Object.fromEntries(pieces.map(([kind, [, , color]]) => [kind, color])) as Readonly<
  Record<FurnitureKind, string>
>;

export function isFurnitureKind(value: unknown): value is FurnitureKind {
  return typeof value === "string" && Object.hasOwn(FURNITURE_SIZE, value);
}

/** In metres. */
export const DEFAULT_WALL_M = 0.25;
export const DEFAULT_OPENING_M = { door: 0.9, double: 1.6, window: 1.2, arch: 1.2 } as const;
