import { readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { APP_NAME } from "./firstPaint";

/** Where the window lies when it is not maximised. */
export interface NormalBounds {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

/** How the browser writes down the window's place in its settings. */
const PLACE = new RegExp(`(?<="${APP_NAME}":){[^}]*}`);

const fileIn = (profile: string) => join(profile, "normalBounds.json");

export async function rememberNormalBounds(profile: string, bounds: NormalBounds): Promise<void> {
  await writeFile(fileIn(profile), JSON.stringify(bounds));
}

export async function rememberedBounds(profile: string): Promise<NormalBounds | null> {
  // Without it, or with half of it after a power cut, the browser's own memory is good enough.
  return readFile(fileIn(profile), "utf8")
    .then(JSON.parse)
    .catch(() => null);
}

/**
 * When the desktop maximises the window, the browser takes the whole screen for the size to go back to.
 * The window stays on the screen where it was maximised.
 */
export function withNormalBounds(settings: string, { left, top, width, height }: NormalBounds): string {
  return settings.replace(PLACE, (text) => {
    const place = JSON.parse(text);
    if (!place.maximized) return text;
    const [newLeft, right] = moveInto(place.left, place.right, left, width);
    const [newTop, bottom] = moveInto(place.top, place.bottom, top, height);
    return JSON.stringify({ ...place, left: newLeft, right, top: newTop, bottom });
  });
}

function moveInto(from: number, to: number, wantedStart: number, length: number): [start: number, end: number] {
  const start = Math.max(from, Math.min(wantedStart, to - length));
  return [start, start + length];
}
