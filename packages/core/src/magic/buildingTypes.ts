/*
 * Holds the catalogue of buildings that can be generated, and the lookups into it. Each row is
 * plain data: ranges that limit what a caller asks for, proportions, switches for corridor, garden
 * and tower, a function that names the floors, and room kinds for the ground and upper floors.
 * Those kinds are split into the required ones and a weighted pool for the rest. The generator
 * looks up one row by its id and passes it along to its planning steps.
 */
import type { Genre } from "./genre";
import type { RoomKind } from "./rooms";
import type { Weighted } from "./seededRand";

/**
 * Both ends are included. The order matters, as generateBuilding spreads a range into clamp after
 * the value: [3, 8] turns 12 into 8 and 1 into 3.
 */
type Range = readonly [least: number, most: number];

/** What every ground floor has, and what every floor above it. */
interface ByFloor<T> {
  readonly ground: T;
  /**
   * Empty where no floor can stand above, as in the apartment with floors [1, 1], and in the
   * tower, which does not go through the room planning.
   */
  readonly upper: T;
}

export interface BuildingType {
  /**
   * Part of the text that seeds the random stream, so renaming one changes the plans of its type
   * for the same seed.
   */
  readonly id: string;
  /**
   * Passed on when rooms are named, given a material and furnished, so one room kind can look
   * different from genre to genre.
   */
  readonly genre: Genre;
  /** Also names the proposed plan. */
  readonly name: string;
  /** In the whole building. */
  readonly rooms: Range;
  /**
   * Except in a tower, the most floors must not exceed the least rooms, or shareRooms could not
   * give each floor a room. The academy just needs 4 of its least 8.
   */
  readonly floors: Range;
  /** Width divided by depth. */
  readonly aspect: Range;
  /** Square metres that each room of the fullest floor adds. */
  readonly roomArea: number;
  /** Even on a single floor. */
  readonly corridor: boolean;
  /**
   * Only a permission: the caller has to ask for a garden as well.
   */
  readonly garden: boolean;
  /** Round, with one room on each floor. */
  readonly tower: boolean;
  /**
   * The index counts from 0 at the bottom. The total is there for names that depend on the top
   * floor, such as the tower's.
   */
  readonly floorName: (index: number, total: number) => string;
  /**
   * A kind may stand here and in the pool too, so that more of it can be drawn: the police station
   * requires one cell, and cells also hold 3 of the 10 parts of weight in its ground pool.
   */
  readonly required: ByFloor<readonly RoomKind[]>;
  /** The other rooms are drawn from here. */
  readonly pool: ByFloor<readonly Weighted<RoomKind>[]>;
}

// biome-ignore format: a table reads better in rows
export const BUILDING_TYPES: readonly [BuildingType, ...BuildingType[]] = [
  {
    id: "fantasy-house", genre: "fantasy", name: "Casa de campo", rooms: [3, 8], floors: [1, 2], aspect: [1, 1.5],
    roomArea: 14, corridor: false, garden: true, tower: false, floorName: plantaName,
    required: { ground: ["hall", "kitchen"], upper: ["bedroom"] },
    pool: {
      ground: [["bedroom", 3], ["study", 1], ["workshop", 1], ["bath", 1], ["cellar", 1]],
      upper: [["bedroom", 4], ["bath", 1], ["study", 1]],
    },
  },
  {
    id: "fantasy-manor", genre: "fantasy", name: "Mansión señorial", rooms: [8, 20], floors: [1, 3], aspect: [1.1, 1.7],
    roomArea: 20, corridor: true, garden: true, tower: false, floorName: plantaName,
    required: { ground: ["hall", "dining", "kitchen", "library"], upper: ["bedroom"] },
    pool: {
      ground: [["study", 2], ["living", 2], ["cellar", 1], ["bath", 1], ["workshop", 1]],
      upper: [["bedroom", 6], ["bath", 2], ["study", 1], ["library", 1], ["living", 1]],
    },
  },
  {
    id: "fantasy-inn", genre: "fantasy", name: "Posada", rooms: [6, 16], floors: [1, 3], aspect: [1.2, 1.8],
    roomArea: 16, corridor: true, garden: true, tower: false, floorName: plantaName,
    required: { ground: ["tavern", "kitchen"], upper: ["bedroom"] },
    pool: {
      ground: [["cellar", 2], ["bedroom", 1], ["bath", 1], ["living", 1], ["closet", 1]],
      upper: [["bedroom", 8], ["bath", 1], ["closet", 1]],
    },
  },
  {
    id: "fantasy-tower", genre: "fantasy", name: "Torre de mago", rooms: [2, 7], floors: [2, 7], aspect: [1, 1],
    roomArea: 40, corridor: false, garden: false, tower: true, floorName: towerFloorName,
    required: { ground: [], upper: [] },
    pool: {
      ground: [],
      upper: [],
    },
  },
  {
    id: "scifi-ship", genre: "scifi", name: "Nave", rooms: [6, 18], floors: [1, 3], aspect: [1.8, 3],
    roomArea: 11, corridor: true, garden: false, tower: false, floorName: cubiertaName,
    required: { ground: ["bridge", "engine", "airlock"], upper: ["bedroom"] },
    pool: {
      ground: [["bedroom", 4], ["mess", 2], ["medbay", 1], ["cargo", 2], ["lab", 1], ["bath", 1]],
      upper: [["bedroom", 5], ["mess", 1], ["lab", 1], ["cargo", 1], ["bath", 1], ["medbay", 1]],
    },
  },
  {
    id: "scifi-colony", genre: "scifi", name: "Módulo de colonia", rooms: [5, 14], floors: [1, 2], aspect: [1.1, 1.8],
    roomArea: 14, corridor: true, garden: false, tower: false, floorName: plantaName,
    required: { ground: ["airlock", "mess"], upper: ["bedroom"] },
    pool: {
      ground: [["bedroom", 3], ["lab", 2], ["medbay", 1], ["cargo", 1], ["engine", 1], ["bath", 1], ["office", 1]],
      upper: [["bedroom", 4], ["lab", 1], ["office", 1], ["bath", 1]],
    },
  },
  {
    id: "academy-school", genre: "academy", name: "Academia", rooms: [8, 24], floors: [1, 4], aspect: [1.3, 2],
    roomArea: 26, corridor: true, garden: false, tower: false, floorName: plantaName,
    required: { ground: ["greatHall", "library", "classroom"], upper: ["classroom", "dormitory"] },
    pool: {
      ground: [["classroom", 4], ["potions", 1], ["greenhouse", 1], ["office", 1], ["kitchen", 1], ["common", 1], ["bath", 1]],
      upper: [["classroom", 3], ["dormitory", 4], ["library", 1], ["bath", 2], ["office", 1], ["common", 1], ["potions", 1]],
    },
  },
  {
    id: "academy-dorm", genre: "academy", name: "Residencia de estudiantes", rooms: [6, 18], floors: [1, 3], aspect: [1.2, 1.8],
    roomArea: 20, corridor: true, garden: false, tower: false, floorName: plantaName,
    required: { ground: ["common", "bath"], upper: ["dormitory"] },
    pool: {
      ground: [["dormitory", 4], ["kitchen", 1], ["study", 1], ["bath", 1], ["library", 1]],
      upper: [["dormitory", 6], ["bath", 2], ["study", 1], ["common", 1]],
    },
  },
  {
    id: "modern-house", genre: "modern", name: "Casa", rooms: [4, 10], floors: [1, 2], aspect: [1, 1.6],
    roomArea: 16, corridor: false, garden: true, tower: false, floorName: plantaName,
    required: { ground: ["living", "kitchen"], upper: ["bedroom"] },
    pool: {
      ground: [["bedroom", 3], ["bath", 1], ["office", 1], ["dining", 1]],
      upper: [["bedroom", 4], ["bath", 2], ["office", 1]],
    },
  },
  {
    id: "modern-apartment", genre: "modern", name: "Departamento", rooms: [3, 7], floors: [1, 1], aspect: [1, 1.5],
    roomArea: 14, corridor: false, garden: false, tower: false, floorName: plantaName,
    required: { ground: ["kitchen", "bath", "bedroom", "living"], upper: [] },
    pool: {
      ground: [["bedroom", 4], ["office", 1], ["bath", 1]],
      upper: [],
    },
  },
  {
    id: "modern-police", genre: "modern", name: "Comisaría", rooms: [7, 18], floors: [1, 2], aspect: [1.4, 2],
    roomArea: 16, corridor: true, garden: false, tower: false, floorName: plantaName,
    required: { ground: ["reception", "office", "interrogation", "cell"], upper: ["office"] },
    pool: {
      ground: [["office", 3], ["evidence", 1], ["cell", 3], ["bath", 1], ["mess", 1], ["interrogation", 1]],
      upper: [["office", 4], ["evidence", 1], ["bath", 1], ["mess", 1], ["interrogation", 1]],
    },
  },
];

/**
 * Keeps the order of the table. The array is new on each call, so sorting it leaves the table
 * alone, but the types in it are shared.
 */
export function buildingTypesFor(genre: Genre): BuildingType[] {
  return BUILDING_TYPES.filter((type) => type.genre === genre);
}

export function findBuildingType(id: string): BuildingType {
  // An unknown id gives the first row, so callers need no check for a missing type. Moving another
  // row to the top changes that fallback, and the tuple type of the table makes sure a first row
  // exists.
  return BUILDING_TYPES.find((type) => type.id === id) ?? BUILDING_TYPES[0];
}

/**
 * The table above uses this before its declaration, which works because function declarations are
 * hoisted. A const arrow function here would throw when the module loads.
 */
function plantaName(index: number): string {
  return index === 0 ? "Planta baja" : `Planta ${index}`;
}

function cubiertaName(index: number): string {
  // Decks count from 1, so the lowest is Cubierta 1, while in plantaName the number 1 belongs to
  // the first floor above the ground.
  return `Cubierta ${index + 1}`;
}

function towerFloorName(index: number, total: number): string {
  // Tested before the top, so a lone floor would be the ground and not the summit. Three floors
  // are called Planta baja, Piso 1 and Cima.
  if (index === 0) return "Planta baja";
  return index === total - 1 ? "Cima" : `Piso ${index}`;
}
