/*
 * Draws a folder's cards and lets the author select, open, reorder and add to them. The filtered
 * list is computed once per change of its inputs, then cut to what is drawn now. The grid listens
 * for all its cards and finds the node from the card around the event's target. Dragging and Alt
 * with an arrow key both end in move, which hands the new place to the controller.
 */
import { type Binder, type BinderNode, bookColorOf, resolveDrop, totalWords } from "@marlevo/core";
import { EmptyText, Grid, rememberFocus } from "@marlevo/kit";
import { type DragEvent, type KeyboardEvent, type MouseEvent, useDeferredValue, useMemo, useState } from "react";
import { flushSync } from "react-dom";
import { useNodeDrag } from "../../components/useNodeDrag";
import { t } from "../../i18n/t";
import { useController, useProject } from "../../state/useProject";
import { CorkCard } from "./CorkCard";
import { useStatuses } from "./StatusSelect";
import { type CorkFiltersState, onlyWanted } from "./useCorkFilters";
import { useOpenCard } from "./useOpenCard";

export interface CardGridProps {
  readonly binder: Binder;
  readonly folder: BinderNode;
  /** All of the folder, also those that the filters hide. */
  readonly cards: readonly BinderNode[];
  readonly filters: CorkFiltersState;
}

/** They fill the view while thousands follow. */
const FIRST_CARDS = 24;
/** No novel has so many in one folder, and tens of thousands are more than a page can hold. */
const CARDS_AT_ONCE = 3000;

/** The cards of a folder. They are put in order by mouse and by key. */
export function CardGrid({ binder, folder, cards, filters }: CardGridProps) {
  const controller = useController();
  const selectedId = useProject((state) => state.selectedId);
  const statuses = useStatuses();
  const open = useOpenCard(filters.clear);

  // A card that is dragged over others draws the grid again each time, and this takes the longest.
  const shown = useMemo(() => {
    // Numbers come from the unfiltered order: if only the first and third card are wanted, they
    // still show 1 and 3.
    const numbers = new Map(cards.map((node, place) => [node, place + 1]));
    return onlyWanted(cards, filters.wanted).map((node) => ({
      node,
      number: numbers.get(node) ?? 0,
      book: bookColorOf(binder, node.id),
      words: totalWords(binder, node.id).words,
    }));
  }, [binder, cards, filters.wanted]);

  // With 7000 cards, 3000 are shown and the button offers the other 4000; each press raises the
  // limit by 3000.
  const [most, setMost] = useState(CARDS_AT_ONCE);
  const length = Math.min(shown.length, most);
  // The first render draws at most 24 cards and React follows with the rest in the background. The
  // lower bound helps when the list grows from 5 to 2000: 24 are drawn at once, while the deferred
  // value is still 5.
  const drawnCount = Math.max(FIRST_CARDS, useDeferredValue(length, Math.min(length, FIRST_CARDS)));

  const { draggedId, target, dragHandlers } = useNodeDrag({
    elementAround: cardAround,
    nodeOf,
    placeFor,
    onDrop: move,
  });

  function nodeOf(card: HTMLElement): BinderNode | undefined {
    return cards.find(({ id }) => id === card.dataset.nodeId);
  }

  function nodeAround(eventTarget: EventTarget): BinderNode | undefined {
    const card = cardAround(eventTarget);
    return card ? nodeOf(card) : undefined;
  }

  // The drop is told relative to another card; resolveDrop turns it into the parent and index that
  // the controller takes.
  function move(id: string, targetId: string, zone: "before" | "after"): void {
    const { parentId, index } = resolveDrop(binder, id, targetId, zone);
    controller.move(id, parentId, index);
  }

  function onClick({ target: pressed }: MouseEvent): void {
    const node = nodeAround(pressed);
    // A single click on a folder's card selects nothing; folders react to the double click.
    if (node?.kind === "text") void controller.select(node.id);
  }

  function onDoubleClick({ target: pressed }: MouseEvent): void {
    const node = nodeAround(pressed);
    // Two quick clicks on a button or a select are meant for that control, not for the card.
    if (node && !isControl(pressed)) open(node);
  }

  function onKeyDown(event: KeyboardEvent): void {
    const step = event.key === "ArrowLeft" ? -1 : event.key === "ArrowRight" ? 1 : 0;
    const node = nodeAround(event.target);
    if (step === 0 || !event.altKey || !node || isTextBox(event.target)) return;
    // This comes before the search for a neighbour, so that at either end of the row Alt with an
    // arrow does not fall back to the browser's own action, such as going back.
    event.preventDefault();
    // The neighbour is taken from all cards, so one press may pass a card that the filters hide.
    // Before the first and after the last there is none.
    const neighbour = cards[cards.indexOf(node) + step];
    if (!neighbour) return;
    const { takeBack } = rememberFocus(); // a card that changes its place on the page loses the keyboard
    // The page must have its new order before the focus is given back and the card scrolled into
    // view, so React may not put the update off.
    flushSync(() => move(node.id, neighbour.id, step < 0 ? "before" : "after"));
    takeBack();
    cardAround(event.target)?.scrollIntoView({ block: "nearest" });
  }

  function addScene({ currentTarget: button }: MouseEvent): void {
    // Drawn at once, so that the button already stands behind the new card when it is scrolled to.
    flushSync(() => {
      controller.addNode("text", folder.id);
      controller.startRename(null);
    });
    button.scrollIntoView({ block: "nearest" }); // the new card has taken its place
  }

  // The message appears only if filters hide every card; an empty folder shows just the button for
  // a new scene.
  return (
    <>
      {cards.length > 0 && shown.length === 0 && <EmptyText>{t("cork.noMatches")}</EmptyText>}
      <Grid
        of="cards"
        aria-label={t("cork.cards")}
        onClick={onClick}
        onDoubleClick={onDoubleClick}
        onKeyDown={onKeyDown}
        {...dragHandlers}
      >
        {shown.slice(0, drawnCount).map(({ node, ...facts }) => (
          <CorkCard
            key={node.id}
            {...facts}
            node={node}
            statuses={statuses}
            isSelected={node.id === selectedId}
            isDragged={node.id === draggedId}
            drop={node.id === target?.id ? target.zone : undefined}
            onOpen={open}
          />
        ))}
        {shown.length > most && (
          <li>
            <button type="button" className="mlv-cork__new" onClick={() => setMost(most + CARDS_AT_ONCE)}>
              {t("cork.more", { count: shown.length - most })}
            </button>
          </li>
        )}
        <li>
          <button type="button" className="mlv-cork__new" onClick={addScene} onKeyDown={pressOnce}>
            {t("binder.newScene")}
          </button>
        </li>
      </Grid>
    </>
  );
}

/** Enter that is held presses a button again and again. */
function pressOnce(press: KeyboardEvent): void {
  // The first press has repeat unset and goes through; cancelling the later ones stops their
  // clicks, so a held key adds one scene.
  if (press.repeat) press.preventDefault();
}

function cardAround(target: EventTarget): HTMLElement | null {
  // Null for the gaps between cards and for the buttons at the end of the grid, which makes the
  // handlers ignore them.
  return target instanceof Element ? target.closest<HTMLElement>(".mlv-cork__article") : null;
}

function isTextBox(target: EventTarget): boolean {
  return target instanceof Element && target.matches("input, textarea");
}

function isControl(target: EventTarget): boolean {
  // Looks upwards too, since a press can land on something inside the button.
  return target instanceof Element && target.closest("select, .mlv-button") !== null;
}

function placeFor({ clientX }: DragEvent, card: HTMLElement, { id }: BinderNode) {
  const { left, width } = card.getBoundingClientRect();
  // The middle counts as after: on a card from 100 to 300, a pointer at 199 means before and one
  // at 200 means after.
  return { id, zone: clientX < left + width / 2 ? ("before" as const) : ("after" as const) };
}
