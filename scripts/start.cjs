// The synchronous require finishes before the import begins to load start.mjs.
require("./checkNode.cjs");
import("./start.mjs");
