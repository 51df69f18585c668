import type { Noise } from "./fillNoise";

/** Something to hear while writing. The id is stored; the name is what the author reads. */
export type AmbientSound = { readonly id: string; readonly name: string } & (
  | { readonly kind: "file"; readonly url: string }
  | { readonly kind: "noise"; readonly noise: Noise }
);

/** Made by scripts/ambient.mjs. */
export const AMBIENT_TRACKS: readonly AmbientSound[] = [
  { id: "pista-lluvia", name: "Lluvia", kind: "file", url: new URL("./lluvia.mp3", import.meta.url).href },
  {
    id: "pista-fuego-y-bosque",
    name: "Fuego y bosque",
    kind: "file",
    url: new URL("./fuego-y-bosque.mp3", import.meta.url).href,
  },
  { id: "pista-universo", name: "Universo", kind: "file", url: new URL("./universo.mp3", import.meta.url).href },
  { id: "pista-pandora", name: "Pandora", kind: "file", url: new URL("./pandora.mp3", import.meta.url).href },
  { id: "pista-binaural", name: "Binaural", kind: "file", url: new URL("./binaural.mp3", import.meta.url).href },
];

export const NOISE_SOUNDS: readonly AmbientSound[] = [
  { id: "ruido-blanco", name: "Ruido blanco", kind: "noise", noise: "white" },
  { id: "ruido-rosa", name: "Ruido rosa (lluvia suave)", kind: "noise", noise: "pink" },
  { id: "ruido-marron", name: "Ruido marrón (grave)", kind: "noise", noise: "brown" },
];

export const AMBIENT_SOUNDS = [...AMBIENT_TRACKS, ...NOISE_SOUNDS];

export function findSound(id: unknown): AmbientSound | undefined {
  return AMBIENT_SOUNDS.find((sound) => sound.id === id);
}
