/*
 * Lists the bookmarks of the whole project or of the scene and lets the author jump to one.
 * useMarkerList turns the editor and the chosen scope into document ids, plus helpers that give a
 * bookmark its title and tell whether its place is lost. bookmarksOfDocs narrows the project's
 * bookmarks to those ids, and drawBookmark turns each one into a row of the JumpList.
 */
import { type Bookmark, bookmarksOfDocs, type NoteScope } from "@marlevo/core";
import { Button, EmptyText, PanelSection, Select } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useMemo, useState } from "react";
import { bookmarkIdsOfDoc } from "../../../editor/markers";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { Jump, JumpList } from "./JumpList";
import { useMarkerList } from "./useMarkerList";

/**
 * Each value is also the end of a translation key, so a new scope needs a text under
 * bookmarks.panel as well.
 */
const SCOPES = ["project", "scene"] as const satisfies readonly NoteScope[];

/** The places of the book that the author wants to come back to. */
export function BookmarksPanel({ editor }: { readonly editor: Editor | null }) {
  const { focusBookmark, bookmarks: store } = useController();
  const bookmarks = useProject((state) => state.bookmarks);
  const [scope, setScope] = useState<(typeof SCOPES)[number]>("project");
  const { docIds, titleOf, isOrphan } = useMarkerList(editor, scope, bookmarkIdsOfDoc);
  const shown = useMemo(() => bookmarksOfDocs(bookmarks, docIds), [bookmarks, docIds]);

  // A lost bookmark has no place to go to: its jump is undefined, which disables the row, and only
  // then is the link to delete it offered.
  function drawBookmark(bookmark: Bookmark) {
    const isLost = isOrphan(bookmark);
    const name = bookmark.name || t("bookmarks.panel.unnamed");
    return (
      <Jump
        facts={[titleOf(bookmark), isLost && t("bookmarks.panel.orphan")]}
        onJump={isLost ? undefined : () => void focusBookmark(bookmark)}
        actions={
          isLost && (
            <Button kind="link" onClick={() => void store.deleteBookmark(bookmark.id)}>
              {t("bookmarks.card.delete")}
            </Button>
          )
        }
      >
        <span className="mlv-own mlv-cut" title={name}>
          {name}
        </span>
      </Jump>
    );
  }

  return (
    <PanelSection
      title={t("bookmarks.panel.title")}
      controls={
        <Select
          quiet
          label={t("bookmarks.panel.scope")}
          value={scope}
          options={SCOPES.map((value) => ({ value, text: t(`bookmarks.panel.${value}`) }))}
          onChange={setScope}
        />
      }
    >
      {shown.length > 0 ? (
        <JumpList items={shown}>{drawBookmark}</JumpList>
      ) : (
        <EmptyText>{t("bookmarks.panel.empty")}</EmptyText>
      )}
    </PanelSection>
  );
}
