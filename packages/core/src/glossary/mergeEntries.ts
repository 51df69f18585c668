import { cleanTerm, glossaryKey } from "./cleanTerm";
import { isDefined, withDefinition } from "./definition";
import type { GlossaryEntry } from "./glossaryEntry";
import { formsOf, isLive } from "./liveEntries";

/**
 * The target takes over the source's forms, and its definition and category where it has none of its own.
 * null unless both are living entries: merging into a dead one would take a living word with it.
 */
export function mergeEntries(
  target: GlossaryEntry,
  source: GlossaryEntry,
  now = new Date(),
): { readonly target: GlossaryEntry; readonly source: GlossaryEntry } | null {
  if (target.id === source.id || !isLive(target) || !isLive(source)) return null;
  const category = target.category || source.category;
  const merged = {
    ...target,
    aliases: normalizeAliases(target.term, [...target.aliases, ...formsOf(source)]),
    ...(category && { category }),
  };
  return {
    target: withDefinition(merged, isDefined(target.definition) ? target.definition : source.definition),
    source: { ...source, mergedInto: target.id, deletedAt: now.toISOString() },
  };
}

/** The other forms of a word, each once and none equal to the word itself. */
export function normalizeAliases(term: string, aliases: readonly string[]): string[] {
  const seen = new Set(["", glossaryKey(term)]);
  return aliases.map(cleanTerm).filter((alias) => {
    const key = glossaryKey(alias);
    return !seen.has(key) && seen.add(key);
  });
}
