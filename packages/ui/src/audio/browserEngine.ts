import { t } from "../i18n/t";
import type { AmbientSound } from "./ambientSounds";
import { fillNoise, type Noise } from "./fillNoise";

/** scripts/ambient.mjs makes each track this long, and repeats a little of it before and after. */
const TRACK_SECONDS = 64;
const TRACK_START_SECONDS = 0.1;
const SEAM_SECONDS = 0.1;
const NOISE_SECONDS = 6;
/** Sound that begins, ends or jumps at once makes a click. */
const FADE_SECONDS = 0.05;

/** Plays one sound over and over, until it is stopped or another one takes its place. */
export class BrowserEngine {
  private output: { readonly context: AudioContext; readonly gain: GainNode } | null = null;
  private latest = 0;
  private volume = 0;

  /** false when it was stopped, or another sound asked for, before it could begin. Fails with words for the author. */
  async play(sound: AmbientSound, volume: number): Promise<boolean> {
    const turn = ++this.latest;
    this.volume = volume;
    if (typeof AudioContext === "undefined") throw new Error(t("ambient.noOutput"));
    const context = new AudioContext({ latencyHint: "playback" });
    try {
      const source = sound.kind === "noise" ? makeNoise(context, sound.noise) : await loadTrack(context, sound.url);
      if (turn !== this.latest) {
        void context.close();
        return false;
      }
      this.fadeOut();
      const gain = new GainNode(context, { gain: 0 });
      source.connect(gain).connect(context.destination);
      source.start(0, source.loopStart);
      this.output = { context, gain };
      this.setVolume(this.volume);
      return true;
    } catch (cause) {
      void context.close();
      if (turn !== this.latest) return false;
      throw new Error(t("ambient.failed"), { cause });
    }
  }

  setVolume(volume: number): void {
    this.volume = volume;
    if (this.output) glide(this.output.gain, volume);
  }

  stop(): void {
    this.latest++;
    this.fadeOut();
  }

  private fadeOut(): void {
    if (!this.output) return;
    const { context, gain } = this.output;
    this.output = null;
    glide(gain, 0);
    setTimeout(() => void context.close(), FADE_SECONDS * 5000);
  }
}

function glide({ gain, context }: GainNode, level: number): void {
  gain.cancelScheduledValues(context.currentTime);
  gain.setTargetAtTime(level, context.currentTime, FADE_SECONDS);
}

function makeNoise(context: AudioContext, noise: Noise): AudioBufferSourceNode {
  const { sampleRate } = context;
  const buffer = new AudioBuffer({ length: sampleRate * NOISE_SECONDS, sampleRate });
  fillNoise(noise, buffer.getChannelData(0));
  return new AudioBufferSourceNode(context, { buffer, loop: true });
}

export async function loadTrack(context: BaseAudioContext, url: string): Promise<AudioBufferSourceNode> {
  const file = await fetch(url);
  if (!file.ok) throw new Error(`${url}: ${file.status}`);
  const buffer = await context.decodeAudioData(await file.arrayBuffer());
  joinEnds(buffer);
  const loopEnd = TRACK_START_SECONDS + TRACK_SECONDS;
  return new AudioBufferSourceNode(context, { buffer, loop: true, loopStart: TRACK_START_SECONDS, loopEnd });
}

/** What follows the end of the loop goes over into its beginning, so that nobody hears where it starts again. */
function joinEnds(buffer: AudioBuffer): void {
  const start = Math.round(TRACK_START_SECONDS * buffer.sampleRate);
  const end = start + TRACK_SECONDS * buffer.sampleRate;
  const length = Math.round(SEAM_SECONDS * buffer.sampleRate);
  for (let channel = 0; channel < buffer.numberOfChannels; channel++) {
    const samples = buffer.getChannelData(channel);
    for (let i = 0; i < length; i++) {
      const share = i / length;
      samples[start + i] = (1 - share) * (samples[end + i] ?? 0) + share * (samples[start + i] ?? 0);
    }
  }
}
