import { afterEach, expect, test, vi } from "vitest";
import { useAmbient } from "../state/ambient";
import { AMBIENT_TRACKS } from "./ambientSounds";
import { loadTrack } from "./browserEngine";
import { fillNoise } from "./fillNoise";

const state = () => useAmbient.getState();

afterEach(() => {
  if (state().playing) void state().toggle();
  vi.unstubAllGlobals();
});

/** Counts what can be heard: a context that is open, with something in it. */
function listen() {
  const open = new Set<AudioContext>();
  const start = AudioBufferSourceNode.prototype.start;
  vi.spyOn(AudioBufferSourceNode.prototype, "start").mockImplementation(function (this: AudioBufferSourceNode, ...at) {
    open.add(this.context as AudioContext);
    start.apply(this, at);
  });
  return () => [...open].filter((context) => context.state !== "closed").length;
}

test("however quickly the author changes their mind, one sound is left, and it is the last one chosen", async () => {
  const heard = listen();
  state().select("pista-lluvia");
  const first = state().toggle();
  state().select("pista-universo");
  state().select("ruido-marron");
  await first;
  await expect.poll(() => state().playing).toBe(true);
  await expect.poll(heard).toBe(1);
  state().select("pista-pandora");
  await state().toggle();
  expect(state()).toMatchObject({ playing: false, soundId: "pista-pandora" });
  await expect.poll(heard).toBe(0);
  await new Promise((resolve) => setTimeout(resolve, 1000)); // the track has been read by now, for nobody
  expect([heard(), state().playing]).toEqual([0, false]);
});

test("a computer without sound says so, and nothing seems to play", async () => {
  vi.stubGlobal("AudioContext", undefined);
  state().select("ruido-rosa");
  await state().toggle();
  expect(state()).toMatchObject({ playing: false, error: "Este equipo no puede reproducir sonido." });
});

test.each(AMBIENT_TRACKS)("$name goes round without a click", async (track) => {
  if (track.kind !== "file") throw new Error("It is no track.");
  const context = new OfflineAudioContext(2, 1, 48_000);
  const { buffer, loopStart, loopEnd } = await loadTrack(context, track.url);
  const samples = buffer?.getChannelData(0) ?? new Float32Array();
  const steps = (from: number, to: number) =>
    Array.from({ length: to - from }, (_, i) => Math.abs((samples[from + i] ?? 0) - (samples[from + i - 1] ?? 0)));
  const [start, end] = [Math.round(loopStart * 48_000), Math.round(loopEnd * 48_000)];
  const jump = Math.abs((samples[start] ?? 0) - (samples[end - 1] ?? 0));
  expect(jump).toBeLessThan(Math.max(...steps(end - 4800, end)));
  expect((buffer?.duration ?? 0) - loopEnd).toBeGreaterThan(0.1);
});

test("each noise has its own colour", () => {
  const samples = new Float32Array(3);
  fillNoise("white", samples, () => 0.75);
  expect([...samples]).toEqual([0.25, 0.25, 0.25]);
  fillNoise("brown", samples, () => 0.75);
  expect(samples[0]).toBeCloseTo((0.01 / 1.02) * 3.2);
  fillNoise("pink", samples, () => 0.5);
  expect([...samples]).toEqual([0, 0, 0]);
});
