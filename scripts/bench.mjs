import { readdirSync } from "node:fs";
import { load } from "./load.mjs";

const TIMES = 5;

/** Every file bench/*.bench.ts exports a function that adds its rows. Words given behind the command choose files. */
const wanted = process.argv.slice(2);
const files = readdirSync("bench").filter((file) => file.endsWith(".bench.ts"));

console.log(`${"ms".padEnd(60)} usual     worst`);
for (const file of files.filter((name) => wanted.length === 0 || wanted.some((word) => name.includes(word)))) {
  const { default: addRows } = await load(`bench/${file}`);
  await addRows(row);
}
process.exit(); // Whatever a measurement left open ends here.

async function row(name, measureMs) {
  const times = [];
  for (let i = 0; i < TIMES; i++) times.push(await measureMs());
  times.sort((a, b) => a - b);
  const [usual, worst] = [times[Math.floor(TIMES / 2)], times.at(-1)].map((ms) => ms.toFixed(ms < 10 ? 2 : 0));
  console.log(`${name.padEnd(56)} ${usual.padStart(9)} ${worst.padStart(9)}`);
}
