/*
 * Shows an open note in a card at its marker, where its text is written and the note is pinned,
 * resolved, deleted or closed. The note comes from the project state by its id, and what is typed
 * passes through a draft to updateNote. Whether the marker still stands in the text is read from
 * the editor's document instead, so a note can outlive its marker.
 */
import { isDeleted, MAX_NOTE, type Note } from "@marlevo/core";
import { Button, Links, PROSE_WAITS_MS, TextArea, useCaretAtEnd, useDraft } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { insertMarker, noteIdsOfDoc, removeMarker } from "../../../editor/markers";
import { useEditorValue } from "../../../editor/useEditorValue";
import { t } from "../../../i18n/t";
import { useKeptOpen } from "../../../state/useKeptOpen";
import { useController, useProject } from "../../../state/useProject";
import { MarkerCard } from "./MarkerCard";

export interface NoteEditorProps {
  readonly editor: Editor;
  readonly noteId: string;
}

/** The card in which a note is written. */
export function NoteEditor({ editor, noteId }: NoteEditorProps) {
  // A deleted or unknown note renders nothing, which is also how the card goes away after
  // remove().
  const note = useProject(({ notes }) => notes.find(({ id }) => id === noteId));
  return note && !isDeleted(note) ? <Card editor={editor} note={note} /> : null;
}

function Card({ editor, note: { id, text, resolved } }: { readonly editor: Editor; readonly note: Note }) {
  const { updateNote, deleteNote, openNote } = useController().notes;
  useKeptOpen("notes", id);
  // Only the text is handed over here and only the resolved flag by its link, so neither change
  // overwrites the other.
  const draft = useDraft<HTMLTextAreaElement>(
    text,
    (typed, before) => void updateNote(id, { text: typed }, before),
    PROSE_WAITS_MS,
  );
  useCaretAtEnd(draft.ref);
  // The check for a destroyed editor comes first, so that its document is not read; it then counts
  // as pinned and no link to pin is offered.
  const isPinned = useEditorValue(editor, (open) => open.isDestroyed || noteIdsOfDoc(open.state.doc).has(id));

  function close(): void {
    openNote(null);
    editor.view.focus();
  }

  // The marker goes to the end of the selection, and close() then gives the keyboard back to the
  // text.
  function pinAgain(): void {
    insertMarker(editor, id, editor.state.selection.to);
    close();
  }

  // Takes out both halves, the marker in the text and the note in the project, and gives back the
  // keyboard without waiting for the deletion.
  function remove(): void {
    removeMarker(editor, id);
    void deleteNote(id);
    editor.view.focus();
  }

  return (
    <MarkerCard label={t("notes.card.label")} editor={editor} attribute="data-note-id" id={id} onClose={close}>
      <TextArea
        own
        rows={4}
        maxLength={MAX_NOTE}
        aria-label={t("notes.card.text")}
        placeholder={t("notes.card.placeholder")}
        {...draft}
      />
      <Links>
        {!isPinned && (
          <Button kind="link" onClick={pinAgain}>
            {t("notes.card.pin")}
          </Button>
        )}
        <Button kind="link" onClick={() => void updateNote(id, { resolved: !resolved })}>
          {t(resolved ? "notes.card.reopen" : "notes.card.resolve")}
        </Button>
        <Button kind="link" onClick={remove}>
          {t("notes.card.delete")}
        </Button>
        <Button kind="link" onClick={close}>
          {t("notes.card.close")}
        </Button>
      </Links>
    </MarkerCard>
  );
}
