import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { followPlace, goToMarker, insertMarker, markerPosition } from "../../../editor/markers";
import { t } from "../../../i18n/t";
import type { ProjectController } from "../../../state/projectController";
import { useController, useProject } from "../../../state/useProject";
import { NoteEditor } from "./NoteEditor";
import { useMarkerActions } from "./useMarkerActions";

export interface MarkerBridgeProps {
  /** null while no scene is shown as text, as is its id. */
  readonly editor: Editor | null;
  readonly docId: string | null;
}

/** Ties the notes of the project to the text of the open scene. It shows only the card of the open note. */
export function NotesBridge({ editor, docId }: MarkerBridgeProps) {
  const controller = useController();
  const { notes, consumeNoteFocus } = controller;
  const openId = useProject((state) => state.openNoteId);
  const request = useProject((state) => state.noteFocus);

  useMarkerActions(editor, docId, {
    attribute: "data-note-id",
    letter: "n",
    menuText: t("notes.menu.add"),
    onMake: (text, scene, at) => void addNoteAt(controller, text, scene, at),
    onOpen: notes.openNote,
  });

  useEffect(() => {
    if (!request || request.nodeId !== docId || !editor || editor.isDestroyed) return;
    const { noteId } = request;
    // A text that has just opened settles on its place in the next frame, and the card opens under the marker.
    if (goToMarker(editor, markerPosition(editor, noteId))) requestAnimationFrame(() => notes.openNote(noteId));
    consumeNoteFocus();
  }, [editor, docId, request, notes, consumeNoteFocus]);

  return editor && openId !== null && <NoteEditor key={openId} editor={editor} noteId={openId} />;
}

/** The note is saved first: a marker never points to nothing. */
async function addNoteAt({ notes }: ProjectController, editor: Editor, docId: string, at: number): Promise<void> {
  const place = followPlace(editor, at);
  const note = await notes.addNote(docId);
  const now = place();
  if (note && insertMarker(editor, note.id, now)) notes.openNote(note.id);
}
