// Every list stands in the order in which palettes and menus show it.

export const SHAPE_TEXTURES = ["none", "parchment", "grass", "sand", "snow", "rock", "waves", "grain"] as const;
export type ShapeTexture = (typeof SHAPE_TEXTURES)[number];

export const SHAPE_KINDS = ["land", "region", "water"] as const;
export type ShapeKind = (typeof SHAPE_KINDS)[number];

export const DEFAULT_SEA = "#a9cbdd";
export const DEFAULT_COLORS: Readonly<Record<ShapeKind, string>> = {
  land: "#d3e0b8",
  region: "#c0533f",
  water: "#a9cbdd",
};
export const DEFAULT_TEXTURE: Readonly<Record<ShapeKind, ShapeTexture>> = {
  land: "parchment",
  region: "none",
  water: "waves",
};
/**
 * How strongly a new terrain wears its texture: enough to feel the paper, and names stay easy to read.
 * A stored one without a strength keeps the 0.5 it was drawn with.
 */
export const NEW_TEXTURE_STRENGTH: Readonly<Record<ShapeKind, number>> = { land: 0.15, region: 0.15, water: 0.1 };
export const DEFAULT_ROUGH: Readonly<Record<ShapeKind, number>> = { land: 0.3, region: 0, water: 0.15 };
export const DEFAULT_BORDER: Readonly<Record<ShapeKind, number>> = { land: 3, region: 3, water: 2 };

export const PATH_KINDS = ["river", "road", "border", "trail"] as const;
export type PathKind = (typeof PATH_KINDS)[number];

export const DEFAULT_WIDTH: Readonly<Record<PathKind, number>> = { river: 6, road: 3.5, border: 3.5, trail: 2.5 };

export const LABEL_SIZES = ["s", "m", "l"] as const;
export type LabelSize = (typeof LABEL_SIZES)[number];

export const LABEL_FONT_SIZE: Readonly<Record<LabelSize, number>> = { s: 34, m: 54, l: 88 };

export const MARK_FAMILIES = {
  nature: ["mountain", "hills", "volcano", "forest", "cave", "peak", "mesa", "range"],
  trees: ["tree_dead", "palm", "cactus", "pine", "fir", "willow", "oak", "shrub"],
  places: ["city", "town", "castle", "tower", "port", "lighthouse", "camp", "ruins", "temple"],
  commerce: ["shop", "market", "bakery", "tavern", "inn", "smithy", "apothecary"],
  life: ["house", "manor", "farm", "mill", "stable", "library", "barracks"],
  sites: ["gate", "well", "fountain", "bridge", "pier", "cemetery", "statue"],
  // biome-ignore format: one long list reads better in rows
  symbols: [
    "crown", "flag", "skull", "battle", "shield", "helmet", "sword", "axe", "bow", "key", "padlock",
    "torch", "bell", "scales", "hourglass", "gem", "potion", "witch_hat", "book", "lyre", "quill",
    "gear", "fish", "wheat", "grapes", "apple", "mine", "pyramid", "igloo", "cannon", "paw", "horse",
  ],
} as const;

export type MarkFamily = keyof typeof MARK_FAMILIES;
export type MarkKind = (typeof MARK_FAMILIES)[MarkFamily][number];

export const MARK_FAMILY_ORDER = Object.keys(MARK_FAMILIES) as readonly MarkFamily[];
export const MARK_KINDS: readonly MarkKind[] = MARK_FAMILY_ORDER.flatMap((family) => MARK_FAMILIES[family]);

export const MAP_LEVELS = ["world", "region", "city", "building"] as const;
export type MapLevel = (typeof MAP_LEVELS)[number];

export interface LevelDefaults {
  /** What the whole sheet measures in the world of the book. */
  readonly widthMeters: number;
  readonly background: string;
  readonly seaTexture: ShapeTexture;
  readonly coastBands: number;
  /** The order of the icon families in the palette. */
  readonly families: readonly MarkFamily[];
}

export const LEVEL_DEFAULTS: Readonly<Record<MapLevel, LevelDefaults>> = {
  world: {
    widthMeters: 4_000_000,
    background: DEFAULT_SEA,
    seaTexture: "waves",
    coastBands: 4,
    families: ["places", "nature", "trees", "symbols", "sites", "life", "commerce"],
  },
  region: {
    widthMeters: 200_000,
    background: DEFAULT_SEA,
    seaTexture: "waves",
    coastBands: 4,
    families: ["places", "nature", "trees", "symbols", "life", "sites", "commerce"],
  },
  city: {
    widthMeters: 3_000,
    background: "#d9d2bd",
    seaTexture: "none",
    coastBands: 0,
    families: ["commerce", "life", "sites", "symbols", "places", "trees", "nature"],
  },
  building: {
    widthMeters: 30,
    background: "#e6dfc3",
    seaTexture: "none",
    coastBands: 0,
    families: ["life", "commerce", "sites", "symbols", "trees", "places", "nature"],
  },
};

/** Which kind of map the inside of a place opens in. */
export function levelForMark(kind: MarkKind): MapLevel {
  if (CITIES.includes(kind)) return "city";
  return LANDSCAPES.includes(kind) ? "region" : "building";
}

const CITIES: readonly MarkKind[] = ["city", "town", "port"];
const LANDSCAPES: readonly MarkKind[] = [
  ...(["mountain", "hills", "volcano", "forest", "peak", "mesa", "range"] as const),
  ...MARK_FAMILIES.trees,
];

/** The flat colours offered for terrains, regions, rooms and furniture. */
// biome-ignore format: a palette reads better in rows
export const SKETCH_COLORS = [
  "#e6dfc3", "#d3e0b8", "#bcd1a0", "#ead6ae", "#d6c2a0", "#e8e9e4",
  "#c0533f", "#7a5ca8", "#3f7f86", "#4c6a8f", "#c79a2e", "#7d8f3c",
] as const;

/** The backgrounds offered on city and building maps, where there is ground in place of a sea. */
export const GROUND_COLORS = ["#d9d2bd", "#cfd8b6", "#e6dfc3", "#bfc7c9", "#c9b99a", "#8f9a7a"] as const;
