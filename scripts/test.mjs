import { setUp } from "./setup.mjs";
import { lint, runSteps, tests, types } from "./steps.mjs";

setUp();
// Stories and pages wait for what happens on screen, so they don't share the processors with the rest.
await runSteps([types, lint, tests("unit")], [tests("page"), tests("e2e")]);
