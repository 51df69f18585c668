import { useEffect } from "react";
import { bookmarkPosition, goToMarker } from "../../../editor/markers";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { BookmarkCard } from "./BookmarkCard";
import type { MarkerBridgeProps } from "./NotesBridge";
import { placeBookmark } from "./placeBookmark";
import { useMarkerActions } from "./useMarkerActions";

/** Ties the bookmarks of the project to the text of the open scene. It shows only the card of the open bookmark. */
export function BookmarksBridge({ editor, docId }: MarkerBridgeProps) {
  const { bookmarks, consumeBookmarkFocus } = useController();
  const openId = useProject((state) => state.openBookmarkId);
  const request = useProject((state) => state.bookmarkFocus);

  useMarkerActions(editor, docId, {
    attribute: "data-bookmark-id",
    letter: "b",
    menuText: t("bookmarks.menu.place"),
    onMake: (text, scene, at) => placeBookmark(bookmarks, text, scene, at),
    onOpen: bookmarks.openBookmark,
  });

  useEffect(() => {
    if (!request || request.nodeId !== docId || !editor || editor.isDestroyed) return;
    goToMarker(editor, bookmarkPosition(editor, request.bookmarkId));
    consumeBookmarkFocus();
  }, [editor, docId, request, consumeBookmarkFocus]);

  return editor && openId !== null && <BookmarkCard key={openId} editor={editor} bookmarkId={openId} />;
}
