// Everything that can stand on a floor plan, grouped by the room where one finds it, in the order of the palette.

export const WOOD = "#b08558";
const CLOTH = "#a07272";
const STONE = "#aaa59a";
export const METAL = "#7c7f84";
const GREEN = "#7fa05a";
const WATER = "#8fb8cc";
const WHITE = "#e8e2d2";

/** Width and length in metres, and the colour of a piece without one of its own. */
type Entry = readonly [width: number, length: number, color: string];

export const CATALOGUE = {
  bedroom: {
    bed_single: [1, 2, CLOTH],
    bed_double: [1.6, 2, CLOTH],
    nightstand: [0.5, 0.5, WOOD],
    wardrobe: [1.4, 0.6, WOOD],
    dresser: [1.2, 0.5, WOOD],
    vanity: [0.9, 0.5, WOOD],
    chest: [1, 0.5, WOOD],
    cradle: [0.6, 1, WOOD],
  },
  kitchen: {
    stove: [0.8, 0.7, METAL],
    sink: [1, 0.6, STONE],
    counter: [1.8, 0.6, WOOD],
    oven: [1, 0.9, STONE],
    kitchen_table: [1.4, 0.9, WOOD],
    pantry: [1, 0.5, WOOD],
    cauldron: [0.8, 0.8, METAL],
  },
  living: {
    sofa: [2, 0.9, CLOTH],
    armchair: [0.9, 0.9, CLOTH],
    fireplace: [1.6, 0.6, STONE],
    coffee_table: [1, 0.6, WOOD],
    piano: [1.5, 1.3, "#4a4540"],
    rug: [2.4, 1.6, "#9c5b4f"],
    side_table: [0.5, 0.5, WOOD],
  },
  dining: {
    dining_table: [2.4, 1, WOOD],
    round_table: [1.4, 1.4, WOOD],
    chair: [0.5, 0.5, WOOD],
    throne: [0.9, 0.9, "#8a3f3f"],
    buffet: [1.6, 0.5, WOOD],
    candelabra: [0.4, 0.4, METAL],
    bench: [1.6, 0.4, WOOD],
  },
  bath: {
    bathtub: [1.7, 0.8, WHITE],
    toilet: [0.4, 0.7, WHITE],
    washbasin: [0.6, 0.5, WHITE],
    screen: [1.5, 0.3, CLOTH],
    mirror: [0.8, 0.12, WATER],
    bucket: [0.35, 0.35, WOOD],
  },
  study: {
    desk: [1.4, 0.7, WOOD],
    bookshelf: [1.6, 0.4, WOOD],
    lectern: [0.5, 0.5, WOOD],
    globe: [0.5, 0.5, "#5f8fa3"],
    map_table: [1.6, 1, WOOD],
    reading_chair: [0.9, 0.9, CLOTH],
    safe: [0.6, 0.6, METAL],
  },
  storage: {
    barrel: [0.7, 0.7, WOOD],
    crate: [0.6, 0.6, WOOD],
    wine_rack: [1.4, 0.4, WOOD],
    sacks: [0.9, 0.8, "#b9a37a"],
    workbench: [1.6, 0.7, WOOD],
    anvil: [0.6, 0.35, METAL],
    shelf: [1.4, 0.4, WOOD],
  },
  garden: {
    tree: [3, 3, GREEN],
    bush: [1.2, 1.2, GREEN],
    flower_bed: [2, 0.8, "#7a5a3a"],
    garden_fountain: [1.8, 1.8, STONE],
    garden_bench: [1.5, 0.5, WOOD],
    pond: [2.4, 1.7, WATER],
    statue: [0.7, 0.7, STONE],
    gazebo: [3.2, 3.2, "#b79a73"],
  },
} as const satisfies Record<string, Record<string, Entry>>;
