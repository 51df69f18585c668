import { create } from "zustand";
import type { TextKey } from "../i18n/t";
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
