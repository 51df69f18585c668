import { findProgram } from "../desktop/findProgram";

const NAMES = ["chromium", "google-chrome", "chromium-browser", "microsoft-edge"];

/** A browser named in the settings comes first. */
export function findChromium(setting?: string): string {
  const program = [setting, ...NAMES].flatMap((name) => (name && findProgram(name)) || [])[0];
  if (!program) throw new Error("Falta Chromium, que dibuja la ventana. Instálalo con: sudo apt install chromium");
  return program;
}
