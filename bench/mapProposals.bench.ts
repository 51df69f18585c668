import {
  CONTINENT_LIMITS,
  generateBuilding,
  generateCity,
  generateContinent,
  mapThumbSvg,
  planThumbSvg,
} from "@marlevo/core";
import { type Row, timed } from "./row";

/** What each step of a slider costs in the creator of maps. */
export default async function addRows(row: Row): Promise<void> {
  const { landPct, islands, regions } = CONTINENT_LIMITS;
  let land: number = landPct.min;
  const propose = (icons: boolean) => () =>
    timed(() => {
      land = land === landPct.max ? landPct.min : land + 1;
      const wishes = { genre: "fantasy", islands: islands.default, regions: regions.default, icons } as const;
      for (let variant = 0; variant < 6; variant++) {
        mapThumbSvg(generateContinent({ ...wishes, landPct: land, seed: `1-${variant}` }).data);
      }
    });
  await row("Six proposals of a continent", propose(false));
  await row("The same with mountains, forests and places", propose(true));

  let batch = 0;
  const sixTimes = (draw: (seed: string) => void) => () =>
    timed(() => {
      batch += 1;
      for (let variant = 0; variant < 6; variant++) draw(`${batch}-${variant}`);
    });
  await row(
    "Six proposals of a walled city with a river",
    sixTimes((seed) => mapThumbSvg(generateCity({ genre: "fantasy", size: "medium", river: true, seed }).data)),
  );
  await row(
    "Six proposals of a manor on two floors",
    sixTimes((seed) => {
      const wishes = { type: "fantasy-manor", rooms: 14, floors: 2, garden: true, seed };
      const { plan, widthMeters } = generateBuilding(wishes).data;
      planThumbSvg(plan, widthMeters);
    }),
  );
}
