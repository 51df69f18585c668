import {
  addImage,
  addLabel,
  addMark,
  addPath,
  addShape,
  brushStroke,
  fitImageBox,
  insertPoint,
  isFullOfTerrain,
  type MarkKind,
  moveItem,
  movePoint,
  newId,
  type Point,
  PolygonError,
  paintTerrain,
  removeItem,
  removePoint,
  type SketchData,
  type SketchRef,
  simplifyPoints,
  transformItem,
} from "@marlevo/core";
import { type DrawingView, type Handle, type ScreenPoint, startDrag } from "@marlevo/kit";
import { type KeyboardEvent, type MouseEvent, type PointerEvent, type Ref, useState } from "react";
import { t } from "../../../i18n/t";
import { ARROWS, dragChange, findMarks, type MapChange, type PointerPlace } from "../desk/dragChange";
import { MapStage } from "../desk/MapStage";
import { useAim } from "../desk/useAim";
import type { ImageToPlace } from "../desk/usePickImage";
import { ChosenAids } from "./ChosenAids";
import { DraftAids } from "./DraftAids";
import { SketchDrawing, SketchThings } from "./drawing/SketchDrawing";
import { parseRef, type SketchSession } from "./sketchSession";
import "./SketchStage.css";
import { isPathTool, isShapeTool } from "./tools";
import { useLiftedThing } from "./useLiftedThing";

interface SketchStageProps {
  readonly ref: Ref<HTMLDivElement>;
  readonly session: SketchSession;
  readonly view: DrawingView;
  /** The map itself, without the aids, and the sea under it. */
  readonly drawing: Ref<SVGSVGElement>;
  readonly sea: Ref<SVGSVGElement>;
  readonly markKind: MarkKind;
  readonly image: ImageToPlace | null;
  readonly urls: ReadonlyMap<string, string>;
}

/** The map on its sheet, and what the pointer and the keys do to it. */
export function SketchStage(props: SketchStageProps) {
  const { ref, session, view, drawing, sea, markKind, image, urls } = props;
  const { data, shown, tool, setTool, chosen, choose, edit, tell, preview, brush, nameOf, mapOf, openMap } = session;
  const { drawn, lifted } = useLiftedThing(session);
  /** The points placed so far, which belong to the tool they were begun with. */
  const [draft, setDraft] = useState<Draft>(NO_DRAFT);
  const aim = useAim(view, tool);
  const points = draft.tool === tool ? draft.points : [];
  const free = draft.tool === tool ? draft.free : undefined;
  const isDrawing = isShapeTool(tool) || isPathTool(tool);
  const isPlacing = tool !== "select" && tool !== "hand";

  function place({ clientX, clientY }: ScreenPoint): Point {
    return view.toDrawing({ clientX, clientY });
  }

  function isNear(a: Point, b: Point, reachPx: number): boolean {
    return Math.hypot(a[0] - b[0], a[1] - b[1]) < reachPx * view.unitsPerPx;
  }

  function drag(press: PointerEvent, thresholdPx: number, changeAt: (pointer: PointerPlace) => MapChange): void {
    dragChange(press, { thresholdPx, changeAt, preview, edit });
  }

  function pickUp(press: PointerEvent): void {
    const { vertex, mid, ...under } = findMarks(press);
    const item = parseRef(under.item);
    const from = place(press);
    if (chosen && vertex !== undefined) {
      if (press.shiftKey) {
        press.stopPropagation();
        edit((map) => removePoint(map, chosen, vertex));
      } else drag(press, 1, (pointer) => (map) => movePoint(map, chosen, vertex, ...place(pointer)));
      return;
    }
    if (chosen && mid !== undefined) {
      drag(press, 0, (pointer) => (map) => insertPoint(map, chosen, mid, ...place(pointer)));
      return;
    }
    choose(item ?? null);
    if (item) {
      drag(press, 3, (pointer) => {
        const [x, y] = place(pointer);
        return (map) => moveItem(map, item, x - from[0], y - from[1]);
      });
    }
  }

  function pull(ref: SketchRef, handle: Handle | "rot", press: PointerEvent): void {
    const from = place(press);
    drag(press, 2, (pointer) => {
      const way = { handle, from, to: place(pointer), shift: pointer.shiftKey };
      return (map) => transformItem(map, ref, way);
    });
  }

  function drawTrail(press: PointerEvent): void {
    let trail: readonly Point[] = [place(press)];
    let end = trail;
    const show = (next?: readonly Point[]) => setDraft({ ...NO_DRAFT, tool, trail: next });
    show(trail);
    startDrag(press, {
      thresholdPx: 0,
      onMove(_, pointer) {
        const point = place(pointer);
        const last = trail[trail.length - 1] ?? point;
        end = [...trail, point];
        if (isNear(point, last, Math.max(2, brush.size / 5 / view.unitsPerPx))) return;
        trail = end;
        show(trail);
      },
      onDrop() {
        show();
        paint(end);
      },
      onCancel: () => show(),
    });
  }

  function paint(trail: readonly Point[]): void {
    choose(null);
    try {
      const isPainted = edit((map) => paintTerrain(map, brushStroke(trail, brush.size), brush.mode, brush.kind));
      if (!isPainted && isFullOfTerrain(data)) tell(t("boards.sketch.full"));
    } catch (error) {
      if (!(error instanceof PolygonError)) throw error;
      tell(error.message);
    }
  }

  function drawFreely(press: PointerEvent): void {
    let line: readonly Point[] = [place(press)];
    startDrag(press, {
      thresholdPx: 6,
      onMove(_, pointer) {
        const point = place(pointer);
        if (isNear(point, line[line.length - 1] ?? point, 4) && line.length > 1) return;
        line = [...line, point];
        setDraft({ ...NO_DRAFT, tool, points, free: line });
      },
      onDrop() {
        setDraft(NO_DRAFT);
        finish(simplifyPoints(line, 3 * view.unitsPerPx));
      },
      onCancel: () => setDraft(NO_DRAFT),
    });
  }

  function finish(line: readonly Point[]): void {
    if (isShapeTool(tool) && line.length >= 3) {
      add("shape", (map, id) => addShape(map, { kind: tool, points: line }, id));
    } else if (isPathTool(tool) && line.length >= 2) {
      add("path", (map, id) => addPath(map, { kind: tool, points: line }, id));
    } else return;
    setDraft(NO_DRAFT);
    aim.hide();
  }

  /** Puts a new thing on the map and chooses it. */
  function add(type: SketchRef["type"], make: (map: SketchData, id: string) => SketchData): void {
    const id = newId();
    if (edit((map) => make(map, id))) choose({ type, id });
    else tell(t("boards.sketch.full"));
  }

  function addPoint(point: Point): void {
    const [first, last] = [points[0], points[points.length - 1]];
    const closes = isShapeTool(tool) && points.length >= 3 && first && isNear(point, first, 14);
    if ((last && isNear(point, last, 9)) || closes) finish(points);
    else setDraft({ ...NO_DRAFT, tool, points: [...points, point] });
  }

  /** What a single press puts on the map. */
  function put([x, y]: Point): void {
    switch (tool) {
      case "mark":
        add("mark", (map, id) => addMark(map, { kind: markKind, x, y }, id));
        break;
      case "label":
        add("label", (map, id) => addLabel(map, { x, y, text: t("boards.sketch.newLabel") }, id));
        setTool("select"); // its text is written at once
        break;
      case "image":
        if (image) add("image", (map, id) => addImage(map, { ...image, x, y, ...fitImageBox(260, image.aspect) }, id));
        break;
      default:
        if (isDrawing) addPoint([x, y]);
    }
  }

  function onPointerDown(press: PointerEvent): void {
    if (press.button !== 0) return;
    if (tool === "select") pickUp(press);
    else if (tool === "brush") drawTrail(press);
    else if (isDrawing) drawFreely(press);
  }

  function onClick(click: MouseEvent): void {
    if (click.detail <= 1 || isDrawing) put(place(click));
  }

  function onDoubleClick(click: MouseEvent): void {
    const item = parseRef(findMarks(click).item);
    const mark = item?.type === "mark" && data.marks.find(({ id }) => id === item.id);
    const mapId = mark && mapOf(mark);
    if (mapId && (tool === "select" || tool === "hand")) openMap(mapId);
  }

  /** Puts something where the cross is, or shows it first. */
  function onEnter(): void {
    if (!aim.isCross && points.length > 0) finish(points);
    else if (!aim.isCross || !aim.at) {
      choose(null);
      aim.showCross();
    } else if (tool === "brush") paint([aim.at]);
    else {
      if (!isDrawing) aim.hide(); // the arrows move what was just placed
      put(aim.at);
    }
  }

  function onArrow([right, down]: Point, shift: boolean): boolean {
    const far = (shift ? 20 : 4) * Math.max(view.unitsPerPx, 0.25);
    if (aim.isCross) aim.moveCross(right * far, down * far);
    else if (chosen && points.length === 0) edit((map) => moveItem(map, chosen, right * far, down * far));
    else if (isPlacing) aim.showCross();
    else return false;
    return true;
  }

  function onKeyDown(key: KeyboardEvent): void {
    if (key.ctrlKey || key.metaKey || key.altKey) return;
    const way = ARROWS[key.key];
    if (way) {
      if (!onArrow(way, key.shiftKey)) return;
    } else if (key.key === "Escape" && points.length > 0) setDraft(NO_DRAFT);
    else if (key.key === "Escape" && aim.isCross) aim.hide();
    else if (key.key === "Escape" && chosen) choose(null);
    else if (key.key === "Escape" && tool !== "select") setTool("select");
    else if (key.key === "Enter" && isPlacing) onEnter();
    else if (key.key === "Backspace" && points.length > 0) {
      setDraft({ ...NO_DRAFT, tool, points: points.slice(0, -1) });
    } else if ((key.key === "Delete" || key.key === "Backspace") && chosen) {
      edit((map) => removeItem(map, chosen));
      choose(null);
    } else return;
    key.preventDefault();
    key.stopPropagation();
  }

  return (
    <MapStage
      ref={ref}
      view={view}
      aria-label={t("boards.sketch.canvas")}
      hand={tool === "select" ? "ground" : tool === "hand" ? "everywhere" : "never"}
      className={isPlacing ? "mlv-stage--building" : undefined}
      drawn={drawn}
      isHeld={shown !== data}
      drawing={<SketchDrawing data={drawn} {...{ nameOf, mapOf, urls, sea }} map={drawing} />}
      widthMeters={shown.widthMeters}
      onPointerDown={onPointerDown}
      onPointerMove={(pointer) => {
        if (points.length > 0 || tool === "brush") aim.follow(place(pointer));
      }}
      onPointerLeave={() => aim.follow(undefined)}
      onClick={onClick}
      onDoubleClick={onDoubleClick}
      onKeyDown={onKeyDown}
    >
      {lifted && <SketchThings data={lifted} nameOf={nameOf} mapOf={mapOf} urls={urls} />}
      {chosen && <ChosenAids data={shown} chosen={chosen} view={view} canReshape={tool === "select"} onGrab={pull} />}
      <DraftAids
        points={points}
        free={free}
        trail={draft.trail}
        aim={isPlacing ? aim.at : undefined}
        hasCross={aim.isCross}
        closes={isShapeTool(tool)}
        brush={tool === "brush" ? brush : undefined}
      />
    </MapStage>
  );
}

interface Draft {
  readonly tool: string;
  readonly points: readonly Point[];
  /** The line of a hand that draws without stopping. */
  readonly free?: readonly Point[] | undefined;
  /** Where the brush has been. */
  readonly trail?: readonly Point[] | undefined;
}

const NO_DRAFT: Draft = { tool: "", points: [] };
