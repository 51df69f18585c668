/*
 * Turns presses, lines and drags on the sheet into things of the floor, and paints the result. The
 * map hand reports points, the tool in use decides what they become, and whatever is built goes
 * through `put`. The plan is painted from a memo; lifted furniture, the marks of the chosen thing
 * and the draft lie over it. While something is dragged `shown` differs from `data`: snapping goes
 * by the saved floor, the marks by the shown one.
 */
import {
  alignWith,
  buildFloor,
  buildRoom,
  buildWall,
  type Floor,
  findFloor,
  gridStep,
  type NewThing,
  nearestWall,
  type Plan,
  type PlanRef,
  type Point,
  placeThing,
  snapFurniture,
  snapToFloor,
  spansRoom,
} from "@marlevo/core";
import { type DrawingView, startDrag } from "@marlevo/kit";
import { type PointerEvent, type Ref, useMemo } from "react";
import { t } from "../../../i18n/t";
import { MapStage } from "../desk/MapStage";
import { findTool } from "../desk/ToolRail";
import type { Desk } from "../desk/useDesk";
import { useMapHand } from "../desk/useMapHand";
import { ChosenAids } from "./ChosenAids";
import { DraftAids } from "./DraftAids";
import { Furniture } from "./drawing/Furniture";
import { Grid } from "./drawing/Grid";
import { PlanDrawing } from "./drawing/PlanDrawing";
import { onPlan, type PlanSession, parseRef, planVerbs } from "./planSession";
import "./PlanStage.css";
import { isOpeningTool, isRoomTool, PLAN_TOOLS, type PlanTool } from "./tools";

interface PlanStageProps {
  readonly desk: Desk<PlanTool, PlanRef>;
  readonly session: PlanSession;
  readonly urls: ReadonlyMap<string, string>;
  /** The floor itself, without the aids. */
  readonly drawing: Ref<SVGSVGElement>;
}

/** The plan on its sheet, and what the tools build on it. */
export function PlanStage({ desk, session, urls, drawing }: PlanStageProps) {
  const { data, shown, view, site, floor, tool, chosen, grid, itemKind, image, setNewLabelId } = session;
  const { floorId, widthMeters } = site;
  const savedFloor = findFloor(data.plan, floorId);
  const squares = gridStep(widthMeters, grid.meters);
  // 0 takes away the pull of the grid, while the painted squares keep their size.
  const step = grid.isMagnetic ? squares : 0;
  const snap = (point: Point, corner?: number) => {
    // A corner being moved names its saved place as the exception, so that it doesn't catch on
    // where it came from.
    const except = corner === undefined || !chosen ? undefined : cornerOf(savedFloor, chosen, corner);
    // Ten screen pixels at any zoom: at 2 units per pixel the reach is 20 units.
    return snapToFloor(savedFloor, point, { step, reach: 10 * view.unitsPerPx, except });
  };
  const hand = useMapHand({
    ...{ desk, tool: findTool(PLAN_TOOLS, tool), verbs: planVerbs(floorId), parseRef, sheetId: floorId, step, snap },
    fullText: t("boards.plan.full"),
    onDraw: (press) => isRoomTool(tool) && drawRoom(press),
    onPress: build,
    /** With too few points nothing was drawn. */
    onFinish(line) {
      if (tool === "wall" && line.length >= 2) put("wall", (plan, id) => buildWall(plan, site, line, id));
      if (tool === "floor" && line.length >= 3) put("room", (plan, id) => buildFloor(plan, site, line, id));
      return true;
    },
  });
  const { points, aim } = hand;
  const last = points.at(-1);

  function put(type: PlanRef["type"], make: (plan: Plan, id: string) => Plan): void {
    // The id comes from the hand and must end up on the new thing, so each builder passes it on.
    // If none comes back, there is no label to mark as new.
    const addedId = hand.add(type, (map, id) => onPlan((plan) => make(plan, id))(map));
    if (type === "label" && addedId) setNewLabelId(addedId);
  }

  function drawRoom(press: PointerEvent): void {
    const from = snap(hand.place(press));
    // A press let go without moving leaves both corners equal; whether that makes a room is for
    // spansRoom to say in closeRoom.
    let to = from;
    startDrag(press, {
      thresholdPx: 0,
      onMove(_, pointer) {
        to = snap(hand.place(pointer));
        // The first corner is set only once the pointer moves, so a still press shows no draft.
        hand.setPoints([from]);
        aim.follow(to);
      },
      onDrop: () => closeRoom(from, to),
      onCancel: () => hand.setPoints([]),
    });
  }

  function closeRoom(from: Point, to: Point): void {
    // Cleared before the check, so the draft goes away even when the two points span no room.
    hand.setPoints([]);
    if (spansRoom(from, to)) put("room", (plan, id) => buildRoom(plan, site, from, to, tool === "roundRoom", id));
  }

  function build(point: Point, shift: boolean): void {
    const place = (thing: NewThing, at: Point) => put(thing.type, (plan, id) => placeThing(plan, site, thing, at, id));
    const at = snap(point);
    if (isRoomTool(tool)) {
      // Two presses do the work of one drag: the first sets a corner, the second closes the room
      // against it.
      if (last) closeRoom(last, at);
      else hand.setPoints([at]);
    } else if (isOpeningTool(tool)) {
      const reach = reachOfWalls(view);
      // Near a wall the point is passed on as pressed, since snapping could shift it along the
      // wall or out of reach. The reach goes along with it; with no wall near, the snapped point
      // is used.
      place({ type: "opening", kind: tool, reach }, nearestWall(floor, ...point, reach) ? point : at);
    } else if (tool === "stairs") place({ type: "stairs" }, at);
    else if (tool === "item") place({ type: "item", kind: itemKind }, snapFurniture(point, step));
    else if (tool === "image" && image) place({ type: "image", ...image }, snapFurniture(point, step));
    else if (tool === "label") place({ type: "label", text: t("boards.plan.newLabel") }, at);
    else if (tool === "wall" || tool === "floor") hand.addPoint(shift ? alignWith(last, at) : at);
  }

  // Dragged furniture is lifted off the drawing: painting a full house anew takes longer than a frame.
  const isLifted = chosen?.type === "item" && shown !== data;
  const lifted = isLifted ? floor.items.find(({ id }) => id === chosen.id) : undefined;
  // While a piece is lifted the drawing stays on the saved data, with that piece left out. Neither
  // value changes from one move to the next, so the memo below holds for the whole drag.
  const [still, liftedId] = lifted ? [data, lifted.id] : [shown, undefined];
  // Must not read `shown` directly: as a dependency it would bring back the full painting at each
  // move.
  const drawn = useMemo(() => {
    const lines = grid.isShown ? <Grid view={view} step={squares} /> : undefined;
    const plan = { data: still, saved: data.plan, floorId, liftedId, urls, grid: lines };
    return <PlanDrawing ref={drawing} {...plan} />;
  }, [drawing, still, data.plan, floorId, liftedId, urls, grid.isShown, view, squares]);
  return (
    <MapStage
      {...hand.stageProps}
      aria-label={t("boards.plan.canvas")}
      drawn={drawn}
      drawing={drawn}
      widthMeters={widthMeters}
    >
      {lifted && <Furniture item={lifted} widthMeters={widthMeters} />}
      {chosen && (
        <ChosenAids session={session} chosen={chosen} view={view} canReshape={tool === "select"} onGrab={hand.pull} />
      )}
      <DraftAids
        tool={tool}
        points={points}
        aim={aim.at && (isOpeningTool(tool) ? onWall(floor, aim.at, reachOfWalls(view)) : snap(aim.at))}
        hasCross={aim.isCross}
        widthMeters={widthMeters}
      />
    </MapStage>
  );
}

/** How near a door has to be dropped to sit in a wall. */
function reachOfWalls({ unitsPerPx }: DrawingView): number {
  // 28 screen pixels when zoomed out, but no less than 28 units when zoomed in: 56 at 2 units per
  // pixel, 28 at 0.5.
  return 28 * Math.max(1, unitsPerPx);
}

/**
 * Searches with the same reach as `build`, so the draft finds a wall just where a press would.
 * With none near, the point stays as it is.
 */
function onWall(floor: Floor, point: Point, reach: number): Point {
  return nearestWall(floor, ...point, reach)?.point ?? point;
}

/**
 * Gives undefined for an id or an index that isn't there, and `snap` then passes no exception on.
 */
function cornerOf(floor: Floor, { type, id }: PlanRef, index: number): Point | undefined {
  const lines: readonly { readonly id: string; readonly points: readonly Point[] }[] =
    type === "wall" ? floor.walls : floor.rooms;
  return lines.find((line) => line.id === id)?.points[index];
}
