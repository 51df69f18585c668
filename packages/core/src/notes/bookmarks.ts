import { createMeta } from "../record/entityMeta";
import type { SceneContent } from "../scene/sceneContent";
import { cleanLine } from "../text/cleanLine";
import { anchorTo, reanchored, recordsOfDocs } from "./anchored";
import { bookmarkIdsIn } from "./markers";
import type { Bookmark } from "./note";

export const MAX_BOOKMARK_NAME = 80;

export function newBookmark(docId: string, name = "", now = new Date()): Bookmark {
  return { ...createMeta(now), rev: 0, name: cleanBookmarkName(name), anchor: anchorTo(docId) };
}

export function cleanBookmarkName(name: string): string {
  return cleanLine(name, MAX_BOOKMARK_NAME);
}

/** Oldest first. */
export function bookmarksOfDocs(bookmarks: readonly Bookmark[], docIds: ReadonlySet<string>): readonly Bookmark[] {
  return recordsOfDocs(bookmarks, docIds);
}

/** After a split: the bookmarks that now belong to this text, to be saved. */
export function reanchorBookmarks(
  bookmarks: readonly Bookmark[],
  docId: string,
  content: SceneContent,
): readonly Bookmark[] {
  return reanchored(bookmarks, docId, bookmarkIdsIn(content));
}

/** A bookmark is named after the words that follow it. */
export function suggestBookmarkName(textAfterCursor: string, words = 6): string {
  const all = cleanLine(textAfterCursor).split(" ");
  return cleanBookmarkName(all.slice(0, words).join(" ") + (all.length > words ? "…" : ""));
}
