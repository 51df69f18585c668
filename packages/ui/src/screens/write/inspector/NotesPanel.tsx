/*
 * Lists notes by scope and by state, each row with a jump to its place and links to act on it. The
 * scope goes through useMarkerList, which yields the document ids and the orphan check;
 * notesOfDocs and then filterNotes reduce the project's notes to those shown. Scope and filter are
 * local state and start at the open notes of the scene.
 */
import { cutTo, filterNotes, type Note, type NoteFilter, type NoteScope, notesOfDocs } from "@marlevo/core";
import { Button, EmptyText, PanelSection, Select } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useMemo, useState } from "react";
import { noteIdsOfDoc } from "../../../editor/markers";
import { t } from "../../../i18n/t";
import { useController, useProject } from "../../../state/useProject";
import { Jump, JumpList } from "./JumpList";
import { useMarkerList } from "./useMarkerList";

/**
 * The values of both lists double as the ends of translation keys under notes.panel, so adding one
 * means adding its text too.
 */
const SCOPES = ["scene", "chapter", "project"] as const satisfies readonly NoteScope[];
const FILTERS = ["open", "resolved", "all"] as const satisfies readonly NoteFilter[];
const PREVIEW_LENGTH = 90;

/** The notes of the scene, its chapter or the whole book, each with the way to its place. */
export function NotesPanel({ editor }: { readonly editor: Editor | null }) {
  const { focusNote, notes: store } = useController();
  const notes = useProject((state) => state.notes);
  const [scope, setScope] = useState<NoteScope>("scene");
  const [filter, setFilter] = useState<NoteFilter>("open");
  const { docIds, titleOf, isOrphan } = useMarkerList(editor, scope, noteIdsOfDoc);
  // Worked out again only when the notes, the document ids or the filter change, not on every
  // render.
  const shown = useMemo(() => filterNotes(notesOfDocs(notes, docIds), filter), [notes, docIds, filter]);

  // Unlike a lost bookmark, a lost note can still be pressed: it is opened through the store,
  // since there is no place in the text to focus. It also gets a link to delete it. The scene's
  // title is left out in scene scope, where it would be the same on each row.
  function drawNote(note: Note) {
    const { id, text, resolved } = note;
    const isLost = isOrphan(note);
    return (
      <Jump
        facts={[
          scope !== "scene" && titleOf(note),
          isLost && t("notes.panel.orphan"),
          resolved && t("notes.panel.resolvedBadge"),
        ]}
        onJump={() => (isLost ? store.openNote(id) : void focusNote(note))}
        actions={
          <>
            <Button kind="link" onClick={() => void store.updateNote(id, { resolved: !resolved })}>
              {t(resolved ? "notes.card.reopen" : "notes.card.resolve")}
            </Button>
            {isLost && (
              <Button kind="link" onClick={() => void store.deleteNote(id)}>
                {t("notes.card.delete")}
              </Button>
            )}
          </>
        }
      >
        <span className="mlv-snippet">{previewOf(text) || t("notes.panel.blank")}</span>
      </Jump>
    );
  }

  return (
    <PanelSection
      title={t("notes.panel.title")}
      controls={
        <>
          <Select
            quiet
            label={t("notes.panel.scope")}
            value={scope}
            options={SCOPES.map((value) => ({ value, text: t(`notes.panel.${value}`) }))}
            onChange={setScope}
          />
          <Select
            quiet
            label={t("notes.panel.filter")}
            value={filter}
            options={FILTERS.map((value) => ({ value, text: t(`notes.panel.${value}`) }))}
            onChange={setFilter}
          />
        </>
      }
    >
      {shown.length > 0 ? (
        <JumpList items={shown}>{drawNote}</JumpList>
      ) : (
        <EmptyText>{t("notes.panel.empty")}</EmptyText>
      )}
    </PanelSection>
  );
}

/**
 * A text of exactly 90 characters stays whole; one of 91 goes through cutTo and gets an ellipsis.
 * An empty text comes back empty, and the row then shows the wording for a blank note.
 */
function previewOf(text: string): string {
  return text.length > PREVIEW_LENGTH ? `${cutTo(text, PREVIEW_LENGTH)}…` : text;
}
