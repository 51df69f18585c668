/*
 * Turns what the hand does with the current tool into edits of the map, and shows the outcome.
 * useMapHand reports presses, free strokes and finished lines through the callbacks given to it. A
 * free stroke runs through trace, which gathers points during the drag and on release passes them
 * to paint or drawFreely. On screen the drawing lies lowest, then a lifted thing, the aids of the
 * choice, and the draft.
 */
import {
  addImage,
  addLabel,
  addMark,
  addPath,
  addShape,
  brushStroke,
  fitImageBox,
  isFullOfTerrain,
  type MarkKind,
  type Point,
  PolygonError,
  paintTerrain,
  simplifyPoints,
} from "@marlevo/core";
import { startDrag } from "@marlevo/kit";
import type { MouseEvent, PointerEvent, Ref } from "react";
import { t } from "../../../i18n/t";
import { MapStage } from "../desk/MapStage";
import { findTool } from "../desk/ToolRail";
import { useMapHand } from "../desk/useMapHand";
import type { ImageToPlace } from "../desk/usePickImage";
import { ChosenAids } from "./ChosenAids";
import { DraftAids } from "./DraftAids";
import { SketchDrawing, SketchThings } from "./drawing/SketchDrawing";
import { parseRef, SKETCH_VERBS, type SketchSession } from "./sketchSession";
import "./SketchStage.css";
import { isPathTool, isShapeTool, SKETCH_TOOLS } from "./tools";
import { useLiftedThing } from "./useLiftedThing";

interface SketchStageProps {
  readonly session: SketchSession;
  /** The map itself, without the aids, and the sea under it. */
  readonly drawing: Ref<SVGSVGElement>;
  readonly sea: Ref<SVGSVGElement>;
  readonly markKind: MarkKind;
  readonly image: ImageToPlace | null;
  readonly urls: ReadonlyMap<string, string>;
}

/** The map on its sheet, and what the tools make on it. */
export function SketchStage({ session, drawing, sea, markKind, image, urls }: SketchStageProps) {
  const { data, shown, view, tool, chosen, choose, edit, tell, brush, nameOf, mapOf, openMap } = session;
  const { drawn, lifted } = useLiftedThing(session);
  const current = findTool(SKETCH_TOOLS, tool);
  // The callbacks below use hand itself, which has no value until this call returns. They may run
  // on later events, but calling them during the render would throw.
  const hand = useMapHand({
    ...{ desk: session, tool: current, verbs: SKETCH_VERBS, parseRef },
    fullText: t("boards.sketch.full"),
    onDraw(press) {
      // The brush starts at once, with no threshold, and keeps a point about every fifth of its
      // radius. A size of 40 is 8 map units, or 16 pixels at half a unit per pixel; far zoomed out
      // the gap stays at 2 pixels or more. Lines wait for 6 pixels of movement, so that a plain
      // click can still set a single point.
      if (tool === "brush") trace(press, 0, Math.max(2, brush.size / 5 / view.unitsPerPx), paint);
      else if (current.isLine) trace(press, 6, 4, drawFreely);
    },
    onPress([x, y]) {
      if (tool === "mark") hand.add("mark", (map, id) => addMark(map, { kind: markKind, x, y }, id));
      else if (tool === "label") {
        hand.add("label", (map, id) => addLabel(map, { x, y, text: t("boards.sketch.newLabel") }, id));
      } else if (tool === "image" && image) {
        const box = fitImageBox(260, image.aspect);
        // The fitted box is spread last, so its values win over any of the same name in the picked
        // image.
        hand.add("image", (map, id) => addImage(map, { ...image, x, y, ...box }, id));
      } else if (tool === "brush") paint([[x, y]]);
      else if (current.isLine) hand.addPoint([x, y]);
    },
    onFinish(points) {
      // A terrain needs three points to enclose an area, a line two. With fewer nothing is added,
      // and false tells the caller so.
      if (isShapeTool(tool) && points.length >= 3) {
        hand.add("shape", (map, id) => addShape(map, { kind: tool, points }, id));
      } else if (isPathTool(tool) && points.length >= 2) {
        hand.add("path", (map, id) => addPath(map, { kind: tool, points }, id));
      } else return false;
      return true;
    },
  });
  const { points, trail, aim } = hand;

  /** Follows a hand that draws without stopping, until it lets go. */
  function trace(
    press: PointerEvent,
    thresholdPx: number,
    gapPx: number,
    draw: (line: readonly Point[]) => void,
  ): void {
    // line holds the points that are far enough apart; whole is line plus the latest position.
    // With a gap of 16 pixels, a move of 10 changes whole but not line, and a move to 18 then
    // replaces that loose end and is kept in both. The stroke thus ends exactly where the hand let
    // go, without piling up points on the way.
    let line: readonly Point[] = [hand.place(press)];
    let whole = line;
    // Shows the brush's first dab before any movement. A line has to pass its threshold first, or
    // each click would flash a trail.
    if (thresholdPx === 0) hand.setTrail(line);
    startDrag(press, {
      thresholdPx,
      onMove(_, pointer) {
        const point = hand.place(pointer);
        whole = [...line, point];
        // Leaving here also skips setTrail, so tiny movements don't cause a render.
        if (hand.isNear(point, line.at(-1) ?? point, gapPx)) return;
        line = whole;
        hand.setTrail(line);
      },
      // The trail is cleared before the result is drawn. A cancelled drag clears it too, but draws
      // nothing.
      onDrop() {
        hand.setTrail();
        draw(whole);
      },
      onCancel: () => hand.setTrail(),
    });
  }

  // Decides between three outcomes. A stroke that stays within SLIP_PX of its start is a click and
  // adds one point where it ended. A longer one becomes a finished thing if no points were set
  // before, and otherwise extends the draft. Every point is tested, not just the last, so a loop
  // that returns to its start isn't taken for a click.
  function drawFreely(line: readonly Point[]): void {
    const [from, to] = [line[0], line.at(-1)];
    if (!from || !to) return;
    // The tolerance is 3 pixels on screen, which is 1.5 map units at half a unit per pixel, so
    // zooming in keeps finer detail.
    const drawn = [...points, ...simplifyPoints(line, 3 * view.unitsPerPx)];
    // A click may slip, and must neither leave a stub nor take away the points before it.
    if (line.every((point) => hand.isNear(point, from, SLIP_PX))) hand.addPoint(to);
    else if (points.length === 0) hand.finish(drawn);
    else hand.setPoints(drawn);
  }

  function paint(stroke: readonly Point[]): void {
    choose(null);
    try {
      // Adding and subtracting take the same way; the mode alone tells them apart. An edit that
      // changes nothing stays silent unless the map is full of terrain.
      const isPainted = edit((map) => paintTerrain(map, brushStroke(stroke, brush.size), brush.mode, brush.kind));
      if (!isPainted && isFullOfTerrain(data)) tell(t("boards.sketch.full"));
    } catch (error) {
      // A PolygonError is shown to the user as a message; anything else is thrown on.
      if (!(error instanceof PolygonError)) throw error;
      tell(error.message);
    }
  }

  function onDoubleClick({ target }: MouseEvent): void {
    // The target is usually an inner path or rect, so the search goes up to the group that carries
    // data-item, such as "mark:" and an id. Outside such a group there is no item and nothing
    // opens.
    const item = parseRef((target as Element).closest<SVGElement>("[data-item]")?.dataset.item);
    const mark = item?.type === "mark" && data.marks.find(({ id }) => id === item.id);
    const mapId = mark && mapOf(mark);
    // With other tools a press draws or places something, so a double click must not leave the
    // map.
    if (mapId && (tool === "select" || tool === "hand")) openMap(mapId);
  }

  return (
    <MapStage
      {...hand.stageProps}
      aria-label={t("boards.sketch.canvas")}
      drawn={drawn}
      drawing={<SketchDrawing data={drawn} {...{ nameOf, mapOf, urls, sea }} map={drawing} />}
      widthMeters={shown.widthMeters}
      onDoubleClick={onDoubleClick}
    >
      {lifted && <SketchThings data={lifted} nameOf={nameOf} mapOf={mapOf} urls={urls} />}
      {chosen && (
        <ChosenAids data={shown} chosen={chosen} view={view} canReshape={tool === "select"} onGrab={hand.pull} />
      )}
      <DraftAids
        points={points}
        trail={trail}
        aim={tool === "select" || tool === "hand" ? undefined : aim.at}
        hasCross={aim.isCross}
        closes={isShapeTool(tool)}
        brush={tool === "brush" ? brush : undefined}
      />
    </MapStage>
  );
}

/** As far as a hand slips that only wants to press. */
const SLIP_PX = 16;
