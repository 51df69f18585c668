/*
 * Shows what lies below a folder as a table whose title, status and words columns can be sorted.
 * The lines come from the binder, pass through filter and sort when either is in use, and are then
 * cut down to those near the view. The ids given to useNearRows stand in the order of the lines,
 * so the places it returns lead back into that same list. Books and word counts are looked up for
 * the drawn lines alone.
 */
import {
  type Binder,
  type BinderNode,
  bookColorOf,
  type OutlineRow as Line,
  outlineRows,
  type SortKey,
  sortNodes,
  totalWords,
} from "@marlevo/core";
import { DownIcon, EmptyText, IconButton, UpIcon } from "@marlevo/kit";
import { useMemo, useState } from "react";
import { useNearRows } from "../../components/list/useNearRows";
import { t } from "../../i18n/t";
import { useProject } from "../../state/useProject";
import { OutlineRow } from "./OutlineRow";
import "./OutlineTable.css";
import { useStatuses } from "./StatusSelect";
import { type CorkFiltersState, onlyWanted, wantsAll } from "./useCorkFilters";
import { useOpenCard } from "./useOpenCard";

export interface OutlineTableProps {
  readonly binder: Binder;
  readonly folder: BinderNode;
  readonly filters: CorkFiltersState;
}

interface Sort {
  readonly key: SortKey;
  readonly direction: "asc" | "desc";
}

/** With a line of its synopsis. */
const ROW_HEIGHT_PX = 40;

/** All that lies below a folder, as a tree. Filtered or sorted it becomes a plain list of scenes. */
export function OutlineTable({ binder, folder, filters }: OutlineTableProps) {
  const selectedId = useProject((state) => state.selectedId);
  const statuses = useStatuses();
  // Null is the order of the binder. Kept in the table itself, so it is lost when the table goes
  // away, for instance on a change to the cards.
  const [sort, setSort] = useState<Sort | null>(null);
  const open = useOpenCard(filters.clear);

  const isFiltered = !wantsAll(filters.wanted);
  const rows = useMemo(() => {
    const all = outlineRows(binder, folder.id);
    // Either a filter or a sort is enough to give up the tree. With neither, the lines keep their
    // folders and depths.
    return isFiltered || sort ? listOf(all, filters.wanted, sort) : all;
  }, [binder, folder.id, isFiltered, filters.wanted, sort]);
  // Kept for as long as the rows are the same, so that the hook is not handed a new list on every
  // render.
  const ids = useMemo(() => rows.map(({ node }) => node.id), [rows]);
  const near = useNearRows<HTMLTableSectionElement>({ ids, rowHeightPx: ROW_HEIGHT_PX });

  function drawSortable(key: SortKey) {
    // Undefined for a column that is not the sorted one, which gives it no arrow and an aria-sort
    // of "none". For the sorted one "asc" and "desc" become "ascending" and "descending".
    const direction = sort?.key === key ? sort.direction : undefined;
    return (
      <th scope="col" aria-sort={direction ? `${direction}ending` : "none"}>
        <IconButton onClick={() => setSort(nextSort(key, direction))}>
          {t(`cork.col.${key}`)}
          {direction === "asc" && <UpIcon />}
          {direction === "desc" && <DownIcon />}
        </IconButton>
      </th>
    );
  }

  return (
    <>
      <table className="mlv-outline" aria-label={t("cork.outline")} aria-rowcount={1 + rows.length}>
        <thead>
          <tr>
            {drawSortable("title")}
            <th scope="col">{t("cork.col.synopsis")}</th>
            {drawSortable("status")}
            <th scope="col">{t("cork.col.tags")}</th>
            {drawSortable("words")}
          </tr>
        </thead>
        <tbody {...near.listProps} className="mlv-long-list">
          {near.items.map(({ place, top }) => {
            // A place with no line behind it draws nothing.
            const line = rows[place];
            return (
              line && (
                <OutlineRow
                  key={line.node.id}
                  {...line}
                  ref={near.measure}
                  place={place}
                  top={top}
                  book={bookColorOf(binder, line.node.id)}
                  words={totalWords(binder, line.node.id).words}
                  statuses={statuses}
                  isSelected={line.node.id === selectedId}
                  onOpen={open}
                />
              )
            );
          })}
        </tbody>
      </table>
      {isFiltered && rows.length === 0 && <EmptyText>{t("cork.noMatches")}</EmptyText>}
    </>
  );
}

/**
 * Folders are dropped even when they match the filter, and the scenes left lose their depth
 * because their parents are no longer above them. Without a sort they keep the order they had in
 * the tree.
 */
function listOf(lines: readonly Line[], wanted: CorkFiltersState["wanted"], sort: Sort | null): readonly Line[] {
  const nodes = lines.map(({ node }) => node);
  const scenes = onlyWanted(nodes, wanted).filter(({ kind }) => kind === "text");
  return (sort ? sortNodes(scenes, sort.key, sort.direction) : scenes).map((node) => ({ node, depth: 0 }));
}

/** A third press brings the tree back. */
function nextSort(key: SortKey, direction: Sort["direction"] | undefined): Sort | null {
  // Presses on one column go from none to "asc", to "desc" and back to null. A press on another
  // column finds no direction there and starts at "asc", whatever the first one had.
  if (direction === "desc") return null;
  return { key, direction: direction ? "desc" : "asc" };
}
