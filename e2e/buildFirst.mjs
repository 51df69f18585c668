import { build } from "../scripts/build.mjs";

/** The stories run against the built application; their processes inherit where it lies. */
export default async function buildFirst() {
  const { main, page } = await build();
  process.env.MARLEVO_MAIN = main;
  process.env.MARLEVO_PAGE = page;
}
