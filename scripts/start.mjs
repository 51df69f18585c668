import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { build } from "./build.mjs";
import { setUp } from "./setup.mjs";

setUp();
const { main, page } = await build();
process.env.MARLEVO_PAGE = page;
await import(pathToFileURL(join(main, "start.js")).href);
