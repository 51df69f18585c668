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
import { useState } from "react";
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

/** All that lies below a folder, as a tree. Filtered or sorted it becomes a plain list of scenes. */
export function OutlineTable({ binder, folder, filters }: OutlineTableProps) {
  const selectedId = useProject((state) => state.selectedId);
  const statuses = useStatuses();
  const [sort, setSort] = useState<Sort | null>(null);
  const open = useOpenCard(filters.clear);

  const all = outlineRows(binder, folder.id);
  const isFiltered = !wantsAll(filters.wanted);
  const rows = isFiltered || sort ? listOf(all) : all;

  function listOf(lines: readonly Line[]): readonly Line[] {
    const nodes = lines.map(({ node }) => node);
    const scenes = onlyWanted(nodes, filters.wanted).filter(({ kind }) => kind === "text");
    return (sort ? sortNodes(scenes, sort.key, sort.direction) : scenes).map((node) => ({ node, depth: 0 }));
  }

  function drawSortable(key: SortKey) {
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
      <table className="mlv-outline" aria-label={t("cork.outline")}>
        <thead>
          <tr>
            {drawSortable("title")}
            <th scope="col">{t("cork.col.synopsis")}</th>
            {drawSortable("status")}
            <th scope="col">{t("cork.col.tags")}</th>
            {drawSortable("words")}
          </tr>
        </thead>
        <tbody>
          {rows.map(({ node, depth }) => (
            <OutlineRow
              key={node.id}
              node={node}
              depth={depth}
              book={bookColorOf(binder, node.id)}
              words={totalWords(binder, node.id).words}
              statuses={statuses}
              isSelected={node.id === selectedId}
              onOpen={open}
            />
          ))}
        </tbody>
      </table>
      {isFiltered && rows.length === 0 && <EmptyText>{t("cork.noMatches")}</EmptyText>}
    </>
  );
}

/** A third press brings the tree back. */
function nextSort(key: SortKey, direction: Sort["direction"] | undefined): Sort | null {
  if (direction === "desc") return null;
  return { key, direction: direction ? "desc" : "asc" };
}
