import { type Point, roughenPoints, type SketchShape, smoothPathD, straightPathD } from "@marlevo/core";

/**
 * The outline of a terrain with its holes as one path. A painted coast has hundreds of points and is drawn several
 * times over, so each text is kept for as long as the points are.
 */
export function terrainPath({ points, holes, smooth }: SketchShape, rough: number, seed: string): string {
  const rings = [points, ...holes].map((ring, place) => {
    return ringPath(ring, smooth, rough, place === 0 ? seed : `${seed}:h${place - 1}`);
  });
  return rings.join(" ");
}

const known = new WeakMap<readonly Point[], Map<string, string>>();

function ringPath(ring: readonly Point[], smooth: boolean, rough: number, seed: string): string {
  const texts = known.get(ring) ?? new Map<string, string>();
  known.set(ring, texts);
  const key = `${smooth} ${rough} ${seed}`;
  const kept = texts.get(key);
  if (kept !== undefined) return kept;
  const line = roughenPoints(ring, true, rough, seed);
  // Between points as close as those of a brush there is no room for irregularity: the coast and its bands are one text.
  const plainKey = `${smooth}`;
  const isPlain = line.length === ring.length;
  const text = (isPlain && texts.get(plainKey)) || (smooth ? smoothPathD(line, true) : straightPathD(line, true));
  if (isPlain) texts.set(plainKey, text);
  if (texts.size > MAX_KEPT) texts.clear(); // a slider passes through many values
  texts.set(key, text);
  return text;
}

const MAX_KEPT = 24;
