import buildFirst from "../e2e/buildFirst.mjs";
import { setUp } from "./setup.mjs";

/** For scripts that drive the built application: builds it, and imports a TypeScript file such as "e2e/author.ts". */
export async function load(file) {
  setUp();
  await buildFirst();
  const { runnerImport } = await import("vite");
  return (await runnerImport(`./${file}`, { configFile: false, logLevel: "warn" })).module;
}
