/*
 * Lays out the side column: the search box, the links, the results or the outline, and at the foot
 * the buttons that add to the book. The search in the project state decides which part shows. The
 * tree and the foot are hidden during a search and stay mounted, so what the tree holds in its
 * refs outlives it. The row last used, known from useLastRow, is what the place of a new node or
 * ficha is worked out from.
 */
import { pendingCount } from "@marlevo/core";
import { LineButton, More, SideColumn, takeFreeKeyboard, useNarrowWindow, useSmallWindow } from "@marlevo/kit";
import { type ComponentProps, useState } from "react";
import { markReturnSpot } from "../../editor/returnSpot";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { FichaDialog } from "../FichaDialog";
import { SearchBox } from "../search/SearchBox";
import { SearchResults } from "../search/SearchResults";
import "./Binder.css";
import { BinderTree } from "./BinderTree";
import { placeForNew } from "./placeForNew";
import { useLastRow } from "./useLastRow";

/** The column with the outline of the book. What the search finds takes the place of the outline. */
export function Binder() {
  const controller = useController();
  const isSearching = useProject((state) => state.search !== null);
  // Holds as well while there is no manifest yet, because the optional chain then gives undefined.
  const isNewBook = useProject((state) => !state.manifest?.binder.some((node) => node.kind === "text"));
  // Null means closed. The id sits in an object because it may itself be undefined while the
  // dialog is open.
  const [newFicha, setNewFicha] = useState<{ readonly nearId: string | undefined } | null>(null);
  const { lastRowId, onFocus } = useLastRow();
  const isSmall = useSmallWindow();
  const isOpen = useWorkspace((state) => state.outlineOpen);
  // In a wide window the column counts as in sight whatever outlineOpen says; the flag matters in
  // a narrow one.
  const isInSight = !useNarrowWindow() || isOpen;

  function replaceInBook(): void {
    markReturnSpot(controller);
    controller.replacer.open();
  }

  function add(kind: "folder" | "text"): void {
    // Read at the moment of the click, so the column need not be drawn again whenever the manifest
    // changes.
    const { manifest } = controller.store.getState();
    controller.addNode(kind, placeForNew(manifest?.binder ?? [], kind, lastRowId()));
  }

  /** A double click makes one, and leaves the keyboard in its name. */
  const adds = (kind: "folder" | "text"): ComponentProps<"button"> => ({
    // The first click has put the keyboard in the name field by now; the second press would by
    // default take the focus to the button.
    onMouseDown: (press) => press.detail > 1 && press.preventDefault(),
    // The detail is 0 for a press of a key and 1 for a first click, and both add. The second click
    // of a double one comes with 2 and adds nothing.
    onClick: ({ detail }) => detail < 2 && add(kind),
  });

  const links = (
    <>
      <LineButton onClick={replaceInBook}>{t("replace.open")}</LineButton>
      <GlossaryButton />
    </>
  );
  // Shown under More in a small window and at the foot otherwise, and in neither place during a
  // search.
  const bringers = (
    <>
      <LineButton onClick={controller.importer.open}>{t("import.entry")}</LineButton>
      <LineButton onClick={() => setNewFicha({ nearId: lastRowId() })}>{t("ficha.open")}</LineButton>
    </>
  );

  return (
    <SideColumn side="left" aria-label={t("binder.label")} tabIndex={-1} onFocus={onFocus}>
      <SearchBox />
      {isSmall ? (
        <div className="mlv-binder__more">
          <More text={t("app.more")}>
            {links}
            {!isSearching && bringers}
          </More>
        </div>
      ) : (
        <div className="mlv-binder__links">{links}</div>
      )}
      <SearchResults />
      <BinderTree hidden={isSearching} />
      <div className="mlv-binder__foot" hidden={isSearching}>
        <LineButton ref={isNewBook && isInSight ? takeFreeKeyboard : undefined} {...adds("text")}>
          {t("binder.newScene")}
        </LineButton>
        <LineButton {...adds("folder")}>{t("binder.newFolder")}</LineButton>
        {!isSmall && bringers}
      </div>
      {newFicha && <FichaDialog {...newFicha} onClose={() => setNewFicha(null)} />}
    </SideColumn>
  );
}

/** Opens the glossary in place of the text, and closes it again. */
function GlossaryButton() {
  const { glossary } = useController();
  const count = pendingCount(useProject((state) => state.glossary));
  const isOpen = useProject((state) => state.glossaryView !== null);
  return (
    <LineButton current={isOpen} onClick={() => (isOpen ? glossary.closeView() : glossary.openView())}>
      {count > 0 ? t("glossary.row.pending", { count }) : t("glossary.row.plain")}
    </LineButton>
  );
}
