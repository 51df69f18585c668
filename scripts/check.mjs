/*
 * Sets up the machine, then runs types, lint and unit tests.
 */
import { setUp } from "./setup.mjs";
import { lint, runSteps, tests, types } from "./steps.mjs";

setUp();
await runSteps([types, lint, tests("unit")]);
