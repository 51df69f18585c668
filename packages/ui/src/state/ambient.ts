import { create } from "zustand";
import { AMBIENT_SOUNDS, findSound } from "../audio/ambientSounds";
import { BrowserEngine } from "../audio/browserEngine";
import { readStoredJson, writeStored } from "./localStore";

interface AmbientSettings {
  readonly soundId: string;
  /** From 0 to 1. */
  readonly volume: number;
}

interface AmbientState extends AmbientSettings {
  readonly playing: boolean;
  /** Why it could not start, or nothing. */
  readonly error: string;
}

interface AmbientActions {
  /** While something plays, the new sound takes its place. */
  select(soundId: string): void;
  setVolume(volume: number): void;
  toggle(): Promise<void>;
}

const AMBIENT_KEY = "marlevo.ambient";
const DEFAULT_VOLUME = 0.4;

/** One sound for the window. It goes on whatever the author does, and starts only when asked for. */
export const useAmbient = create<AmbientState & AmbientActions>()((set, get) => {
  const engine = new BrowserEngine();
  /** Also while a track is still being read. */
  let isWanted = false;

  function changeSettings(patch: Partial<AmbientSettings>): void {
    const { soundId, volume } = { ...get(), ...patch };
    writeStored(AMBIENT_KEY, JSON.stringify({ soundId, volume }));
    set(patch);
  }

  async function play(): Promise<void> {
    const sound = findSound(get().soundId);
    if (!sound) return;
    isWanted = true;
    try {
      if (await engine.play(sound, get().volume)) set({ playing: true, error: "" });
    } catch (error) {
      stop();
      set({ error: error instanceof Error ? error.message : String(error) });
    }
  }

  function stop(): void {
    isWanted = false;
    engine.stop();
    set({ playing: false });
  }

  return {
    ...readAmbientSettings(),
    playing: false,
    error: "",
    select(soundId) {
      if (!findSound(soundId)) return;
      changeSettings({ soundId });
      set({ error: "" });
      if (isWanted) void play();
    },
    setVolume(value) {
      const volume = clampVolume(value);
      changeSettings({ volume });
      engine.setVolume(volume);
    },
    async toggle() {
      if (get().playing) stop();
      else await play();
    },
  };
});

function readAmbientSettings(): AmbientSettings {
  const raw = readStoredJson(AMBIENT_KEY);
  const { soundId, volume }: { soundId?: unknown; volume?: unknown } = raw && typeof raw === "object" ? raw : {};
  const sound = findSound(soundId) ?? AMBIENT_SOUNDS[0];
  return { soundId: sound?.id ?? "", volume: clampVolume(Number(volume ?? DEFAULT_VOLUME)) };
}

function clampVolume(value: number): number {
  return Number.isFinite(value) ? Math.min(1, Math.max(0, value)) : DEFAULT_VOLUME;
}
