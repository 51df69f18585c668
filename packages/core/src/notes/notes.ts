import { createMeta } from "../record/entityMeta";
import type { SceneContent } from "../scene/sceneContent";
import { cutTo } from "../text/cleanLine";
import { anchorTo, reanchored, recordsOfDocs } from "./anchored";
import { noteIdsIn } from "./markers";
import type { Note } from "./note";

export const MAX_NOTE = 5000;

export function newNote(docId: string, text = "", now = new Date()): Note {
  return { ...createMeta(now), rev: 0, text: cleanNoteText(text), resolved: false, anchor: anchorTo(docId) };
}

/** A note is one paragraph. Only line breaks go: the author may be in the middle of typing a space. */
export function cleanNoteText(text: string): string {
  return cutTo(
    text.replace(/\s+/g, (blanks) => (blanks.includes("\n") ? " " : blanks)),
    MAX_NOTE,
  );
}

/** Oldest first. */
export function notesOfDocs(notes: readonly Note[], docIds: ReadonlySet<string>): readonly Note[] {
  return recordsOfDocs(notes, docIds);
}

export type NoteFilter = "all" | "open" | "resolved";

export function filterNotes(notes: readonly Note[], filter: NoteFilter): readonly Note[] {
  return notes.filter((note) => filter === "all" || note.resolved === (filter === "resolved"));
}

/** After a split: the notes that now belong to this text, to be saved. */
export function reanchorNotes(notes: readonly Note[], docId: string, content: SceneContent): readonly Note[] {
  return reanchored(notes, docId, noteIdsIn(content));
}
