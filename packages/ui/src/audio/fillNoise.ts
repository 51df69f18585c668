export type Noise = "white" | "pink" | "brown";

/** Pink has as much sound in each octave, brown is darker still. */
export function fillNoise(noise: Noise, samples: Float32Array, random: () => number = Math.random): void {
  const next = FILTERS[noise]();
  for (let i = 0; i < samples.length; i++) samples[i] = next(2 * random() - 1);
}

const FILTERS: Readonly<Record<Noise, () => (white: number) => number>> = {
  white: () => (white) => white * 0.5,
  pink() {
    // Paul Kellet's economy filter.
    let [low, middle, high] = [0, 0, 0];
    return (white) => {
      low = 0.99765 * low + 0.099046 * white;
      middle = 0.963 * middle + 0.2965164 * white;
      high = 0.57 * high + 1.0526913 * white;
      return (low + middle + high + 0.1848 * white) * 0.11;
    };
  },
  brown() {
    let last = 0;
    return (white) => {
      last = (last + 0.02 * white) / 1.02;
      return last * 3.2;
    };
  },
};
