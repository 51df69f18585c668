import { isDeleted } from "../record/entityMeta";
import { remembered } from "../record/remembered";
import { glossaryKey } from "./cleanTerm";
import type { GlossaryEntry } from "./glossaryEntry";

export function liveEntries(entries: readonly GlossaryEntry[]): GlossaryEntry[] {
  return entries.filter(isLive);
}

export function isLive(entry: GlossaryEntry): boolean {
  return !isDeleted(entry) && !entry.mergedInto;
}

/** The living entry that a mark in the text means, however often its own entry was merged into another. */
export function resolveEntry(entries: readonly GlossaryEntry[], id: string): GlossaryEntry | null {
  const byId = entriesById(entries);
  let entry = byId.get(id);
  for (let examined = 0; entry && examined < LONGEST_CHAIN; examined++) {
    if (!entry.mergedInto) return isDeleted(entry) ? null : entry;
    entry = byId.get(entry.mergedInto);
  }
  return null;
}

const entriesById = remembered(
  (entries: readonly GlossaryEntry[]) => new Map(entries.map((entry) => [entry.id, entry])),
);

/** The first living entry that has the term as its word or as another form of it. */
export function findEntry(entries: readonly GlossaryEntry[], term: string): GlossaryEntry | null {
  const key = glossaryKey(term);
  if (!key) return null;
  return liveEntries(entries).find((entry) => formsOf(entry).some((form) => glossaryKey(form) === key)) ?? null;
}

/** The word and its other forms, as the author wrote them. */
export function formsOf(entry: GlossaryEntry): string[] {
  return [entry.term, ...entry.aliases];
}

// Two devices can merge two entries into each other, so a chain may never end.
const LONGEST_CHAIN = 20;
