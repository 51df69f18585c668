import {
  alignWith,
  buildFloor,
  buildRoom,
  buildWall,
  dragHandle,
  type Floor,
  findFloor,
  gridStep,
  insertPlanPoint,
  movePlanItem,
  movePlanPoint,
  type NewThing,
  nearestWall,
  newId,
  type Plan,
  type PlanRef,
  type Point,
  placeThing,
  removePlanItem,
  removePlanPoint,
  snapFurniture,
  snapToFloor,
  snapValue,
  spansRoom,
  turnQuarter,
} from "@marlevo/core";
import { type DrawingView, type Handle, type ScreenPoint, startDrag } from "@marlevo/kit";
import { type KeyboardEvent, type MouseEvent, type PointerEvent, type Ref, useMemo, useState } from "react";
import { t } from "../../../i18n/t";
import { ARROWS, dragChange, findMarks, type PointerPlace } from "../desk/dragChange";
import { MapStage } from "../desk/MapStage";
import { useAim } from "../desk/useAim";
import { ChosenAids } from "./ChosenAids";
import { DraftAids } from "./DraftAids";
import { Furniture } from "./drawing/Furniture";
import { Grid } from "./drawing/Grid";
import { PlanDrawing } from "./drawing/PlanDrawing";
import { type PlanChange, type PlanSession, parseRef } from "./planSession";
import "./PlanStage.css";
import { isLineTool, isOpeningTool, isRoomTool } from "./tools";

interface PlanStageProps {
  readonly session: PlanSession;
  readonly view: DrawingView;
  readonly urls: ReadonlyMap<string, string>;
  readonly ref: Ref<HTMLDivElement>;
  /** The floor itself, without the aids. */
  readonly drawing: Ref<SVGSVGElement>;
}

/** The plan on its sheet, and what the pointer and the keys do to it. */
export function PlanStage({ session, view, urls, ref, drawing }: PlanStageProps) {
  const { data, shown, site, floor, tool, setTool, chosen, choose, edit, tell, preview } = session;
  const { grid, itemKind, image, setNewLabelId } = session;
  /** The corners placed so far. They belong to the tool and the floor they were begun with. */
  const [draft, setDraft] = useState<Draft>(NO_DRAFT);
  const aim = useAim(view, tool);
  const points = draft.tool === tool && draft.floorId === site.floorId ? draft.points : NO_DRAFT.points;
  const last = points[points.length - 1];
  const isBuilding = tool !== "select" && tool !== "hand";
  const savedFloor = findFloor(data.plan, site.floorId);
  const squares = gridStep(site.widthMeters, grid.meters);
  const step = grid.isMagnetic ? squares : 0;

  function pointAt({ clientX, clientY }: ScreenPoint): Point {
    return view.toDrawing({ clientX, clientY });
  }

  /** `except` is where a dragged corner was: it must not hold itself back. */
  function snapped(point: Point, except?: Point): Point {
    return snapToFloor(savedFloor, point, { step, reach: 10 * view.unitsPerPx, except });
  }

  function isNear(a: Point, b: Point, reachPx: number): boolean {
    return Math.hypot(a[0] - b[0], a[1] - b[1]) < reachPx * view.unitsPerPx;
  }

  function setPoints(next: readonly Point[]): void {
    setDraft({ tool, floorId: site.floorId, points: next });
  }

  function drag(press: PointerEvent, thresholdPx: number, changeAt: (pointer: PointerPlace) => PlanChange): void {
    dragChange(press, { thresholdPx, changeAt, preview, edit });
  }

  function pickUp(press: PointerEvent): void {
    const { vertex, mid, ...under } = findMarks(press);
    const item = parseRef(under.item);
    const { floorId } = site;
    const from = pointAt(press);
    if (chosen && vertex !== undefined) {
      if (press.shiftKey) {
        press.stopPropagation();
        edit((plan) => removePlanPoint(plan, floorId, chosen, vertex));
        return;
      }
      const corner = cornerOf(savedFloor, chosen, vertex);
      drag(press, 1, (pointer) => {
        const to = snapped(pointAt(pointer), corner);
        return (plan) => movePlanPoint(plan, floorId, chosen, vertex, ...to);
      });
    } else if (chosen && mid !== undefined) {
      drag(press, 0, (pointer) => {
        const to = pointer === press ? from : snapped(pointAt(pointer));
        return (plan) => insertPlanPoint(plan, floorId, chosen, mid, ...to);
      });
    } else {
      choose(item ?? null);
      if (!item) return;
      drag(press, 3, (pointer) => {
        const [x, y] = pointAt(pointer);
        const [right, down] = [snapValue(x - from[0], step), snapValue(y - from[1], step)];
        return (plan) => movePlanItem(plan, floorId, item, right, down);
      });
    }
  }

  function pull(ref: PlanRef, handle: Handle | "rot", press: PointerEvent): void {
    const from = pointAt(press);
    drag(press, 2, (pointer) => {
      const way = { handle, from, to: pointAt(pointer), shift: pointer.shiftKey };
      return (plan) => dragHandle(plan, site.floorId, ref, way);
    });
  }

  function drawRoom(press: PointerEvent): void {
    const from = snapped(pointAt(press));
    let to = from;
    startDrag(press, {
      onMove(_, pointer) {
        to = snapped(pointAt(pointer));
        setPoints([from]);
        aim.follow(to);
      },
      onDrop: () => closeRoom(from, to),
      onCancel: () => setDraft(NO_DRAFT),
    });
  }

  function closeRoom(from: Point, to: Point): void {
    setDraft(NO_DRAFT);
    if (spansRoom(from, to)) put((plan, id) => buildRoom(plan, site, from, to, tool === "roundRoom", id), "room");
  }

  function put(add: (plan: Plan, id: string) => Plan, type: PlanRef["type"]): void {
    const id = newId();
    aim.hide(); // the arrows move what was just placed
    if (!edit((plan) => add(plan, id))) {
      tell(t("boards.plan.full"));
      return;
    }
    choose({ type, id });
    if (type === "label") setNewLabelId(id);
  }

  /** With too few points nothing was drawn. */
  function finish(line: readonly Point[]): void {
    setDraft(NO_DRAFT);
    aim.hide();
    if (tool === "wall" && line.length >= 2) put((plan, id) => buildWall(plan, site, line, id), "wall");
    if (tool === "floor" && line.length >= 3) put((plan, id) => buildFloor(plan, site, line, id), "room");
  }

  function addPoint(point: Point): void {
    const closes = tool === "floor" && points.length >= 3 && points[0] && isNear(point, points[0], 12);
    if (closes || (last && isNear(point, last, 9))) finish(points);
    else setPoints([...points, point]);
  }

  /** What a single press builds, wherever it comes from. */
  function build(point: Point, shift: boolean): void {
    const place = (thing: NewThing, at: Point) => put((plan, id) => placeThing(plan, site, thing, at, id), thing.type);
    if (isLineTool(tool)) addPoint(shift ? alignWith(last, snapped(point)) : snapped(point));
    else if (isOpeningTool(tool)) {
      const reach = reachOfWalls(view);
      const isOnWall = nearestWall(floor, ...point, reach) !== null;
      place({ type: "opening", kind: tool, reach }, isOnWall ? point : snapped(point));
    } else if (tool === "stairs") place({ type: "stairs" }, snapped(point));
    else if (tool === "item") place({ type: "item", kind: itemKind }, snapFurniture(point, step));
    else if (tool === "image" && image) place({ type: "image", ...image }, snapFurniture(point, step));
    else if (tool === "label") {
      place({ type: "label", text: t("boards.plan.newLabel") }, snapped(point));
      setTool("select"); // its name is written at once
    }
  }

  function onPointerDown(press: PointerEvent): void {
    if (press.button !== 0) return;
    if (tool === "select") pickUp(press);
    else if (isRoomTool(tool)) drawRoom(press);
  }

  function onClick(click: MouseEvent): void {
    if (click.detail <= 1 || isLineTool(tool)) build(pointAt(click), click.shiftKey);
  }

  /** Builds where the cross is, or shows it first. */
  function onEnter(): void {
    if (!aim.isCross && points.length > 0) finish(points);
    else if (!aim.isCross || !aim.at) {
      choose(null);
      aim.showCross();
    } else if (!isRoomTool(tool)) build(aim.at, false);
    else if (last) closeRoom(last, snapped(aim.at));
    else setPoints([snapped(aim.at)]);
  }

  function onArrow([right, down]: Point, shift: boolean): boolean {
    const far = (step || 4 * Math.max(view.unitsPerPx, 0.25)) * (shift ? 5 : 1);
    if (aim.isCross) aim.moveCross(right * far, down * far);
    else if (chosen && points.length === 0) {
      edit((plan) => movePlanItem(plan, site.floorId, chosen, right * far, down * far));
    } else if (isBuilding) aim.showCross();
    else return false;
    return true;
  }

  function onKeyDown(key: KeyboardEvent): void {
    if (key.ctrlKey || key.metaKey || key.altKey) return;
    const isFree = chosen !== null && points.length === 0;
    const way = ARROWS[key.key];
    if (way) {
      if (!onArrow(way, key.shiftKey)) return;
    } else if (key.key === "Escape" && points.length > 0) setDraft(NO_DRAFT);
    else if (key.key === "Escape" && aim.isCross) aim.hide();
    else if (key.key === "Escape" && chosen) choose(null);
    else if (key.key === "Escape" && tool !== "select") setTool("select");
    else if (key.key === "Enter" && isBuilding) onEnter();
    else if (key.key === "Backspace" && points.length > 0) setPoints(points.slice(0, -1));
    else if ((key.key === "Delete" || key.key === "Backspace") && isFree) {
      edit((plan) => removePlanItem(plan, site.floorId, chosen));
      choose(null);
    } else if (key.key.toLowerCase() === "r" && isFree) edit((plan) => turnQuarter(plan, site.floorId, chosen));
    else return;
    key.preventDefault();
    key.stopPropagation();
  }

  // Dragged furniture is lifted off the drawing: painting a full house anew takes longer than a frame.
  const isLifted = chosen?.type === "item" && shown !== data;
  const lifted = isLifted ? floor.items.find(({ id }) => id === chosen.id) : undefined;
  const [still, liftedId] = lifted ? [data, lifted.id] : [shown, undefined];
  const drawn = useMemo(() => {
    const lines = grid.isShown ? <Grid view={view} step={squares} /> : undefined;
    const plan = { data: still, floorId: site.floorId, liftedId, urls, grid: lines };
    return <PlanDrawing ref={drawing} {...plan} />;
  }, [drawing, still, site.floorId, liftedId, urls, grid.isShown, view, squares]);
  return (
    <MapStage
      ref={ref}
      view={view}
      aria-label={t("boards.plan.canvas")}
      hand={tool === "select" ? "ground" : tool === "hand" ? "everywhere" : "never"}
      className={isBuilding ? "mlv-stage--building" : undefined}
      drawn={drawn}
      drawing={drawn}
      isHeld={shown !== data}
      widthMeters={site.widthMeters}
      onPointerDown={onPointerDown}
      onPointerMove={(pointer) => {
        if (isOpeningTool(tool) || (isLineTool(tool) && last)) aim.follow(pointAt(pointer));
      }}
      onPointerLeave={() => aim.follow(undefined)}
      onClick={onClick}
      onKeyDown={onKeyDown}
    >
      {lifted && <Furniture item={lifted} widthMeters={site.widthMeters} />}
      {chosen && (
        <ChosenAids session={session} chosen={chosen} view={view} canReshape={tool === "select"} onGrab={pull} />
      )}
      <DraftAids
        tool={tool}
        points={points}
        aim={aim.at && (isOpeningTool(tool) ? onWall(floor, aim.at, reachOfWalls(view)) : snapped(aim.at))}
        hasCross={aim.isCross}
        widthMeters={site.widthMeters}
      />
    </MapStage>
  );
}

interface Draft {
  readonly tool: string;
  readonly floorId: string;
  readonly points: readonly Point[];
}

const NO_DRAFT: Draft = { tool: "", floorId: "", points: [] };

/** How near a door has to be dropped to sit in a wall. */
function reachOfWalls({ unitsPerPx }: DrawingView): number {
  return 28 * Math.max(1, unitsPerPx);
}

function onWall(floor: Floor, point: Point, reach: number): Point {
  return nearestWall(floor, ...point, reach)?.point ?? point;
}

function cornerOf(floor: Floor, { type, id }: PlanRef, index: number): Point | undefined {
  const lines: readonly { readonly id: string; readonly points: readonly Point[] }[] =
    type === "wall" ? floor.walls : floor.rooms;
  return lines.find((line) => line.id === id)?.points[index];
}
