import { cleanBookmarkName, joinSentences, newBookmark, reanchorBookmarks } from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import type { Reanchor } from "../project/movedMarkers";
import type { BookmarksStore } from "../projectController";
import { createRecords } from "./records";

export function createBookmarks({ host, get, set, fail, showSaveStates, unsaved }: ControllerDeps) {
  const records = createRecords({
    kind: "bookmarks",
    get: () => get().bookmarks,
    set: (bookmarks) => set({ bookmarks }),
    list: host.listBookmarks,
    save: host.saveBookmark,
    tellLoadFailed: (error) => fail("notice.bookmarkLoadFailed", error),
    tellSaveFailed: (error) => fail("notice.bookmarkSaveFailed", error),
    showSaveStates,
    unsaved,
  });

  const operations: BookmarksStore = {
    addBookmark(docId, name) {
      const bookmark = records.begin(newBookmark(docId, name));
      set({ openBookmarkId: bookmark.id });
      return bookmark;
    },
    renameBookmark: (id, typed, before = records.findLive(id)?.name ?? "") =>
      records.change(id, (bookmark) => {
        const name = cleanBookmarkName(joinSentences(before, typed, bookmark.name));
        return name === bookmark.name ? bookmark : { ...bookmark, name };
      }),
    async deleteBookmark(id) {
      if (get().openBookmarkId === id) set({ openBookmarkId: null });
      await records.remove(id);
    },
    openBookmark: (openBookmarkId) => set({ openBookmarkId }),
  };

  const reanchor: Reanchor = async (docId, content, staying) => {
    for (const { id, anchor } of reanchorBookmarks(get().bookmarks, docId, content)) {
      if (staying?.has(id)) continue;
      await records.change(id, (bookmark) => ({ ...bookmark, anchor }));
    }
  };

  return { operations, records, reanchor };
}
