import { create } from "zustand";
import { readStored, writeStored } from "./localStore";

/** Where Alt and a key lead, in the order of the list, with the keys that a new installation has. */
export const DEFAULT_BINDINGS = {
  characters: "1",
  places: "6",
  creatures: "5",
  factions: null,
  objects: null,
  magic: null,
  languages: null,
  religions: null,
  events: null,
  maps: "7",
  trees: "4",
  networks: "3",
  timeline: "8",
  images: null,
  all: "9",
  glossary: "2",
  write: null,
  corkboard: null,
  security: null,
} as const satisfies ShortcutBindings;

/** The key of each destination. No two have the same one. */
export type ShortcutBindings = Readonly<Record<string, string | null>>;

export type ShortcutAction = keyof typeof DEFAULT_BINDINGS;
export const SHORTCUT_ACTIONS = Object.keys(DEFAULT_BINDINGS) as readonly ShortcutAction[];

export const SHORTCUTS_STORAGE_KEY = "marlevo.shortcuts";

interface ShortcutsState {
  readonly bindings: ShortcutBindings;
  readonly helpOpen: boolean;
  setHelpOpen(open: boolean): void;
  /** Whoever had the key loses it. Anything that is no key leaves the destination without one. */
  assign(action: string, key: string | null): void;
  /** Also drops the keys of the projects' own categories. */
  reset(): void;
}

export const useShortcuts = create<ShortcutsState>()((set, get) => {
  function keep(bindings: ShortcutBindings): void {
    writeStored(SHORTCUTS_STORAGE_KEY, JSON.stringify(bindings));
    set({ bindings });
  }
  return {
    bindings: readBindings(),
    helpOpen: false,
    setHelpOpen: (helpOpen) => set({ helpOpen }),
    assign: (action, key) => keep(assignKey(get().bindings, action, key)),
    reset: () => keep(DEFAULT_BINDINGS),
  };
});

/** A letter or a number, whatever its capitals. "+" opens the list and so is none. */
export function cleanKey(raw: unknown): string | null {
  const key = typeof raw === "string" ? raw.trim().toLowerCase() : "";
  return key.length === 1 && /[\p{L}\p{N}]/u.test(key) ? key : null;
}

/** By the place on the keyboard, so that it stays the same on every layout; letters such as "ñ" by what they write. */
export function keyFromEvent({ code, key }: Pick<KeyboardEvent, "code" | "key">): string | null {
  return cleanKey(/^(?:Digit|Key)(.)$/.exec(code)?.[1] ?? key);
}

export function assignKey(bindings: ShortcutBindings, action: string, key: string | null): ShortcutBindings {
  const cleaned = cleanKey(key);
  const others = Object.entries(bindings).map(([id, held]) => [id, held === cleaned ? null : held]);
  return { ...Object.fromEntries(others), [action]: cleaned };
}

/** What is missing or broken has no key, and of two with the same key the first keeps it. */
export function normalizeBindings(raw: unknown): ShortcutBindings {
  if (typeof raw !== "object" || raw === null) return DEFAULT_BINDINGS;
  const stored = new Map<string, unknown>(Object.entries(raw));
  const taken = new Set<string>();
  const actions = [...SHORTCUT_ACTIONS, ...[...stored.keys()].filter(isCustomAction)];
  return Object.fromEntries(
    actions.map((action) => {
      const key = cleanKey(stored.get(action));
      if (!key || taken.has(key)) return [action, null];
      taken.add(key);
      return [action, key];
    }),
  );
}

/** The project's own lore categories are destinations too. */
function isCustomAction(action: string): boolean {
  return /^c-[a-z0-9]{4,16}$/.test(action);
}

function readBindings(): ShortcutBindings {
  try {
    return normalizeBindings(JSON.parse(readStored(SHORTCUTS_STORAGE_KEY) || "null"));
  } catch {
    return DEFAULT_BINDINGS;
  }
}
