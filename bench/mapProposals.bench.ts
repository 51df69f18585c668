import { CONTINENT_LIMITS, generateContinent, mapThumbSvg } from "@marlevo/core";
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
}
