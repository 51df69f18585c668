import { type Bookmark, isDeleted, MAX_BOOKMARK_NAME } from "@marlevo/core";
import { Button, Links, TextInput, useDraft } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { removeBookmarkMarker } from "../../../editor/markers";
import { t } from "../../../i18n/t";
import { useKeptOpen } from "../../../state/useKeptOpen";
import { useController, useProject } from "../../../state/useProject";
import { MarkerCard } from "./MarkerCard";

export interface BookmarkCardProps {
  readonly editor: Editor;
  readonly bookmarkId: string;
}

/** The card in which a bookmark gets its name. */
export function BookmarkCard({ editor, bookmarkId }: BookmarkCardProps) {
  const bookmark = useProject(({ bookmarks }) => bookmarks.find(({ id }) => id === bookmarkId));
  return bookmark && !isDeleted(bookmark) ? <Card editor={editor} bookmark={bookmark} /> : null;
}

function Card({ editor, bookmark: { id, name } }: { readonly editor: Editor; readonly bookmark: Bookmark }) {
  const { renameBookmark, deleteBookmark, openBookmark } = useController().bookmarks;
  useKeptOpen("bookmarks", id);
  const draft = useDraft<HTMLInputElement>(name, (typed, before) => void renameBookmark(id, typed, before));

  function close(): void {
    openBookmark(null);
    editor.view.focus();
  }

  function remove(): void {
    removeBookmarkMarker(editor, id);
    void deleteBookmark(id);
    editor.view.focus();
  }

  return (
    <MarkerCard label={t("bookmarks.card.label")} editor={editor} attribute="data-bookmark-id" id={id} onClose={close}>
      <TextInput
        own
        autoFocus
        maxLength={MAX_BOOKMARK_NAME}
        aria-label={t("bookmarks.card.name")}
        placeholder={t("bookmarks.card.placeholder")}
        onFocus={(event) => event.currentTarget.select()}
        onKeyDown={(event) => {
          if (event.key !== "Enter" || event.nativeEvent.isComposing) return;
          event.preventDefault(); // or the text, which has the keyboard by then, would get a new line
          close();
        }}
        {...draft}
      />
      <Links>
        <Button kind="link" onClick={remove}>
          {t("bookmarks.card.delete")}
        </Button>
        <Button kind="link" onClick={close}>
          {t("bookmarks.card.close")}
        </Button>
      </Links>
    </MarkerCard>
  );
}
