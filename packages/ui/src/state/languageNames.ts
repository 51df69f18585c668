import { type GlossaryEntry, wordsOfNames } from "@marlevo/core";
import { create } from "zustand";
import { readStoredJson, writeStored } from "./localStore";

export interface LanguageNames {
  /** The names of the author's world, of which a word may be a misspelling. */
  readonly entries: readonly GlossaryEntry[];
  /** Each word that stands in a name of this book, in the glossary or on a ficha: it is right as it is. */
  readonly known: ReadonlySet<string>;
  /** The words that the author has declared right, on this machine. */
  readonly ignored: ReadonlySet<string>;
}

export const IGNORED_NAMES_STORAGE_KEY = "marlevo.nameIgnore";

/** What the name checks of all editors go by. */
export const useLanguageNames = create<LanguageNames>()(() => ({
  entries: [],
  known: new Set(),
  ignored: new Set(readIgnored()),
}));

export function setNameSource(entries: readonly GlossaryEntry[]): void {
  useLanguageNames.setState({ entries });
}

export function setKnownNames(names: readonly string[]): void {
  useLanguageNames.setState({ known: new Set(wordsOfNames(names)) });
}

/** Only as it is written here: the same word with another capital is another word. */
export function ignoreName(word: string): void {
  const ignored = new Set(useLanguageNames.getState().ignored).add(word);
  useLanguageNames.setState({ ignored });
  writeStored(IGNORED_NAMES_STORAGE_KEY, JSON.stringify([...ignored].sort()));
}

function readIgnored(): readonly string[] {
  const words = readStoredJson(IGNORED_NAMES_STORAGE_KEY);
  return Array.isArray(words) ? words.filter((word) => typeof word === "string") : [];
}
