import type { ShapeTexture } from "@marlevo/core";

type Grain = Exclude<ShapeTexture, "none">;

interface Recipe {
  readonly type: "fractalNoise" | "turbulence";
  /** Cycles per map unit, across and down where they differ. */
  readonly freq: string;
  readonly octaves: number;
  readonly seed: number;
  readonly rgb: readonly [number, number, number];
  /** How strongly the noise shows, and from where on. */
  readonly gain: number;
  readonly bias: number;
}

// biome-ignore format: a table reads better in rows
const RECIPES: Readonly<Record<Grain, Recipe>> = {
  parchment: { type: "fractalNoise", freq: "0.016", octaves: 5, seed: 3, rgb: [0.42, 0.31, 0.16], gain: 2, bias: -0.72 },
  grass: { type: "fractalNoise", freq: "0.05 0.11", octaves: 3, seed: 8, rgb: [0.2, 0.36, 0.12], gain: 2.8, bias: -1 },
  sand: { type: "fractalNoise", freq: "0.55", octaves: 2, seed: 5, rgb: [0.55, 0.42, 0.2], gain: 3.2, bias: -1.2 },
  snow: { type: "fractalNoise", freq: "0.02", octaves: 3, seed: 11, rgb: [0.5, 0.62, 0.76], gain: 2.4, bias: -0.85 },
  rock: { type: "turbulence", freq: "0.03", octaves: 5, seed: 2, rgb: [0.22, 0.2, 0.18], gain: 2.2, bias: -0.35 },
  waves: { type: "fractalNoise", freq: "0.006 0.045", octaves: 3, seed: 14, rgb: [0.15, 0.3, 0.45], gain: 3, bias: -1.15 },
  grain: { type: "fractalNoise", freq: "0.35", octaves: 2, seed: 6, rgb: [0.25, 0.4, 0.55], gain: 2.8, bias: -1 },
};

/** What a black shape wears to show only the grain of a texture. Nothing for a plain one. */
export function textureFilter(texture: ShapeTexture): string | undefined {
  return texture === "none" ? undefined : `url(#${idOf(texture)})`;
}

/** The grain lies still on the map: terrains that touch share it, and one that moves slides over it. */
export function TextureFilters() {
  return (
    <defs>
      {(Object.keys(RECIPES) as Grain[]).map((texture) => {
        const { type, freq, octaves, seed, rgb, gain, bias } = RECIPES[texture];
        const ink = rgb.map((part) => `0 0 0 0 ${part}`).join(" ");
        return (
          <filter
            key={texture}
            id={idOf(texture)}
            x="-5%"
            y="-5%"
            width="110%"
            height="110%"
            colorInterpolationFilters="sRGB"
          >
            <feTurbulence type={type} baseFrequency={freq} numOctaves={octaves} seed={seed} result="noise" />
            <feColorMatrix in="noise" type="matrix" values={`${ink} ${gain} 0 0 0 ${bias}`} result="grain" />
            <feComposite in="grain" in2="SourceAlpha" operator="in" />
          </filter>
        );
      })}
    </defs>
  );
}

function idOf(texture: Grain): string {
  return `mlv-tex-${texture}`;
}
