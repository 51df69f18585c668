import type { Editor } from "@tiptap/core";
import { insertBookmarkMarker, suggestedNameAt } from "../../../editor/markers";
import type { BookmarksStore } from "../../../state/projectController";
import { pin } from "./pin";

/** Marks a place, by itself the caret, and opens the card in which the author may give it another name. */
export async function placeBookmark(
  { addBookmark }: BookmarksStore,
  editor: Editor,
  docId: string,
  at = editor.state.selection.to,
): Promise<void> {
  const name = suggestedNameAt(editor, at);
  await pin(editor, at, () => addBookmark(docId, name), insertBookmarkMarker);
}
