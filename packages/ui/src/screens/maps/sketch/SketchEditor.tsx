import {
  type Board,
  boardSketch,
  drawnMaps,
  type MarkKind,
  removeItem,
  type SketchMark,
  type SketchRef,
} from "@marlevo/core";
import { takeFreeKeyboard, useDrawingView } from "@marlevo/kit";
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from "react";
import { useAssetUrls } from "../../../components/images/useAssetUrls";
import { t } from "../../../i18n/t";
import { useProject } from "../../../state/useProject";
import { useBoardEdit, useLinked } from "../../lore/boards/editor/useBoard";
import type { MapChange } from "../desk/dragChange";
import { MapDesk, ToolHint } from "../desk/MapDesk";
import { MAP_VIEW } from "../desk/MapStage";
import type { ImageToPlace } from "../desk/usePickImage";
import { MapExport } from "../export/MapExport";
import { BrushOptions, FIRST_BRUSH } from "./BrushOptions";
import { MapFonts } from "./panel/FontField";
import { SketchPanel } from "./panel/SketchPanel";
import { SketchStage } from "./SketchStage";
import type { SketchSession } from "./sketchSession";
import { isPathTool, isShapeTool, SKETCH_TOOLS, type SketchTool } from "./tools";
import { useMapFonts } from "./useMapFonts";

interface SketchEditorProps {
  readonly board: Board;
  readonly onOpenBoard: (id: string) => void;
}

/** The drawn map of a world, a region or a city. */
export function SketchEditor({ board, onOpenBoard }: SketchEditorProps) {
  const data = boardSketch(board);
  const save = useBoardEdit(board.id, boardSketch);
  const view = useDrawingView(MAP_VIEW);
  const [tool, setTool] = useState<SketchTool>("select");
  const [picked, choose] = useState<SketchRef | null>(null);
  const [change, preview] = useState<{ readonly make: MapChange } | null>(null);
  const [brush, setBrush] = useState(FIRST_BRUSH);
  const [markKind, setMarkKind] = useState<MarkKind>("town");
  const [image, setImage] = useState<ImageToPlace | null>(null);
  const [problem, setProblem] = useState("");
  const stage = useRef<HTMLDivElement>(null);
  const drawing = useRef<SVGSVGElement>(null);
  const sea = useRef<SVGSVGElement>(null);
  const chosen = picked && removeItem(data, picked) !== data ? picked : null; // a step back may have taken it away
  const shown = useMemo(() => change?.make(data) ?? data, [change, data]);
  const urls = useAssetUrls(data.images.map(({ assetId }) => assetId));

  useLayoutEffect(() => takeFreeKeyboard(stage.current), []);

  function edit(make: MapChange, key?: string): boolean {
    setProblem("");
    return save(make, key);
  }

  const session: SketchSession = {
    ...{ data, shown, tool, setTool, chosen, choose, edit, brush, tell: setProblem },
    preview: (make) => preview(make && { make }),
    ...useMarks(),
    openMap: onOpenBoard,
  };

  const fonts = useMapFonts(data);

  return (
    <MapFonts value={fonts}>
      <MapDesk
        board={board}
        label={t("boards.sketch.label", { name: board.name })}
        panelLabel={t("boards.sketch.panel")}
        panel={
          <SketchPanel
            board={board}
            session={session}
            markKind={markKind}
            onMarkKind={setMarkKind}
            image={image}
            onImage={setImage}
          >
            <MapExport name={board.name} main={drawing} sea={sea} fonts={fonts.fonts} />
          </SketchPanel>
        }
        view={view}
        toolsLabel={t("boards.sketch.tools")}
        tools={SKETCH_TOOLS}
        tool={tool}
        onTool={(next) => {
          setTool(next);
          setProblem("");
          stage.current?.focus({ preventScroll: true }); // the keys belong to the drawing now
        }}
        strip={
          <>
            {problem && <p role="alert">{problem}</p>}
            {!problem && tool === "brush" && <BrushOptions brush={brush} onChange={setBrush} />}
            {!problem && tool !== "brush" && <ToolHint>{hintOf(tool)}</ToolHint>}
          </>
        }
      >
        <SketchStage ref={stage} {...{ session, view, drawing, sea, markKind, image, urls }} />
      </MapDesk>
    </MapFonts>
  );
}

function hintOf(tool: SketchTool): string {
  return t(isShapeTool(tool) || isPathTool(tool) ? "boards.sketch.drawHint" : "boards.sketch.hint");
}

/** What a place is called and where it leads, as the rest of the project has it. */
function useMarks(): Pick<SketchSession, "nameOf" | "mapOf"> {
  const linked = useLinked();
  const boards = useProject((state) => state.boards);
  const mapIds = drawnMaps(boards)
    .map(({ id }) => id)
    .join();
  return {
    nameOf: useCallback((mark: SketchMark) => linked(mark.nodeId)?.title ?? mark.label, [linked]),
    mapOf: useCallback(
      ({ mapId }: SketchMark) => (mapId && mapIds.split(",").includes(mapId) ? mapId : undefined),
      [mapIds],
    ),
  };
}
