import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { goToMarker, insertMarker, markerPosition } from "../../../editor/markers";
import { t } from "../../../i18n/t";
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
  const { notes, consumeNoteFocus } = useController();
  const openId = useProject((state) => state.openNoteId);
  const request = useProject((state) => state.noteFocus);

  useMarkerActions(editor, docId, {
    attribute: "data-note-id",
    letter: "n",
    menuText: t("notes.menu.add"),
    // Not once the disk has it: on a slow one the author may have gone on to another scene, and the place would be lost.
    onMake: (text, scene, at) => insertMarker(text, notes.addNote(scene).id, at),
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
