/*
 * Holds what is fixed about each kind of room and answers questions about it. One private table
 * gives the name, rank, floor material and least width, and its keys make up the type of room
 * kinds. Other modules reach it through the lookup functions, where the genre may replace a name
 * or a material but not a rank or a least width.
 */
import type { FloorMaterial } from "../plan/planItems";
import type { Genre } from "./genre";

interface RoomInfo {
  readonly name: string;
  /** The higher the rank, the larger the room it gets. */
  readonly rank: number;
  readonly material: FloorMaterial;
  /** Metres of its shortest side. */
  readonly least: number;
}

/**
 * Annotating this with string keys would widen RoomKind to any string. As it is inferred, a new
 * row is a new kind at once.
 */
const INFO = {
  corridor: room("Pasillo", 0, "stone", 1.6),
  hall: room("Salón", 9, "wood", 3),
  living: room("Sala de estar", 8, "wood", 3),
  dining: room("Comedor", 8, "wood", 3),
  kitchen: room("Cocina", 6, "tile", 2.6),
  bedroom: room("Dormitorio", 5, "wood", 2.6),
  bath: room("Baño", 1, "tile", 1.8),
  study: room("Estudio", 4, "wood", 2.6),
  library: room("Biblioteca", 7, "wood", 3),
  cellar: room("Bodega", 5, "stone", 2.6),
  workshop: room("Taller", 5, "stone", 2.6),
  tavern: room("Sala común de la posada", 10, "wood", 4),
  closet: room("Depósito", 0, "plain", 1.5),
  bridge: room("Puente de mando", 8, "plain", 3),
  engine: room("Sala de máquinas", 9, "plain", 3),
  mess: room("Comedor de la tripulación", 6, "tile", 3),
  medbay: room("Enfermería", 5, "tile", 2.6),
  cargo: room("Bodega de carga", 7, "plain", 3),
  lab: room("Laboratorio", 6, "tile", 2.6),
  airlock: room("Esclusa", 2, "plain", 2),
  classroom: room("Aula", 8, "wood", 3.4),
  dormitory: room("Dormitorio común", 7, "wood", 3.4),
  greatHall: room("Gran comedor", 11, "stone", 5),
  potions: room("Aula de pociones", 7, "stone", 3),
  greenhouse: room("Invernadero", 7, "grass", 3),
  common: room("Sala común", 8, "carpet", 3.4),
  office: room("Despacho", 4, "wood", 2.6),
  cell: room("Celda", 1, "tile", 1.8),
  interrogation: room("Sala de interrogatorios", 3, "tile", 2.4),
  evidence: room("Sala de evidencias", 3, "tile", 2.4),
  reception: room("Recepción", 8, "tile", 3),
};

export type RoomKind = keyof typeof INFO;

const OWN_NAMES: Readonly<Partial<Record<Genre, Partial<Record<RoomKind, string>>>>> = {
  scifi: {
    bedroom: "Camarote",
    bath: "Sanitarios",
    hall: "Zona común",
    kitchen: "Cocina de a bordo",
    study: "Oficina",
  },
  modern: { hall: "Recibidor", mess: "Sala de descanso" },
};

export function roomName(kind: RoomKind, genre: Genre): string {
  // Genres without a list, such as fantasy, and kinds missing from a list both fall back to the
  // table: a modern bath stays "Baño".
  return OWN_NAMES[genre]?.[kind] ?? INFO[kind].name;
}

export function roomMaterial(kind: RoomKind, genre: Genre): FloorMaterial {
  const { material } = INFO[kind];
  // A scifi bedroom turns from wood to plain, while its kitchen keeps its tile.
  if (genre === "scifi" && material === "wood") return "plain";
  return genre === "modern" && kind === "hall" ? "tile" : material;
}

export function roomRank(kind: RoomKind): number {
  return INFO[kind].rank;
}

export function roomMin(kind: RoomKind): number {
  return INFO[kind].least;
}

/**
 * INFO calls this above its declaration while the module loads, which works because function
 * declarations are hoisted; a const arrow here would throw.
 */
function room(name: string, rank: number, material: FloorMaterial, least: number): RoomInfo {
  return { name, rank, material, least };
}
