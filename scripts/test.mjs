import { setUp } from "./setup.mjs";
import { lint, runSteps, tests, types } from "./steps.mjs";

setUp();
// Pages and stories wait for what happens on screen, so neither shares the processors with anything else.
await runSteps([types, lint, tests("unit")], [tests("page")], [tests("e2e")]);
