/*
 * Puts the editor of a drawn map together. useDesk supplies the data, the tool and the choice;
 * this component adds the brush, the kind of mark and the picture to place, which the panel and
 * the options set and the stage uses. The desk, the brush and the lookups for places are merged
 * into one session that both panel and stage receive. Two refs link the stage, which fills them
 * with its svg elements, to the export in the panel, which gets the same refs.
 */
import { type Board, drawnMaps, type MarkKind, type SketchMark, type SketchRef } from "@marlevo/core";
import { useCallback, useRef, useState } from "react";
import { useAssetUrls } from "../../../components/images/useAssetUrls";
import { t } from "../../../i18n/t";
import { useProject } from "../../../state/useProject";
import { useThingName } from "../../lore/boards/editor/useBoard";
import { MapDesk } from "../desk/MapDesk";
import { useDesk } from "../desk/useDesk";
import type { ImageToPlace } from "../desk/usePickImage";
import { MapExport } from "../export/MapExport";
import { BrushOptions, FIRST_BRUSH } from "./BrushOptions";
import { MapFonts } from "./panel/FontField";
import { SketchPanel } from "./panel/SketchPanel";
import { SketchStage } from "./SketchStage";
import { parseRef, type SketchSession } from "./sketchSession";
import { SKETCH_TOOLS, type SketchTool } from "./tools";
import { useMapFonts } from "./useMapFonts";

interface SketchEditorProps {
  readonly board: Board;
  readonly foundId: string | undefined;
  readonly onOpenBoard: (id: string) => void;
}

/** The drawn map of a world, a region or a city. */
export function SketchEditor({ board, foundId, onOpenBoard }: SketchEditorProps) {
  const desk = useDesk<SketchTool, SketchRef>(board, parseRef(foundId));
  const { data, tool } = desk;
  const [brush, setBrush] = useState(FIRST_BRUSH);
  const [markKind, setMarkKind] = useState<MarkKind>("town");
  // Null until a picture is picked; until then a press with the image tool places nothing.
  const [image, setImage] = useState<ImageToPlace | null>(null);
  const drawing = useRef<SVGSVGElement>(null);
  const sea = useRef<SVGSVGElement>(null);
  const urls = useAssetUrls(data.images.map(({ assetId }) => assetId));
  // useMarks is a hook, so this line must run on every render and can't move behind a condition.
  // Later entries win over fields of the desk with the same name.
  const session: SketchSession = { ...desk, brush, ...useMarks(), openMap: onOpenBoard };
  const fonts = useMapFonts(data);

  return (
    <MapFonts value={fonts}>
      <MapDesk
        desk={desk}
        tools={SKETCH_TOOLS}
        label={t("boards.sketch.label", { name: board.name })}
        panelLabel={t("boards.sketch.panel")}
        panel={
          <SketchPanel session={session} markKind={markKind} onMarkKind={setMarkKind} image={image} onImage={setImage}>
            <MapExport name={board.name} main={drawing} sea={sea} fonts={fonts.fonts} />
          </SketchPanel>
        }
        options={tool === "brush" && <BrushOptions brush={brush} onChange={setBrush} />}
      >
        <SketchStage {...{ session, drawing, sea, markKind, image, urls }} />
      </MapDesk>
    </MapFonts>
  );
}

/** What a place is called and where it leads, as the rest of the project has it. */
function useMarks(): Pick<SketchSession, "nameOf" | "mapOf"> {
  const boards = useProject((state) => state.boards);
  // The ids are joined into one string because a string compares by its content. A change to the
  // boards that leaves the ids alone gives an equal string, so mapOf stays the same function and
  // doesn't by itself make the memoised drawing render again.
  const mapIds = drawnMaps(boards)
    .map(({ id }) => id)
    .join();
  // mapOf gives an id back only while that map is among the drawn ones, so a mark whose map is
  // gone counts as having none. The test for an empty mapId comes first because splitting an empty
  // list yields one empty string, which would otherwise match.
  return {
    nameOf: useThingName(),
    mapOf: useCallback(
      ({ mapId }: SketchMark) => (mapId && mapIds.split(",").includes(mapId) ? mapId : undefined),
      [mapIds],
    ),
  };
}
