import { build } from "./build.mjs";
import { setUp } from "./setup.mjs";
import { lint, runSteps, tests, types } from "./steps.mjs";

setUp();
await build();
await runSteps([types, lint, tests("unit"), tests("page"), tests("e2e")]);
