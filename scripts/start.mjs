import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { build } from "./build.mjs";
import { freeMb, ROOT, setUp, stop } from "./setup.mjs";

/** What a build may need; on a fuller disk that is why it failed. */
const BUILD_MB = 50;

setUp({ tools: false });
const { main, page } = await build().catch((error) => {
  if (freeMb(ROOT) > BUILD_MB) throw error;
  stop("El disco está lleno. Haz sitio y vuelve a intentarlo.");
});
process.env.MARLEVO_PAGE = page;
process.env.MARLEVO_LAUNCHER = join(ROOT, "scripts/fromMenu.sh");
await import(pathToFileURL(join(main, "start.js")).href);
