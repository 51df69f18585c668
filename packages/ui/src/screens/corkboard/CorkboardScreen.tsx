/*
 * Decides which folder is shown and draws its head and one of two views of it. The folder follows
 * from the binder, the choice in the workspace and the node at hand; its direct children become
 * the cards. The filters are taken once here and handed to the head's controls and to the view, so
 * both go by the same choice. Outline steps by key are handled for the whole window.
 */
import { type Binder, corkChildren, corkContainers, makeLocator } from "@marlevo/core";
import { EmptyText, isInDialog, isInTextBox, Screen, takeFreeKeyboard, useWindowKeys } from "@marlevo/kit";
import { useLayoutEffect, useMemo, useRef } from "react";
import { stepKey } from "../../components/stepKey";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { nodeAtHand } from "../../state/writingPositions";
import { CardGrid } from "./CardGrid";
import { CorkFilters } from "./CorkFilters";
import { CorkHead } from "./CorkHead";
import "./CorkboardScreen.css";
import { OutlineTable } from "./OutlineTable";
import { useCorkFilters, wantsAll } from "./useCorkFilters";

/**
 * One list for every render. A fresh empty one each time would count as a new binder and make the
 * memos below work again.
 */
const NOTHING: Binder = [];

/** One folder of the book at a time, as a board of index cards or as the outline of all that lies below it. */
export function CorkboardScreen() {
  const binder = useProject((state) => state.manifest?.binder) ?? NOTHING;
  const projectId = useProject((state) => state.manifest?.id) ?? "";
  const selectedId = useProject((state) => state.selectedId);
  const { corkFolderId, corkView } = useWorkspace();
  const filters = useCorkFilters();
  const screen = useRef<HTMLElement>(null);
  const { stepOutline } = useController();
  useWindowKeys("middle", (press) => {
    const way = stepKey(press);
    // Leaves alone a key that something else has already handled, and those pressed in a text box
    // or a dialog, where they have a meaning of their own.
    if (!way || press.defaultPrevented || isInTextBox(press) || isInDialog(press)) return;
    press.preventDefault();
    stepOutline(way);
  });

  const containers = useMemo(() => corkContainers(binder), [binder]);
  const nodeWith = makeLocator(binder);
  const parentId = useMemo(() => nodeAtHand(binder, projectId, selectedId)?.parentId, [binder, projectId, selectedId]);
  // The folder chosen in the workspace comes first, then the one around the node at hand. An id
  // that is no longer among the containers is passed over, so a removed folder leads to the next
  // candidate and at last to the first container.
  const chosen = [corkFolderId, parentId].find((id) => containers.some((each) => each.id === id));
  const folder = nodeWith(chosen ?? containers[0]?.id ?? "")?.node;

  // biome-ignore lint/correctness/useExhaustiveDependencies: another folder starts at its top, without the button that led to it
  useLayoutEffect(() => {
    // A layout effect runs before the browser paints, so the new folder is not seen for a moment
    // at the old scroll position.
    screen.current?.scrollTo(0, 0);
    takeFreeKeyboard(screen.current);
  }, [folder?.id]);

  // Stands below all hooks, which must run in the same order on every render.
  if (!folder) return null;
  // Not filtered yet. So an empty folder can be told from one whose cards are all hidden, and the
  // filters stay in sight in the latter.
  const cards = corkChildren(binder, folder.id);
  return (
    <Screen ref={screen} aria-label={t("modes.corkboard")}>
      <CorkHead
        folder={folder}
        containers={containers}
        filters={cards.length > 0 && <CorkFilters cards={cards} filters={filters} />}
        isFiltered={cards.length > 0 && !wantsAll(filters.wanted)}
      />
      {cards.length === 0 && <EmptyText>{t("cork.empty")}</EmptyText>}
      {corkView === "cards" ? (
        <CardGrid binder={binder} folder={folder} cards={cards} filters={filters} />
      ) : (
        cards.length > 0 && <OutlineTable binder={binder} folder={folder} filters={filters} />
      )}
    </Screen>
  );
}
