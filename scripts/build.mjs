import { spawnSync } from "node:child_process";
import { createHash } from "node:crypto";
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, utimesSync } from "node:fs";
import { join, resolve } from "node:path";
import { pathToFileURL } from "node:url";
import { ROOT, setUp } from "./setup.mjs";

/** What each part is made of, and how. */
const PARTS = {
  page: {
    inputs: ["packages", "src/renderer", "src/bridge", "src/shared"],
    async build(vite, outDir) {
      const target = "chrome140";
      await Promise.all([
        vite.build({
          ...quietly,
          root: "src/renderer",
          // Read from the disk in one go, large files are the fast ones.
          build: { outDir, target, emptyOutDir: false, chunkSizeWarningLimit: 10_000 },
        }),
        vite.build({
          ...quietly,
          publicDir: false,
          build: {
            outDir,
            target,
            emptyOutDir: false,
            lib: { entry: "src/bridge/bridge.ts", formats: ["iife"], name: "bridge", fileName: () => "bridge.js" },
          },
        }),
      ]);
    },
  },
  main: {
    inputs: ["packages/core", "src/main", "src/shared"],
    // Installed packages stay outside: some are native, others bring files of their own.
    build: (vite, outDir) =>
      vite.build({
        ...quietly,
        build: {
          outDir,
          ssr: true,
          target: "node20",
          sourcemap: true,
          // It has to be compiled, so some machines lack it, and the build must not look for it.
          rollupOptions: { input: backEndEntries(), external: ["better-sqlite3"] },
        },
      }),
  },
};

/** A thread starts from a file of its own, beside start.js. */
function backEndEntries() {
  const threads = readdirSync("src/main", { recursive: true }).filter((file) => file.endsWith("Worker.ts"));
  return ["start.ts", ...threads].map((file) => join("src/main", file));
}

const quietly = { configFile: false, logLevel: "warn" };
const BUILDS_KEPT = 12;

/**
 * Builds what changed and gives the folder of each part.
 * A folder is named after what went into it and appears only when it is whole,
 * so a build that was cut short is never started and a running application keeps its files.
 */
export async function build() {
  const names = Object.keys(PARTS);
  const { NODE_ENV: before = "" } = process.env;
  process.env.NODE_ENV = "production"; // a test run has another, and would leave a much slower interface behind
  try {
    const folders = await Promise.all(names.map(buildPart));
    return Object.fromEntries(names.map((name, i) => [name, folders[i]]));
  } finally {
    process.env.NODE_ENV = before;
  }
}

async function buildPart(name) {
  const part = PARTS[name];
  const folder = resolve("dist", `${name}-${fingerprint(part.inputs)}`);
  if (!existsSync(folder)) {
    const draft = `${folder}.${process.pid}`;
    try {
      await part.build(await import("vite"), draft);
      if (!existsSync(folder)) renameSync(draft, folder);
    } finally {
      rmSync(draft, { recursive: true, force: true });
    }
  }
  utimesSync(folder, new Date(), new Date());
  forgetOldBuilds(name);
  return folder;
}

function fingerprint(inputs) {
  const hash = createHash("sha1");
  for (const input of [...inputs, "package.json", "package-lock.json", "scripts/build.mjs"]) addTo(hash, input);
  return hash.digest("hex").slice(0, 12);
}

function addTo(hash, path) {
  if (/node_modules|\.test\./.test(path)) return;
  if (!statSync(path).isDirectory()) hash.update(path).update(readFileSync(path));
  else for (const name of readdirSync(path).sort()) addTo(hash, join(path, name));
}

function forgetOldBuilds(name) {
  const byAge = readdirSync("dist")
    .filter((entry) => entry.startsWith(`${name}-`) && !entry.includes("."))
    .map((entry) => join("dist", entry))
    .sort((a, b) => statSync(b).mtimeMs - statSync(a).mtimeMs);
  for (const old of byAge.slice(BUILDS_KEPT)) rmSync(old, { recursive: true, force: true });
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  setUp();
  const folders = await build();
  console.log(Object.values(folders).join("\n"));
  // Types last: a half-written file elsewhere does not keep anyone from looking at the application.
  process.exitCode = spawnSync("npx", ["tsc", "--noEmit"], { cwd: ROOT, stdio: "inherit" }).status ?? 1;
}
