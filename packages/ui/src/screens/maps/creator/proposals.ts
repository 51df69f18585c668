/*
 * Turns the author's wishes into finished proposals, each with map data, a name, a thumbnail and a
 * caption. The starting values and those for a new genre or type come from the limits in the core
 * package, so they suit the sliders. One flat set of wishes serves all three kinds of map, and the
 * kind decides which generator and which thumbnail painter are used.
 */
import {
  buildingTypesFor,
  type CitySize,
  CONTINENT_LIMITS,
  findBuildingType,
  type Genre,
  generateBuilding,
  generateCity,
  generateContinent,
  mapThumbSvg,
  planThumbSvg,
  type SketchData,
} from "@marlevo/core";
import { t } from "../../../i18n/t";

/**
 * The type below is derived from this list, and the dialog shows its buttons in this order.
 */
export const WHATS = ["building", "city", "continent"] as const;
export type What = (typeof WHATS)[number];

/** Everything the author can choose; each kind of map reads what concerns it. */
export interface Wishes {
  readonly what: What;
  readonly genre: Genre;
  /** The id of a building type of that genre. */
  readonly type: string;
  readonly rooms: number;
  readonly floors: number;
  readonly garden: boolean;
  readonly size: CitySize;
  readonly river: boolean;
  readonly landPct: number;
  readonly islands: number;
  readonly regions: number;
  readonly icons: boolean;
}

export interface Proposal {
  readonly data: SketchData;
  readonly name: string;
  readonly thumb: string;
  readonly caption: string;
}

/**
 * Fills in the fields of all three kinds, so that switching to a city or a continent finds values
 * ready.
 */
export function firstWishes(): Wishes {
  return {
    what: "building",
    genre: "fantasy",
    ...firstOfGenre("fantasy"),
    garden: true,
    size: "medium",
    river: true,
    landPct: CONTINENT_LIMITS.landPct.default,
    islands: CONTINENT_LIMITS.islands.default,
    regions: CONTINENT_LIMITS.regions.default,
    icons: false,
  };
}

export function firstOfGenre(genre: Genre): Pick<Wishes, "type" | "rooms" | "floors"> {
  return usualSize(buildingTypesFor(genre)[0]?.id ?? "");
}

/** A new type starts with a middling number of rooms on as few floors as it has. */
export function usualSize(typeId: string): Pick<Wishes, "type" | "rooms" | "floors"> {
  // The id is taken from the type that was found, so it matches the ranges read beside it.
  const { id, rooms, floors } = findBuildingType(typeId);
  // A range of 3 to 8 rooms gives 5.5, rounded up to 6.
  return { type: id, rooms: Math.round((rooms[0] + rooms[1]) / 2), floors: floors[0] };
}

/** The same wishes and seed always give the same proposal. */
export function propose(wishes: Wishes, seed: string): Proposal {
  switch (wishes.what) {
    case "building": {
      const { data, name, roomsPerFloor } = generateBuilding({ ...wishes, seed });
      // The caption counts what was built, not what was wished: floors with 4 and 3 rooms read as
      // 7 rooms on 2 floors.
      const rooms = roomsPerFloor.reduce((sum, count) => sum + count, 0);
      const caption = t("magic.summary", { rooms, count: roomsPerFloor.length });
      return { data, name, thumb: planThumbSvg(data.plan, data.widthMeters), caption };
    }
    case "city": {
      const { data, name, facts } = generateCity({ ...wishes, seed });
      return { data, name, thumb: mapThumbSvg(data), caption: t("magic.summaryCity", { places: facts.places }) };
    }
    case "continent": {
      // Land, islands and regions in the caption are likewise the facts reported by the generator.
      const { data, name, facts } = generateContinent({ ...wishes, seed });
      const caption = t("magic.summaryWorld", {
        land: facts.landPct,
        islands: t("magic.islandCount", { count: facts.islands }),
        regions: t("magic.regionCount", { count: facts.regions }),
      });
      return { data, name, thumb: mapThumbSvg(data), caption };
    }
  }
}
