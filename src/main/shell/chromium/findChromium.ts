import { execFileSync } from "node:child_process";
import { closeSync, openSync, readSync } from "node:fs";
import { homedir } from "node:os";
import { join } from "node:path";
import { findProgram } from "../desktop/findProgram";
import BROWSERS from "./browsers.json";

/** The first that can turn bytes into text by itself, as the page needs to send them. */
export const OLDEST_VERSION = 140;

/** An installed browser of the Chromium family that is new enough. One named in the settings is taken as it is. */
export function findChromium(setting?: string): string {
  if (setting) {
    const program = findProgram(setting);
    if (program) return program;
    throw new Error(`MARLEVO_CHROMIUM dice «${setting}», y en este equipo no hay ningún programa con ese nombre.`);
  }
  const programs = BROWSERS.flatMap((name) => findProgram(name) ?? []);
  const [only] = programs;
  if (!only) throw new Error("Falta un navegador que dibuje la ventana. Instala Chromium o Google Chrome.");
  return programs.length === 1 ? only : (programs.find((program) => !isTooOld(program)) ?? only);
}

/**
 * A folder for what the browser writes. On Ubuntu it usually is a snap, which may write only to a folder of its own:
 * there ours lies under the same path.
 */
export function writableFolder(program: string, folder: string): string {
  const [, snap] = /\/snap\/bin\/([\w-]+)/.exec(`${program}\n${beginningOf(program)}`) ?? [];
  return snap ? join(homedir(), "snap", snap, "common", folder) : folder;
}

/** Some count their own versions; those are believed until they are open. */
function isTooOld(program: string): boolean {
  try {
    const said = execFileSync(program, ["--version"], { encoding: "utf8", stdio: ["ignore", "pipe", "ignore"] });
    return Number(/(?:Chrom|Edge|Brave)\D*(\d+)/.exec(said)?.[1] ?? OLDEST_VERSION) < OLDEST_VERSION;
  } catch {
    return true;
  }
}

/** Ubuntu's `chromium-browser` is a short script that starts the snap. */
function beginningOf(program: string): string {
  const file = openSync(program, "r");
  try {
    const bytes = Buffer.alloc(1000);
    return bytes.toString("latin1", 0, readSync(file, bytes));
  } finally {
    closeSync(file);
  }
}
