import { dayKey } from "@marlevo/core";
import { create } from "zustand";
import { endBy } from "./endBy";
import { readStoredJson, writeStored } from "./localStore";

export interface PomodoroSettings {
  /** Minutes; `cycles` are the work turns before the long break. */
  readonly work: number;
  readonly short: number;
  readonly long: number;
  readonly cycles: number;
  /** Closing the alert starts the next turn. */
  readonly auto: boolean;
}

export type PomodoroPhase = "work" | "short" | "long";
export type PomodoroNumber = Exclude<keyof PomodoroSettings, "auto">;

export const POMODORO_DEFAULTS: PomodoroSettings = { work: 25, short: 5, long: 15, cycles: 4, auto: false };
export const POMODORO_LIMITS: Readonly<Record<PomodoroNumber, readonly [min: number, max: number]>> = {
  work: [1, 120],
  short: [1, 60],
  long: [1, 120],
  cycles: [2, 10],
};

/** The work turns that were finished on one day. */
interface PomodoroToday {
  readonly day: string;
  readonly count: number;
}

/** A turn runs while it has an end, is paused while it has time left, and otherwise waits for its start. */
interface PomodoroState {
  readonly settings: PomodoroSettings;
  readonly phase: PomodoroPhase;
  /** The work turns since the last long break. */
  readonly done: number;
  readonly today: PomodoroToday;
  readonly endsAt: number | null;
  readonly leftMs: number | null;
  readonly now: number;
  /** What has just ended, until the author closes the alert. */
  readonly alerting: PomodoroPhase | null;
}

interface PomodoroActions {
  setSetting(key: PomodoroNumber, value: number): void;
  setAuto(auto: boolean): void;
  start(now?: number): void;
  pause(now?: number): void;
  reset(): void;
  skip(): void;
  /** Answers the turn that has ended. */
  tick(now?: number): PomodoroPhase | null;
  dismiss(now?: number): void;
}

const SETTINGS_KEY = "marlevo.pomodoro";
const TODAY_KEY = "marlevo.pomodoro.today";
const IDLE = { endsAt: null, leftMs: null, alerting: null } as const;

/** One clock for the window: it goes on when one project closes and another opens. */
export const usePomodoro = create<PomodoroState & PomodoroActions>()((set, get) => {
  function changeSettings(patch: Partial<PomodoroSettings>): void {
    const settings = { ...get().settings, ...patch };
    writeStored(SETTINGS_KEY, JSON.stringify(settings));
    set({ settings });
  }

  /** What follows the current turn. */
  function next(): Pick<PomodoroState, "phase" | "done"> {
    const { phase, done, settings } = get();
    const completed = phase === "work" ? done + 1 : done;
    return { phase: nextPhase(phase, completed, settings.cycles), done: phase === "long" ? 0 : completed };
  }

  return {
    settings: normalizePomodoro(readStoredJson(SETTINGS_KEY)),
    phase: "work",
    done: 0,
    today: normalizeToday(readStoredJson(TODAY_KEY)),
    now: Date.now(),
    ...IDLE,

    setSetting: (key, value) => changeSettings({ [key]: clamp(key, value) }),
    setAuto: (auto) => changeSettings({ auto }),
    start(now = Date.now()) {
      const { leftMs, phase, settings } = get();
      set({ ...IDLE, endsAt: now + (leftMs ?? phaseMinutes(phase, settings) * 60_000), now });
    },
    pause(now = Date.now()) {
      const { endsAt, now: lastLook } = get();
      if (endsAt !== null) set({ endsAt: null, leftMs: Math.max(0, endBy(now, endsAt, lastLook) - now), now });
    },
    reset: () => set({ ...IDLE, phase: "work", done: 0 }),
    skip: () => set({ ...IDLE, ...next() }),
    tick(now = Date.now()) {
      const { phase, today, endsAt: end, now: lastLook } = get();
      const endsAt = end === null ? null : endBy(now, end, lastLook);
      if (endsAt === null || now < endsAt) {
        set({ now, endsAt });
        return null;
      }
      set({ ...IDLE, ...next(), now, alerting: phase });
      if (phase === "work") {
        const counted = { day: dayKey(new Date(now)), count: turnsOn(today, now) + 1 };
        writeStored(TODAY_KEY, JSON.stringify(counted));
        set({ today: counted });
      }
      return phase;
    },
    dismiss(now) {
      set({ alerting: null });
      if (get().settings.auto) get().start(now);
    },
  };
});

export function phaseMinutes(phase: PomodoroPhase, settings: PomodoroSettings): number {
  return settings[phase];
}

/** The count of another day is none of this one's. */
export function turnsOn({ day, count }: PomodoroToday, now: number): number {
  return day === dayKey(new Date(now)) ? count : 0;
}

/** "24:59", or "1:30:00" from an hour on. */
export function formatRemaining(ms: number): string {
  const seconds = Math.max(0, Math.ceil(ms / 1000));
  const twoDigits = (value: number) => String(Math.floor(value)).padStart(2, "0");
  const minutes = `${twoDigits((seconds / 60) % 60)}:${twoDigits(seconds % 60)}`;
  return seconds < 3600 ? minutes : `${Math.floor(seconds / 3600)}:${minutes}`;
}

/** Whatever was stored becomes settings that work. */
export function normalizePomodoro(raw: unknown): PomodoroSettings {
  const stored: Partial<Record<keyof PomodoroSettings, unknown>> = raw && typeof raw === "object" ? raw : {};
  return {
    work: clamp("work", stored.work),
    short: clamp("short", stored.short),
    long: clamp("long", stored.long),
    cycles: clamp("cycles", stored.cycles),
    auto: stored.auto === true,
  };
}

function normalizeToday(raw: unknown): PomodoroToday {
  const { day, count }: { day?: unknown; count?: unknown } = raw && typeof raw === "object" ? raw : {};
  const isCounted = typeof day === "string" && typeof count === "number" && count >= 0;
  return isCounted ? { day, count: Math.floor(count) } : { day: "", count: 0 };
}

function clamp(key: PomodoroNumber, value: unknown): number {
  if (typeof value !== "number" || !Number.isFinite(value)) return POMODORO_DEFAULTS[key];
  const [min, max] = POMODORO_LIMITS[key];
  return Math.min(max, Math.max(min, Math.round(value)));
}

/** An author who lowers the number of turns in the middle of a round has earned the long break at once. */
function nextPhase(phase: PomodoroPhase, completedWorkTurns: number, cycles: number): PomodoroPhase {
  if (phase !== "work") return "work";
  return completedWorkTurns >= cycles ? "long" : "short";
}
