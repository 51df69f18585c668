/*
 * Shows the master pages as rows of buttons and, below them, a scrolling grid of page thumbnails.
 * The grid works out the place of each spread from its index and a fixed row height, so it can
 * draw just the rows that useRowsInSight reports. When the active page changes, its row is
 * scrolled into view, and that scrolling in turn brings its thumbnails into being. Pages count
 * from 0 throughout and become numbers from 1 only in labels.
 */
import type { LayoutMaster, SizeMm } from "@marlevo/core";
import { IconButton, moveFocus } from "@marlevo/kit";
import { type FrameView, type Spread, spreadsOf } from "@marlevo/layout-engine";
import { type ReactNode, useLayoutEffect, useMemo, useRef } from "react";
import { useRowsInSight } from "../pages/useRowsInSight";
import { PageThumb, THUMB_PX } from "./PageThumb";
import "./PagesPanel.css";

export interface PagesPanelLabels {
  readonly dockPages: string;
  readonly mastersTitle: string;
  readonly masterNone: string;
  readonly masterEdit: string;
  readonly masterApplyAll: string;
  /** From 1. */
  goToPage(page: number): string;
}

export interface PagesPanelProps {
  readonly count: number;
  readonly facing: boolean;
  /** From 0, as all pages here. */
  readonly active: number;
  readonly pageSize: SizeMm;
  readonly framesOf: (page: number) => readonly FrameView[];
  /** The title of the chapter that begins on a page. */
  readonly chapterOn: (page: number) => string | undefined;
  readonly masters: readonly LayoutMaster[];
  /**
   * With null the row for no master is the pressed one.
   */
  readonly activeMasterId: string | null;
  readonly labels: PagesPanelLabels;
  readonly onGo: (page: number) => void;
  readonly onApplyMaster: (masterId: string | null) => void;
  readonly onApplyMasterToAll: (masterId: string) => void;
  readonly onEditMaster: (masterId: string) => void;
  /** What can be done with the active page. Stands first. */
  readonly actions?: ReactNode;
}

/** The masters of the book, and all its pages in small. */
export function PagesPanel(props: PagesPanelProps) {
  const { masters, activeMasterId, labels, onApplyMaster, onApplyMasterToAll, onEditMaster, actions } = props;
  return (
    <div className="mlv-pages-panel">
      <div className="mlv-pages-panel__head">
        {actions && <div className="mlv-strip mlv-pages-panel__actions">{actions}</div>}
        <section aria-label={labels.mastersTitle}>
          <h2 className="mlv-heading">{labels.mastersTitle}</h2>
          <MasterRow name={labels.masterNone} isActive={activeMasterId === null} onApply={() => onApplyMaster(null)} />
          {masters.map(({ id, name }) => (
            <MasterRow
              key={id}
              name={name}
              isActive={id === activeMasterId}
              onApply={() => onApplyMaster(id)}
              onEdit={() => onEditMaster(id)}
            >
              <IconButton aria-label={`${labels.masterEdit} ${name}`} onClick={() => onEditMaster(id)}>
                {labels.masterEdit}
              </IconButton>
              <IconButton aria-label={`${labels.masterApplyAll} ${name}`} onClick={() => onApplyMasterToAll(id)}>
                {labels.masterApplyAll}
              </IconButton>
            </MasterRow>
          ))}
        </section>
        <h2 className="mlv-heading">{labels.dockPages}</h2>
      </div>
      <Thumbs {...props} />
    </div>
  );
}

interface MasterRowProps {
  readonly name: string;
  readonly isActive: boolean;
  readonly onApply: () => void;
  readonly onEdit?: () => void;
  readonly children?: ReactNode;
}

/**
 * A double click first sends its two single clicks, so onApply has run by the time onEdit does.
 * The row for no master passes no onEdit and no buttons.
 */
function MasterRow({ name, isActive, onApply, onEdit, children }: MasterRowProps) {
  return (
    <div className="mlv-master" data-active={isActive || undefined}>
      <button
        type="button"
        aria-pressed={isActive}
        className="mlv-cut"
        title={name}
        onClick={onApply}
        onDoubleClick={onEdit}
      >
        {name}
      </button>
      {children}
    </div>
  );
}

const EDGE_PX = 16;
const NUMBER_PX = 16;
const GAP_PX = 24;

/** Only those in sight exist, however long the book is. For the Tab key they are one stop. */
function Thumbs(props: PagesPanelProps) {
  const { count, facing, active, pageSize } = props;
  const list = useRef<HTMLDivElement>(null);
  const spreads = useMemo(() => spreadsOf(count, facing), [count, facing]);
  // Columns hold spreads, not pages. Facing pages give two columns of 2 * 58 + 32 = 148 pixels,
  // single pages four columns of 58 + 10 = 68.
  const [perRow, columnPx] = facing ? [2, 2 * THUMB_PX + 32] : [4, THUMB_PX + 10];
  // The same for every row, as all pages have one size. At 210 by 297 mm it is 83 + 16 + 24 = 123
  // pixels, with the 82.03 of the thumbnail rounded up.
  const rowPx = Math.ceil((THUMB_PX * pageSize.height) / pageSize.width) + NUMBER_PX + GAP_PX;
  const rowCount = Math.ceil(spreads.length / perRow);
  const [first, last] = useRowsInSight(list, rowPx, rowCount);
  const placeOf = (index: number) => ({
    top: Math.floor(index / perRow) * rowPx,
    left: EDGE_PX + (index % perRow) * columnPx,
  });
  // Rows become spreads here: with four to a row, rows 2 to 5 are the spreads from 8 up to, but
  // not including, 20. A last row that isn't full just ends the slice early.
  const inSight = spreads.slice(first * perRow, last * perRow);
  const pages = inSight.flat().filter((page) => page !== null);
  // When the active page is scrolled out of sight it has no button, so the first page in sight
  // takes its place; otherwise the Tab key would find no way into the list. It is undefined when
  // there are no pages.
  const stop = pages.includes(active) ? active : pages[0];
  // A page that is in no spread gives -1 here too, since the quotient is rounded down, and the
  // effect then leaves the scroll position alone.
  const activeRow = Math.floor(spreads.findIndex((spread) => spread.includes(active)) / perRow);

  // It depends on the active row and not on the scroll position, so the reader can scroll away
  // from the active page without being pulled back.
  useLayoutEffect(() => {
    const { current } = list;
    if (!current || activeRow < 0) return;
    const top = activeRow * rowPx;
    // The least scroll position that shows the whole row. Row 3 of 123 pixels begins at 369; in a
    // pane 400 high, a list at 0 moves to 369 + 123 - 400 = 92 and no further.
    const lowest = top + rowPx - current.clientHeight;
    if (current.scrollTop > top) current.scrollTop = top;
    else if (current.scrollTop < lowest) current.scrollTop = lowest;
  }, [activeRow, rowPx]);

  // The list is as high as all rows together, so the scroll bar is right for the whole book though
  // few items exist. Each item therefore needs its own top and left, counted from the first spread
  // of the book.
  return (
    <div ref={list} className="mlv-thumbs">
      <ul style={{ height: rowCount * rowPx }} onKeyDown={moveFocus}>
        {inSight.map((spread, index) => (
          <li key={spread.join()} style={placeOf(first * perRow + index)}>
            <ThumbSpread {...props} spread={spread} stop={stop} />
          </li>
        ))}
      </ul>
    </div>
  );
}

interface ThumbSpreadProps extends PagesPanelProps {
  readonly spread: Spread;
  readonly stop: number | undefined;
}

function ThumbSpread({ spread, stop, ...props }: ThumbSpreadProps) {
  const { facing, active, pageSize, framesOf, chapterOn, labels, onGo } = props;
  // The empty side of a spread gets no number: pages 1 and 2 read 2-3, while null beside page 0
  // reads 1. With facing pages that side still takes up the width of a thumbnail, so the single
  // page keeps to its own side.
  const numbers = spread.flatMap((page) => (page === null ? [] : [page + 1]));
  return (
    <>
      <div className="mlv-thumbs__spread">
        {spread.map((page) =>
          page === null ? (
            facing && <span key="none" aria-hidden="true" style={{ width: THUMB_PX }} />
          ) : (
            <PageThumb
              key={page}
              size={pageSize}
              frames={framesOf(page)}
              isActive={page === active}
              isStop={page === stop}
              label={labels.goToPage(page + 1)}
              chapter={chapterOn(page)}
              onGo={() => onGo(page)}
            />
          ),
        )}
      </div>
      <span className="mlv-small">{numbers.join("-")}</span>
    </>
  );
}
