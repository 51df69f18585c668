import type { Editor } from "@tiptap/core";
import { insertBookmarkMarker, suggestedNameAt } from "../../../editor/markers";
import type { BookmarksStore } from "../../../state/projectController";

/** Marks a place, by itself the caret, and opens the card in which the author may give it another name. */
export function placeBookmark(
  { addBookmark }: BookmarksStore,
  editor: Editor,
  docId: string,
  at = editor.state.selection.to,
): void {
  insertBookmarkMarker(editor, addBookmark(docId, suggestedNameAt(editor, at)).id, at);
}
