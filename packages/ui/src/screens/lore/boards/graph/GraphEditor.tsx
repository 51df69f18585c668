/*
 * Joins the parts of the graph editor around one board. The board's data leads to a drawing and
 * places, which the diagram shows, while the panel shows the data itself. Both send their changes
 * through the same `edit`, and the new board comes back through the store to be drawn. The chosen
 * id is held here, so that the list and the drawing agree on it.
 */
import { type Board, boardGraph, keepPlaces } from "@marlevo/core";
import { IconButton, Toolbar, ToolRule, useDrawingView } from "@marlevo/kit";
import { useMemo } from "react";
import { ZoomTools } from "../../../../components/ZoomTools";
import { t } from "../../../../i18n/t";
import type { OpenEditorProps } from "../boardEditors";
import { BoardWithPanel } from "../editor/BoardWithPanel";
import { useBoard, useBoardEdit, useLinked, useThingName } from "../editor/useBoard";
import { useChosen } from "../editor/useChosen";
import { WayBackTools } from "../editor/WayBackTools";
import { Diagram } from "./Diagram";
import { GRAPH_VIEW } from "./diagramShapes";
import { GraphPanel } from "./GraphPanel";
import { useFit } from "./useFit";
import { useGraphDrawing } from "./useGraphDrawing";

/** A family tree, which lays itself out, or a network, whose things stay where the author puts them. */
export function GraphEditor({ boardId, foundId }: Pick<OpenEditorProps, "boardId" | "foundId">) {
  const board = useBoard(boardId);
  // The hooks of `Graph` need a board, so they stand in a component that is there only as long as
  // the board is.
  return board && <Graph board={board} foundId={foundId} />;
}

function Graph({ board, foundId }: { readonly board: Board; readonly foundId: string | undefined }) {
  const isTree = board.kind === "tree";
  const data = boardGraph(board);
  // Takes the same reader as `data`, but applies it to the board in the store at the moment of the
  // edit.
  const edit = useBoardEdit(board.id, boardGraph);
  const linked = useLinked();
  const nameOf = useThingName();
  // `choose` also scrolls to the details, which `setChosenId` does not. A thing just added gets
  // the latter, so that the panel stays at the form.
  const { chosenId, setChosenId, choose, details } = useChosen(foundId);
  const view = useDrawingView(GRAPH_VIEW);

  const { drawing, places } = useGraphDrawing(isTree ? "tree" : "network", data, view);
  const fit = useFit(view, drawing);
  // Made anew only when the nodes or the names change, so choosing a thing does not by itself
  // rebuild it. A thing with an empty name gets the same substitute in the list and in the
  // drawing.
  const things = useMemo(
    () => data.nodes.map((node) => ({ id: node.id, name: nameOf(node) || t("boards.graph.unnamed") })),
    [data.nodes, nameOf],
  );

  // A move hands over a copy of all current places with one replaced, not just the moved one, and
  // leaves the shared map untouched.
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
        <IconButton onClick={() => fit(2)}>{t("boards.graph.fit")}</IconButton>
        {isTree && (
          <span className="mlv-small mlv-cut" title={t("boards.graph.autoLayout")}>
            {t("boards.graph.autoLayout")}
          </span>
        )}
      </Toolbar>
      <Diagram
        label={t("boards.graph.canvas", { name: board.name })}
        view={view}
        drawing={drawing}
        links={data.links}
        things={things}
        places={places}
        chosenId={chosenId}
        onChoose={(id) => (id === null ? setChosenId(null) : choose(id))}
        onMove={isTree ? undefined : (id, to) => edit((graph) => keepPlaces(graph, new Map(places).set(id, to)))}
      />
    </BoardWithPanel>
  );
}
