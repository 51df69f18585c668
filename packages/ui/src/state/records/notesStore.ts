import { cleanNoteText, joinSentences, newNote, reanchorNotes } from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import type { Reanchor } from "../project/movedMarkers";
import type { NotesStore } from "../projectController";
import { createRecords } from "./records";

export function createNotes({ host, get, set, fail, showSaveStates, unsaved }: ControllerDeps) {
  const records = createRecords({
    kind: "notes",
    get: () => get().notes,
    set: (notes) => set({ notes }),
    list: host.listNotes,
    save: host.saveNote,
    tellLoadFailed: (error) => fail("notice.noteLoadFailed", error),
    tellSaveFailed: (error) => fail("notice.noteSaveFailed", error),
    showSaveStates,
    unsaved,
  });

  const operations: NotesStore = {
    addNote(docId, text) {
      const note = records.begin(newNote(docId, text));
      set({ openNoteId: note.id });
      return note;
    },
    updateNote: (id, patch, before = records.findLive(id)?.text ?? "") =>
      records.change(id, (note) => {
        const text = patch.text === undefined ? note.text : cleanNoteText(joinSentences(before, patch.text, note.text));
        const resolved = patch.resolved ?? note.resolved;
        return text === note.text && resolved === note.resolved ? note : { ...note, text, resolved };
      }),
    async deleteNote(id) {
      if (get().openNoteId === id) set({ openNoteId: null });
      await records.remove(id);
    },
    openNote: (openNoteId) => set({ openNoteId }),
  };

  const reanchor: Reanchor = async (docId, content, staying) => {
    for (const { id, anchor } of reanchorNotes(get().notes, docId, content)) {
      if (staying?.has(id)) continue;
      await records.change(id, (note) => ({ ...note, anchor }));
    }
  };

  return { operations, records, reanchor };
}
