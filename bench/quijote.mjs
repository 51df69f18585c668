// Makes a project of about 400 scenes to try things on:  node bench/quijote.mjs /tmp/Quijote.marlevo
import { resolve } from "node:path";
import { runnerImport } from "vite";

const [folder] = process.argv.slice(2);
if (!folder) throw new Error("Falta la carpeta: node bench/quijote.mjs /tmp/Quijote.marlevo");
const { module } = await runnerImport(resolve(import.meta.dirname, "plantQuijote.ts"));
await module.plantQuijote(resolve(folder));
console.log(resolve(folder));
