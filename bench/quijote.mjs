// Makes a project of about 400 scenes to try things on:  node bench/quijote.mjs /tmp/Quijote.marlevo
import { resolve } from "node:path";
import { setUp } from "../scripts/setup.mjs";

const [given] = process.argv.slice(2);
if (!given) throw new Error("Falta la carpeta: node bench/quijote.mjs /tmp/Quijote.marlevo");
const folder = resolve(given);
setUp();
const { runnerImport } = await import("vite");
const { module } = await runnerImport(resolve(import.meta.dirname, "plantQuijote.ts"));
await module.plantQuijote(folder);
console.log(folder);
