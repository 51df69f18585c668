import { LineButton, SideColumn, takeFreeKeyboard } from "@marlevo/kit";
import { markReturnSpot } from "../../editor/returnSpot";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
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
  const isNewBook = useProject((state) => !state.manifest?.binder.some((node) => node.kind === "text"));
  const { lastRowId, onFocus } = useLastRow();

  function replaceInBook(): void {
    markReturnSpot(controller);
    controller.replacer.open();
  }

  function add(kind: "folder" | "text"): void {
    const { manifest } = controller.store.getState();
    controller.addNode(kind, placeForNew(manifest?.binder ?? [], kind, lastRowId.current));
  }

  return (
    <SideColumn side="left" aria-label={t("binder.label")} onFocus={onFocus}>
      <SearchBox />
      <div className="mlv-binder__links">
        <LineButton onClick={replaceInBook}>{t("replace.open")}</LineButton>
      </div>
      <SearchResults />
      <BinderTree hidden={isSearching} />
      <div className="mlv-binder__foot" hidden={isSearching}>
        <LineButton ref={isNewBook ? takeFreeKeyboard : undefined} onClick={() => add("text")}>
          {t("binder.newScene")}
        </LineButton>
        <LineButton onClick={() => add("folder")}>{t("binder.newFolder")}</LineButton>
        <LineButton onClick={controller.importer.open}>{t("import.entry")}</LineButton>
      </div>
    </SideColumn>
  );
}
