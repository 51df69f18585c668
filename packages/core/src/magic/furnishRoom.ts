/*
 * Furnishes a room by running the recipe for its kind as a series of calls on a Furnisher, which
 * refuses pieces that don't fit. Each placed piece takes floor from the later ones, so the order
 * within a recipe is its order of importance. Chairs, benches and nightstands are set by the last
 * entry of `room.items`, so those calls must come right after the piece they belong to, and only
 * if it was placed. Sizes and distances are in metres.
 */
import { METAL, WOOD } from "../furniture/catalogue";
import { FURNITURE_COLOR, type FurnitureKind } from "../furniture/furniture";
import type { Point } from "../sketch/canvas";
import { clamp, round } from "../sketch/canvas";
import type { Furnisher } from "./furnisher";
import type { Genre } from "./genre";
import type { RoomKind } from "./rooms";

/** Puts into a room what one expects there, the most needed things first. */
export function furnishRoom(kind: RoomKind, room: Furnisher, genre: Genre): void {
  // Square metres: 4.5 by 4 is just big enough.
  const isBig = room.area >= 18;

  RECIPES[kind]({ room, genre, isBig, isOld: genre === "fantasy" || genre === "academy" });
}

/** Nothing on board is made of wood. Empty where a piece has its usual colour. */
export function pieceColor(kind: FurnitureKind, genre: Genre): string {
  // Goes by the colour, not by a list of kinds, so a new piece in WOOD turns to METAL as well.
  return genre === "scifi" && FURNITURE_COLOR[kind] === WOOD ? METAL : "";
}

interface Wishes {
  readonly room: Furnisher;
  readonly genre: Genre;
  readonly isBig: boolean;
  /** With fire and candles. */
  readonly isOld: boolean;
}

/**
 * The Record makes the compiler ask for a recipe for each RoomKind, which is why the corridor has
 * an empty one.
 */
const RECIPES: Readonly<Record<RoomKind, (wishes: Wishes) => void>> = {
  corridor: () => {},
  hall: ({ room, isBig, isOld }) => {
    room.wall(isOld ? "fireplace" : "bench");
    room.center("rug");
    room.wall("armchair");
    if (isBig) {
      room.wall("armchair");
      room.wall("sofa");
    }
    room.wall("side_table");
    if (isOld) room.many("candelabra", 2);
  },
  living: ({ room, isBig, isOld }) => {
    if (!room.need("sofa")) room.table("sofa"); // between many doors it stands free
    // Tried at one spot only, 0.2 m south of the middle; if that is taken, the room goes without.
    room.center("coffee_table", 0, [0, 0.2]);
    room.wall("armchair");
    room.wall("bookshelf");
    if (isOld) room.wall("fireplace");
    if (isBig) room.wall(room.rng.chance(0.5) ? "piano" : "armchair");
    room.wall("side_table");
  },
  dining: ({ room, isBig, isOld }) => {
    // `table` may still turn or shrink the piece. With 3 on each long side and one at each end, a
    // big room gets up to 8 chairs, others 6.
    if (room.table("dining_table", isWide(room) ? 0 : 90)) room.chairsAround(isBig ? 3 : 2);
    room.wall("buffet");
    if (isOld) room.many("candelabra", 2);
  },
  kitchen: ({ room, genre, isBig }) => {
    room.need("stove");
    room.need("sink");
    room.many("counter", isBig ? 2 : 1);
    if (room.area >= 11 && room.center("kitchen_table")) room.chairsAround(1, false);
    room.wall("pantry");
    room.wall(genre === "fantasy" ? "cauldron" : "oven");
    if (genre === "fantasy") room.many("barrel", 2);
  },
  bedroom: ({ room, isBig }) => {
    const isDouble = room.area >= 12 && room.rng.chance(0.6);
    // `need` tries both kinds at full size before it shrinks either, so a full single bed wins
    // over a smaller double one.
    if (isDouble ? room.need("bed_double", "bed_single") : room.need("bed_single")) {
      // Kept for both calls: after the first nightstand, the last item would no longer be the bed.
      const bed = room.items.at(-1);
      room.beside("nightstand", 1, bed);
      room.beside("nightstand", -1, bed);
    }
    room.wall("wardrobe");
    room.wall("dresser");
    if (isBig) room.wall("chest");
    if (room.rng.chance(0.5)) room.center("rug");
  },
  bath: ({ room, genre }) => {
    room.need(genre === "fantasy" ? "bucket" : "toilet");
    room.need("bathtub");
    room.need("washbasin");
    room.wall("mirror");
  },
  study: furnishStudy("globe"),
  office: (wishes) => furnishStudy(wishes.genre === "modern" ? "safe" : "globe")(wishes),
  library: ({ room }) => {
    // 30 square metres ask for 5 shelves; 12 would give 2, which is raised to 3.
    room.many("bookshelf", Math.max(3, round(room.area / 6, 0)));
    room.wall("lectern");
    room.many("reading_chair", 2);
    // Three chairs stand north, east and south of the table; the west side stays open.
    if (room.area >= 16 && room.center("round_table")) room.chairsRound(3);
  },
  cellar: ({ room }) => {
    room.many("barrel", room.rng.int(3, 6));
    room.many("crate", room.rng.int(2, 4));
    room.many("wine_rack", 2);
    room.many("sacks", 2);
  },
  workshop: ({ room, isBig }) => {
    room.many("workbench", isBig ? 2 : 1);
    room.wall("anvil");
    room.many("shelf", 2);
    room.wall("crate");
    room.wall("barrel");
  },
  closet: ({ room }) => {
    room.many("shelf", 2);
    room.wall(room.rng.chance(0.5) ? "barrel" : "crate");
  },
  tavern: ({ room }) => {
    if (room.need("counter")) room.beside("counter");
    // A room of 5 by 5 has two parts each way, so four tables are tried, each at its exact spot.
    for (const at of parted(room, 2.4)) if (room.at("round_table", at)) room.chairsRound();
    const hasTable = room.items.some(({ kind }) => kind === "round_table");
    // If all those spots were blocked, one table is sought outwards from the middle, turned or
    // smaller if need be.
    if (!hasTable && room.table("round_table")) room.chairsRound();
    room.wall("fireplace");
    room.many("barrel", 3);
  },
  bridge: ({ room }) => {
    // Each desk gets its chair before the next desk is placed, since `seat` looks at the last
    // piece.
    for (let left = 3; left > 0; left--) if (room.wall("desk")) room.seat();
    room.many("screen", 2);
    room.center("map_table");
    room.at("chair", room.spot(0.5, 0.78), 180);
  },
  engine: ({ room }) => {
    room.center("cauldron");
    room.many("workbench", 2);
    room.many("barrel", 3);
    room.many("crate", 2);
  },
  mess: ({ room, isOld }) => {
    if (room.table("kitchen_table", isWide(room) ? 0 : 90)) room.chairsAround(2);
    room.wall("counter");
    room.wall(isOld ? "stove" : "oven");
  },
  medbay: ({ room, isBig }) => {
    // The first bed may shrink to fit; the further ones come at full size or not at all.
    room.need("bed_single");
    room.many("bed_single", isBig ? 2 : 1);
    for (const kind of ["sink", "screen", "shelf", "desk"] as const) room.wall(kind);
  },
  cargo: ({ room }) => {
    room.many("crate", room.rng.int(6, 12));
    room.many("barrel", 4);
    room.many("sacks", 3);
  },
  lab: ({ room, isBig, isOld }) => {
    room.many("workbench", isBig ? 3 : 2);
    room.wall("desk");
    room.wall("globe");
    room.many("shelf", 2);
    room.wall(isOld ? "cauldron" : "screen");
  },
  airlock: ({ room }) => {
    room.need("bench", "crate");
    room.wall("crate");
  },
  classroom: ({ room }) => {
    const { x, y, width, depth } = room.room;
    room.wall("lectern", "n", 0.5);
    // A room 7 wide and 6 deep gets 3 columns and 2 rows. The least numbers may be too many for a
    // small room, but `at` then refuses what doesn't fit.
    const columns = Math.max(2, Math.floor((width - 1.2) / 1.7));
    const rows = Math.max(1, Math.floor((depth - 2.6) / 1.3));
    for (let row = 0; row < rows; row++) {
      for (let column = 0; column < columns; column++) {
        // Columns spread evenly from the middle: three of them stand at -1.7, 0 and 1.7.
        const at: Point = [x + width / 2 + (column - (columns - 1) / 2) * 1.7, y + 2.2 + 1.3 * row];
        // The pupils look at the lectern.
        if (room.at("desk", at, 180)) room.at("chair", [at[0], at[1] + 0.62], 180, 0.02);
      }
    }
    // With no desk in the grid, one goes against a wall, smaller if need be.
    if (!room.items.some(({ kind }) => kind === "desk") && room.need("desk")) room.seat();
    room.wall("bookshelf", "s");
  },
  dormitory: ({ room }) => {
    // 36 square metres give 6 beds, and 60 are held to 8.
    for (let left = clamp(round(room.area / 6, 0), 3, 8); left > 0; left--) room.need("bed_single");
    room.many("chest", 2);
    room.many("wardrobe", 2);
  },
  greatHall: ({ room }) => {
    room.wall("throne", "n", 0.5);
    for (const at of parted(room, 3)) if (room.at("dining_table", at, 90)) benchesAlong(room);
    const hasTable = room.items.some(({ kind }) => kind === "dining_table");
    if (!hasTable && room.table("dining_table", 90)) benchesAlong(room);
    room.many("candelabra", 2);
    room.wall("fireplace", "s");
  },
  potions: ({ room }) => {
    room.many("cauldron", 2);
    room.many("workbench", 2);
    room.many("shelf", 3);
    room.wall("barrel");
    room.wall("crate");
  },
  greenhouse: ({ room }) => {
    // A depth of 6 gives 3 beds, at 1.1, 2.7 and 4.3 from the north edge.
    const beds = Math.max(1, Math.floor((room.room.depth - 1) / 1.6));
    for (let bed = 0; bed < beds; bed++) room.at("flower_bed", room.spot(0.5, 0, [0, 1.1 + 1.6 * bed]));
    room.many("bush", 2);
    room.wall("garden_bench");
  },
  common: ({ room }) => {
    room.wall("fireplace");
    room.many("sofa", 2);
    room.many("armchair", 3);
    room.center("round_table");
    room.wall("bookshelf");
  },
  cell: ({ room, genre }) => {
    room.need("bed_single");
    room.wall(genre === "modern" ? "toilet" : "bucket");
    room.wall("bench");
  },
  interrogation: ({ room }) => {
    if (room.table("desk", 90)) room.chairsAround(1, false);
    room.wall("mirror");
  },
  evidence: ({ room }) => {
    room.many("shelf", 3);
    room.many("crate", 4);
    room.wall("safe");
  },
  reception: ({ room }) => {
    room.many("counter", 2);
    room.many("bench", 2);
    room.wall("sofa");
    room.wall("chair");
  },
};

/** The middles of the equal parts of a room, each at least so long and wide. */
function parted(room: Furnisher, least: number): Point[] {
  // As fractions for `spot`: a length of 7 with at least 3 each gives 0.25 and 0.75. A length
  // below the least still gives one part, with its middle at 0.5.
  const middles = (length: number) => {
    const count = Math.max(1, Math.floor(length / least));
    return Array.from({ length: count }, (_, index) => (index + 0.5) / count);
  };
  return middles(room.room.depth).flatMap((down) => middles(room.room.width).map((along) => room.spot(along, down)));
}

/**
 * Expects the table to be the last item, and reads it once because the benches are added behind
 * it.
 */
function benchesAlong(room: Furnisher): void {
  const table = room.items.at(-1);
  if (!table) return;
  // Read from the piece, since `table` may have turned it from the angle asked for.
  const isUpright = table.angle === 90;
  for (const aside of [-0.75, 0.75]) {
    const at: Point = isUpright ? [table.x + aside, table.y] : [table.x, table.y + aside];
    room.at("bench", at, isUpright ? 90 : 0, 0.02);
  }
}

/**
 * Returns a recipe instead of running one, so that study and office differ in the treasure alone.
 */
function furnishStudy(treasure: "globe" | "safe"): (wishes: Wishes) => void {
  return ({ room, isBig }) => {
    if (room.need("desk")) room.seat();
    room.many("bookshelf", isBig ? 2 : 1);
    room.wall(treasure);
    if (isBig) room.wall("reading_chair");
    if (room.area >= 16) room.center("map_table");
  };
}

/**
 * A square room counts as wide.
 */
function isWide({ room }: Furnisher): boolean {
  return room.width >= room.depth;
}
