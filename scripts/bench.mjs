import { spawn } from "node:child_process";
import { once } from "node:events";
import { readdirSync } from "node:fs";
import { load } from "./load.mjs";

const TIMES = 5;

/** Every file bench/*.bench.ts exports a function that adds its rows. Words given behind the command choose files. */
const wanted = process.argv.slice(2);
if (wanted[0] === "--file") {
  const { default: addRows } = await load(wanted[1]);
  await addRows(row);
  process.exit(); // Whatever a measurement left open ends here.
}

const files = readdirSync("bench").filter((file) => file.endsWith(".bench.ts"));
console.log(`${"ms".padEnd(60)} usual     worst`);
for (const file of files.filter((name) => wanted.length === 0 || wanted.some((word) => name.includes(word)))) {
  if ((await runAlone(`bench/${file}`)) === 0) continue;
  console.log(`${file} failed`);
  process.exitCode = 1;
}

/** In a process group of its own: when a measurement fails, the application that it had opened ends with it. */
async function runAlone(file) {
  const child = spawn(process.execPath, [process.argv[1], "--file", file], { detached: true, stdio: "inherit" });
  const endGroup = () => {
    try {
      process.kill(-child.pid, "SIGKILL");
    } catch {
      // Nobody left.
    }
  };
  const interrupt = () => {
    endGroup();
    process.exit(130);
  };
  process.once("SIGINT", interrupt).once("SIGTERM", interrupt);
  const [code] = await once(child, "exit");
  endGroup();
  process.off("SIGINT", interrupt).off("SIGTERM", interrupt);
  return code;
}

async function row(name, measureMs) {
  const times = [];
  for (let i = 0; i < TIMES; i++) times.push(await measureMs());
  times.sort((a, b) => a - b);
  const [usual, worst] = [times[Math.floor(TIMES / 2)], times.at(-1)].map((ms) => ms.toFixed(ms < 10 ? 2 : 0));
  console.log(`${name.padEnd(56)} ${usual.padStart(9)} ${worst.padStart(9)}`);
}
