import { createMeta } from "../record/entityMeta";
import { cleanTerm } from "./cleanTerm";
import type { GlossaryEntry } from "./glossaryEntry";

/** An entry that waits for its first save. `firstSeenDocId` is the scene or ficha from which the word was sent. */
export function newGlossaryEntry(term: string, firstSeenDocId?: string, now = new Date()): GlossaryEntry {
  return {
    ...createMeta(now),
    rev: 0,
    term: cleanTerm(term),
    aliases: [],
    definition: null,
    status: "undefined",
    ...(firstSeenDocId && { firstSeen: { docId: firstSeenDocId } }),
  };
}
