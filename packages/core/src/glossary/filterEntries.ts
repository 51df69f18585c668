import { compareNames, compareTexts } from "../text/compareTexts";
import { distinctTexts } from "../text/distinctTexts";
import { foldText } from "../text/foldText";
import type { GlossaryEntry } from "./glossaryEntry";
import { formsOf, liveEntries } from "./liveEntries";

/** The living entries that hold the query in a form or in their category, by term. */
export function filterEntries(
  entries: readonly GlossaryEntry[],
  { query = "", onlyUndefined = false }: { readonly query?: string; readonly onlyUndefined?: boolean } = {},
): GlossaryEntry[] {
  return sortEntries((onlyUndefined ? pendingEntries(entries) : liveEntries(entries)).filter(holds(query)));
}

/** The words that still wait for a definition, newest first. */
export function recentPending(entries: readonly GlossaryEntry[], query = ""): GlossaryEntry[] {
  return pendingEntries(entries)
    .filter(holds(query))
    .sort((a, b) => compareTexts(b.createdAt, a.createdAt) || compareTexts(b.id, a.id)); // ids also tell within a millisecond
}

export function pendingCount(entries: readonly GlossaryEntry[]): number {
  return pendingEntries(entries).length;
}

export function sortEntries(entries: readonly GlossaryEntry[]): GlossaryEntry[] {
  return entries.toSorted((a, b) => compareNames(a.term, b.term));
}

/** Each category in use once, in the spelling met first. */
export function usedCategories(entries: readonly GlossaryEntry[]): string[] {
  return distinctTexts(liveEntries(entries).map((entry) => entry.category?.trim() ?? "")).toSorted(compareNames);
}

function pendingEntries(entries: readonly GlossaryEntry[]): GlossaryEntry[] {
  return liveEntries(entries).filter((entry) => entry.status === "undefined");
}

function holds(query: string): (entry: GlossaryEntry) => boolean {
  const needle = foldText(query).trim();
  return (entry) => [...formsOf(entry), entry.category ?? ""].some((text) => foldText(text).includes(needle));
}
