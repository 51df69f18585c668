/*
 * Lays out the writing screen and passes the open editor to the parts that work on it. The state
 * of the workspace and the glossary becomes classes on the columns, so switching a panel is a
 * matter of style while the children here stay mounted. The editor is registered further down, by
 * ScenePage, and comes back up through useWriteEditor, which TextColumn and Markers each call for
 * themselves. Both must therefore cope with having no editor yet.
 */
import { Columns, classes, PageColumn, useSmallWindow } from "@marlevo/kit";
import { type ComponentProps, useRef } from "react";
import { Binder } from "../../components/binder/Binder";
import { NameNotice } from "../../components/language/NameNotice";
import { FindBar } from "../../editor/FindBar";
import { ReturnChip } from "../../editor/ReturnChip";
import { useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { useWriteEditor } from "../../state/writeFocus";
import { FormatToolbar } from "./FormatToolbar";
import { GlossaryBridge } from "./glossary/GlossaryBridge";
import { Inspector } from "./inspector/Inspector";
import { BookmarksBridge } from "./markers/BookmarksBridge";
import { NotesBridge } from "./markers/NotesBridge";
import { ScenePage } from "./ScenePage";
import { SplitDialog } from "./SplitDialog";
import { useFindBar } from "./useFindBar";
import { useFindRequest } from "./useFindRequest";
import { useKeyboardStays } from "./useKeyboardStays";
import { useOneColumn } from "./useOneColumn";
import { useParagraphLook } from "./useParagraphLook";
import { useTextStaysPut } from "./useTextStaysPut";
import { WriteStatus } from "./WriteStatus";
import "./WriteScreen.css";

/**
 * Where the novelist spends the day. Nothing here follows the text being typed but the toolbar and the status bar,
 * and those are drawn again only when what they say changes.
 */
export function WriteScreen() {
  const immersive = useWorkspace((state) => state.immersive);
  const inspectorOpen = useWorkspace((state) => state.inspectorOpen);
  const outlineOpen = useWorkspace((state) => state.outlineOpen);
  const isGlossaryOpen = useProject((state) => state.glossaryView !== null);
  const columns = useRef<HTMLElement>(null);
  // Becomes the onFocus of the text column. Focus events bubble in React, so focus on anything
  // inside that column calls it.
  const showPage = useOneColumn(columns);
  return (
    <Columns
      ref={columns}
      className={classes(
        "mlv-write",
        immersive && "mlv-write--immersive",
        inspectorOpen && "mlv-write--panel",
        outlineOpen && "mlv-write--outline",
        isGlossaryOpen && "mlv-write--glossary",
      )}
    >
      <Binder />
      <TextColumn onFocus={showPage} />
      <Inspector />
      <Markers />
      <SplitDialog />
    </Columns>
  );
}

/** The words of the glossary, the notes and the bookmarks in the open text. */
function Markers() {
  // Followed here and not in WriteScreen, so that a new editor draws these bridges again without
  // the whole screen.
  const editor = useWriteEditor();
  // The three bridges get the same editor and id, with null while no text is open.
  const docId = useProject((state) => state.editing?.nodeId) ?? null;
  return (
    <>
      <GlossaryBridge editor={editor} docId={docId} />
      <NotesBridge editor={editor} docId={docId} />
      <BookmarksBridge editor={editor} docId={docId} />
    </>
  );
}

function TextColumn({ onFocus }: Pick<ComponentProps<"section">, "onFocus">) {
  const editor = useWriteEditor();
  const findBar = useFindBar(editor);
  // Used twice: as the style of the page, and by useTextStaysPut, which gets it with the page and
  // the editor so that a change of look reaches it too.
  const look = useParagraphLook();
  // Marks the page as busy for assistive technology. The same flag keeps ScenePage from typing
  // early words into the text.
  const isLocked = useProject((state) => state.editing?.isLocked);
  const page = useRef<HTMLDivElement>(null);
  // Called without an editor as well, since hooks may not be skipped. They have to accept that
  // there is no text.
  useFindRequest(editor);
  useKeyboardStays(editor);
  useTextStaysPut(page, editor, look);
  // True in effect only with both a text and a request to find something. In a small window the
  // find bar then takes the place of the toolbar; in a larger one both show.
  const isFinding = editor && findBar.request;
  const isSmall = useSmallWindow();

  return (
    <PageColumn onFocus={onFocus}>
      {!(isFinding && isSmall) && <FormatToolbar editor={editor} onFind={findBar.open} />}
      {editor && findBar.request && (
        <FindBar
          key={findBar.request.loadKey}
          editor={editor}
          query={findBar.request.query}
          onQuery={findBar.setQuery}
          isAskedFor={findBar.request.isNew}
          onKeyboard={findBar.tookKeyboard}
          onClose={findBar.close}
        />
      )}
      <ReturnChip />
      <div ref={page} className="mlv-write__page" style={look} aria-busy={isLocked}>
        <ScenePage />
      </div>
      <NameNotice editor={editor} />
      <WriteStatus />
    </PageColumn>
  );
}
