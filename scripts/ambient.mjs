// Makes the tracks of the ambient sound anew: node scripts/ambient.mjs [name]. Needs the encoder `lame`.
// A track is a ring: filters go round it twice, so that they end as they begin, and what sounds across the end
// comes in at the start. The file repeats a little of the ring on both sides, since an encoder blurs the ends of a file.
import { spawnSync } from "node:child_process";
import { fileURLToPath } from "node:url";

const RATE = 32_000;
const LOOP_SECONDS = 64; // packages/ui/src/audio/browserEngine.ts knows it too
const MARGIN_SECONDS = 0.25;
const LENGTH = RATE * LOOP_SECONDS;
const TARGET_LEVEL = 0.08; // the mean of every track, so that changing the sound does not change how loud it is

const TRACKS = { lluvia: rain, "fuego-y-bosque": fire, universo: wind, pandora: night, binaural: sea };

const [only] = process.argv.slice(2);
for (const [name, compose] of Object.entries(TRACKS)) {
  if (only && only !== name) continue;
  const file = fileURLToPath(new URL(`../packages/ui/src/audio/${name}.mp3`, import.meta.url));
  const raw = ["-r", "-s", String(RATE / 1000), "--bitwidth", "16", "--signed", "--little-endian"];
  const { status, stderr } = spawnSync("lame", ["--quiet", ...raw, "-m", "j", "-b", "80", "--cbr", "-", file], {
    input: toPcm(compose(createRandom(name))),
  });
  if (status !== 0) throw new Error(`${name}: ${stderr || "lame is missing"}`);
}

function rain(random) {
  const drops = [ring(), ring()];
  for (let drop = 0; drop < 9000; drop++) {
    const level = 0.04 + 0.5 * random() ** 6; // most are far away
    addTone(drops, { at: random() * LENGTH, hz: 900 + 4200 * random() ** 2, level, fade: 0.004, pan: random() });
  }
  for (let drip = 0; drip < 90; drip++) {
    const [at, hz] = [random() * LENGTH, 420 + 700 * random()];
    addTone(drops, { at, hz, bend: 1.5, level: 0.05 + 0.1 * random(), fade: 0.022, pan: random() });
  }
  return [0, 1].map((side) => {
    const gusts = swell(random, 5, 0.16);
    const hiss = hum(random, 700, 6500);
    const roof = hum(random, 120, 700);
    return drops[side].map((drop, i) => 0.8 * drop + gusts[i] * 0.26 * hiss[i] + 0.26 * roof[i]);
  });
}

function fire(random) {
  const crackles = [ring(), ring()];
  let burst = 0;
  while (burst < LENGTH) {
    burst += RATE * (0.05 + 0.9 * random() ** 2); // wood cracks in bursts, with rests between
    const [snaps, pan] = [1 + Math.floor(9 * random() ** 3), 0.25 + 0.5 * random()];
    for (let snap = 0; snap < snaps; snap++) {
      const at = burst + RATE * 0.09 * snap * random();
      addSnap(crackles, random, { at, level: 0.12 + 0.75 * random() ** 4, fade: 0.0012 + 0.005 * random(), pan });
    }
  }
  const flicker = swell(random, 190, 0.3);
  return [0, 1].map((side) => {
    const leaves = swell(random, 7, 0.5);
    const flames = hum(random, 45, 260);
    const breath = hum(random, 350, 1500);
    const trees = hum(random, 500, 2600);
    const snaps = band(crackles[side], 500, 5200);
    return flames.map(
      (flame, i) => flicker[i] * (0.3 * flame + 0.05 * breath[i]) + leaves[i] * 0.05 * trees[i] + 1.7 * snaps[i],
    );
  });
}

function wind(random) {
  const chord = [55, 82.5, 110, 165, 220, 247.5].map((hz, i) => ({ hz, level: 0.2 / (1 + 0.55 * i) }));
  return [0, 1].map((side) => {
    const high = swell(random, 5, 0.8);
    const low = swell(random, 4, 0.5);
    const air = sweep(noise(random), (i) => 260 + 210 * (high[i] - 0.6));
    const deep = hum(random, 35, 170);
    const pads = ring();
    for (const { hz, level } of chord) {
      const breathing = swell(random, 4, 0.75);
      const turns = wholeTurns(hz + (side === 0 ? 0.08 : -0.08) * (hz / 55)); // the two ears drift apart and meet again
      for (let i = 0; i < LENGTH; i++) pads[i] += level * breathing[i] * Math.sin((2 * Math.PI * turns * i) / LENGTH);
    }
    return pads.map((pad, i) => 0.6 * pad + high[i] * 0.45 * air[i] + low[i] * 0.4 * deep[i]);
  });
}

function night(random) {
  const voices = [ring(), ring()];
  for (let cricket = 0; cricket < 7; cricket++) {
    const [hz, pan, level] = [2300 + 1500 * random(), random(), 0.012 + 0.02 * random()];
    const [every, pulses] = [0.7 + 0.9 * random(), 3 + Math.floor(3 * random())];
    for (let at = random(); at < LOOP_SECONDS - 0.5; at += every * (0.93 + 0.14 * random())) {
      if (Math.sin((2 * Math.PI * (at + 9 * cricket)) / 32) < -0.35) continue; // each rests for a while
      for (let pulse = 0; pulse < pulses; pulse++)
        addTone(voices, { at: RATE * (at + 0.036 * pulse), hz, level, rise: 0.007, fade: 0.007, pan });
    }
  }
  // Far away something glows: low notes of one scale, so slow that they never make a tune.
  const scale = [146.83, 174.61, 196, 220, 261.63, 293.66, 349.23];
  for (let at = 0; at < LOOP_SECONDS; at += 3.5 + 2.5 * random()) {
    const hz = scale[Math.floor(scale.length * random())];
    const [pan, level] = [0.2 + 0.6 * random(), 0.035 + 0.03 * random()];
    addTone(voices, { at: RATE * at, hz, level, rise: 0.9, fade: 1.7, pan });
    addTone(voices, { at: RATE * (at + 0.2), hz: hz * 2.003, level: level / 4, rise: 0.7, fade: 1.1, pan: 1 - pan });
  }
  return [0, 1].map((side) => {
    const breeze = swell(random, 6, 0.55);
    const leaves = hum(random, 180, 1100);
    const water = hum(random, 500, 1900);
    const ripple = swell(random, 150, 0.35);
    return voices[side].map((voice, i) => 1.6 * voice + breeze[i] * 0.1 * leaves[i] + ripple[i] * 0.02 * water[i]);
  });
}

function sea(random) {
  const starts = Array.from({ length: 8 }, (_, wave) => 8 * wave + 2.6 * random());
  const waves = starts.map((at) => ({ at, level: 0.55 + 0.45 * random(), pan: 0.3 + 0.4 * random() }));
  return [0, 1].map((side) => {
    const [body, foam] = [ring(), ring()];
    for (const { at, level, pan } of waves) {
      const share = level * (side === 0 ? 1 - pan : pan) * 2;
      for (let i = 0; i < 15 * RATE; i++) {
        const seconds = i / RATE;
        const place = wrap(at * RATE + i);
        body[place] += share * hump(seconds, 3.4, 1.9);
        foam[place] += share * hump(seconds, 4.6, 2.9);
      }
    }
    const deep = hum(random, 50, 420);
    const surf = hum(random, 300, 2200);
    const fizz = hum(random, 1500, 5200);
    const turns = wholeTurns(side === 0 ? 144 : 150); // the ears hear their difference as a slow beat
    return deep.map((swash, i) => {
      const beat = 0.035 * Math.sin((2 * Math.PI * turns * i) / LENGTH);
      return (
        beat + (0.22 + 0.5 * body[i]) * swash + (0.05 + 0.3 * body[i]) * surf[i] + (0.025 + 0.17 * foam[i]) * fizz[i]
      );
    });
  });
}

function ring() {
  return new Float32Array(LENGTH);
}

function wrap(place) {
  return ((Math.round(place) % LENGTH) + LENGTH) % LENGTH;
}

/** A tone that is not cut at the end of the ring goes round it a whole number of times. */
function wholeTurns(hz) {
  return Math.round(hz * LOOP_SECONDS);
}

function noise(random) {
  return ring().map(() => 2 * random() - 1);
}

/** Rises until `peak` seconds, then fades with `fade`; smooth throughout. */
function hump(seconds, peak, fade) {
  return seconds < peak
    ? Math.sin((Math.PI / 2) * (seconds / peak)) ** 3
    : Math.exp(-(((seconds - peak) / fade) ** 1.4));
}

/** A level that wanders around 1 by up to `depth`, with about `turns` ups and downs in the ring. */
function swell(random, turns, depth) {
  const parts = [0.6, 1, 1.7].map((share) => ({
    turns: Math.max(1, Math.round(turns * share * (0.8 + 0.4 * random()))),
    phase: 2 * Math.PI * random(),
  }));
  return ring().map((_, i) => {
    const sum = parts.reduce((sum, part) => sum + Math.sin((2 * Math.PI * part.turns * i) / LENGTH + part.phase), 0);
    return 1 + (depth * sum) / parts.length;
  });
}

/** Noise between two pitches, equally loud whatever their distance. */
function hum(random, fromHz, toHz) {
  return evenLoud(band(noise(random), fromHz, toHz));
}

function band(samples, fromHz, toHz) {
  const low = lowPass(lowPass(samples, toHz), toHz);
  const under = lowPass(low, fromHz);
  return low.map((sample, i) => sample - under[i]);
}

function lowPass(samples, hz) {
  const share = 1 - Math.exp((-2 * Math.PI * hz) / RATE);
  const result = ring();
  let last = 0;
  for (let i = 0; i < 2 * LENGTH; i++) {
    last += share * (samples[i % LENGTH] - last);
    result[i % LENGTH] = last;
  }
  return result;
}

/** A narrow band around a pitch that moves: the whistle in the wind. */
function sweep(samples, hzAt) {
  const result = ring();
  let [low, mid] = [0, 0];
  for (let i = 0; i < 2 * LENGTH; i++) {
    const place = i % LENGTH;
    const tune = 2 * Math.sin((Math.PI * hzAt(place)) / RATE);
    low += tune * mid;
    mid += tune * (samples[place] - low - 0.45 * mid);
    result[place] = mid;
  }
  return evenLoud(result);
}

function addTone(sides, { at, hz, bend = 1, level, rise = 0.0008, fade, pan }) {
  const length = RATE * (rise + 7 * fade);
  let phase = 0;
  for (let i = 0; i < length; i++) {
    const seconds = i / RATE;
    const envelope =
      seconds < rise ? Math.sin((Math.PI / 2) * (seconds / rise)) ** 2 : Math.exp((rise - seconds) / fade);
    phase += (2 * Math.PI * hz * bend ** (i / length)) / RATE;
    addAt(sides, at + i, level * envelope * Math.sin(phase), pan);
  }
}

function addSnap(sides, random, { at, level, fade, pan }) {
  for (let i = 0; i < RATE * 7 * fade; i++)
    addAt(sides, at + i, level * (2 * random() - 1) * Math.exp(-i / (RATE * fade)), pan);
}

function addAt([left, right], place, value, pan) {
  left[wrap(place)] += value * Math.sqrt(1 - pan);
  right[wrap(place)] += value * Math.sqrt(pan);
}

function meanOf(samples) {
  return Math.sqrt(samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length);
}

function evenLoud(samples) {
  const factor = 0.25 / meanOf(samples);
  return samples.map((sample) => sample * factor);
}

function toPcm([left, right]) {
  const level = TARGET_LEVEL / Math.hypot(meanOf(left), meanOf(right)) / Math.SQRT1_2;
  const margin = MARGIN_SECONDS * RATE;
  const frames = LENGTH + 2 * margin;
  const pcm = new Int16Array(2 * frames);
  for (let i = 0; i < frames; i++) {
    const place = wrap(i - margin);
    pcm[2 * i] = 32_000 * Math.tanh(left[place] * level);
    pcm[2 * i + 1] = 32_000 * Math.tanh(right[place] * level);
  }
  return Buffer.from(pcm.buffer);
}

/** The same track comes out each time. */
function createRandom(name) {
  let state = [...name].reduce((sum, letter) => (Math.imul(sum, 31) + letter.charCodeAt(0)) | 0, 7);
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4_294_967_296;
  };
}
