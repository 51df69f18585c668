import { type Board, boardGraph, layoutTree, moveGraphNode } from "@marlevo/core";
import { IconButton, Toolbar, ToolRule, useDrawingView } from "@marlevo/kit";
import { useLayoutEffect, useMemo } from "react";
import { ZoomTools } from "../../../../components/ZoomTools";
import { t } from "../../../../i18n/t";
import type { OpenEditorProps } from "../boardEditors";
import { BoardWithPanel } from "../editor/BoardWithPanel";
import { useBoard, useBoardEdit, useLinked } from "../editor/useBoard";
import { useChosen } from "../editor/useChosen";
import { WayBackTools } from "../editor/WayBackTools";
import { Diagram } from "./Diagram";
import { boxAround, GRAPH_VIEW, type Place } from "./diagramShapes";
import { GraphPanel } from "./GraphPanel";

/** A family tree, which lays itself out, or a network, whose things stay where the author puts them. */
export function GraphEditor({ boardId, foundId }: Pick<OpenEditorProps, "boardId" | "foundId">) {
  const board = useBoard(boardId);
  return board && <Graph board={board} foundId={foundId} />;
}

function Graph({ board, foundId }: { readonly board: Board; readonly foundId: string | undefined }) {
  const isTree = board.kind === "tree";
  const data = boardGraph(board);
  const edit = useBoardEdit(board.id, boardGraph);
  const linked = useLinked();
  const { chosenId, setChosenId, choose, details } = useChosen(foundId);
  const view = useDrawingView(GRAPH_VIEW);

  const places = useMemo<ReadonlyMap<string, Place>>(
    () => (isTree ? layoutTree(data, { gapX: 190, gapY: 130 }) : new Map(data.nodes.map((node) => [node.id, node]))),
    [data, isTree],
  );
  const things = useMemo(
    () =>
      data.nodes.map(({ id, nodeId, label }) => {
        return { id, name: linked(nodeId)?.title ?? (label || t("boards.graph.unnamed")) };
      }),
    [data.nodes, linked],
  );

  function showAll(closest: number): void {
    if (places.size === 0) view.reset();
    else view.show(boxAround([...places.values()], 66), closest);
  }
  function showAtFirst(): void {
    const readable = Math.max(1, view.unitsPerPx); // in a narrow window the names would be too small at 100 %
    showAll(readable);
    if (places.size === 0) view.zoomBy(readable);
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: only on opening; afterwards the author decides what is in sight
  useLayoutEffect(showAtFirst, [view]);

  return (
    <BoardWithPanel
      label={t("boards.graph.label", { name: board.name })}
      panelLabel={t("boards.graph.panel")}
      panel={
        <GraphPanel
          boardId={board.id}
          isTree={isTree}
          data={data}
          things={things}
          linked={linked}
          edit={edit}
          chosenId={chosenId}
          details={details}
          onAdd={setChosenId}
          onChoose={choose}
          onRemove={() => setChosenId(null)}
        />
      }
    >
      <Toolbar aria-label={t("boards.map.tools")}>
        <WayBackTools board={board} />
        <ToolRule />
        <ZoomTools view={view} />
        <ToolRule />
        <IconButton onClick={() => showAll(2)}>{t("boards.graph.fit")}</IconButton>
        {isTree && (
          <span className="mlv-small mlv-cut" title={t("boards.graph.autoLayout")}>
            {t("boards.graph.autoLayout")}
          </span>
        )}
      </Toolbar>
      <Diagram
        label={t("boards.graph.canvas", { name: board.name })}
        view={view}
        links={data.links}
        things={things}
        places={places}
        chosenId={chosenId}
        onChoose={(id) => (id === null ? setChosenId(null) : choose(id))}
        onMove={isTree ? undefined : (id, { x, y }) => edit((graph) => moveGraphNode(graph, id, x, y))}
      />
    </BoardWithPanel>
  );
}
