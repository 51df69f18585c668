import { type HandlePull, newId, type Point, type SketchData, snapValue } from "@marlevo/core";
import { type Handle, type ScreenPoint, startDrag, useEscapeOnDrawing } from "@marlevo/kit";
import { type KeyboardEvent, type MouseEvent, type PointerEvent, useRef, useState } from "react";
import type { DeskTool } from "./ToolRail";
import { useAim } from "./useAim";
import type { Desk, MapChange, ThingRef } from "./useDesk";

/** What can be done to the things on the sheet, each by a function of `core`. */
export interface MapVerbs<Ref> {
  readonly move: (data: SketchData, ref: Ref, right: number, down: number) => SketchData;
  readonly remove: (data: SketchData, ref: Ref) => SketchData;
  readonly transform: (data: SketchData, ref: Ref, pull: HandlePull) => SketchData;
  readonly movePoint: (data: SketchData, ref: Ref, index: number, x: number, y: number) => SketchData;
  readonly insertPoint: (data: SketchData, ref: Ref, afterIndex: number, x: number, y: number) => SketchData;
  readonly removePoint: (data: SketchData, ref: Ref, index: number) => SketchData;
  /** By a right angle. */
  readonly turn?: (data: SketchData, ref: Ref) => SketchData;
}

interface Hand<Tool extends string, Ref extends ThingRef> {
  readonly desk: Desk<Tool, Ref>;
  readonly tool: DeskTool<Tool | "select">;
  readonly verbs: MapVerbs<Ref>;
  readonly parseRef: (text: string | undefined) => Ref | undefined;
  /** What is drawn on. A drawing on its way belongs to it, and to its tool. */
  readonly sheetId?: string;
  /** Between two lines of the grid, if things hold to it. */
  readonly step?: number;
  /** Where a point comes to lie. A corner that is dragged must not hold itself back. */
  readonly snap?: (point: Point, corner?: number) => Point;
  /** What else than a press begins where the tool comes down. */
  readonly onDraw?: (press: PointerEvent) => void;
  /** What a single press makes, wherever it comes from. */
  readonly onPress: (point: Point, shift: boolean) => void;
  /** A line is drawn to its end. False when it needs more points. */
  readonly onFinish: (points: readonly Point[]) => boolean;
  readonly fullText: string;
}

/** What the pointer and the keys do on a map or a floor plan, whatever its tools make. */
export function useMapHand<Tool extends string, Ref extends ThingRef>(hand: Hand<Tool, Ref>) {
  const { desk, tool, verbs, parseRef, sheetId = "", step = 0, snap = (point) => point } = hand;
  const { data, shown, view, stage, chosen, choose, setTool, edit, preview } = desk;
  const [draft, setDraft] = useState(NO_DRAFT);
  const aim = useAim(view, tool.id);
  const drawnWith = `${tool.id} ${sheetId}`;
  const { points, trail } = draft.drawnWith === drawnWith ? draft : NO_DRAFT;
  const isSelecting = tool.id === "select";
  const isBuilding = !isSelecting && tool.id !== "hand";
  const textPlacedAt = useRef(Number.NEGATIVE_INFINITY);

  const place = ({ clientX, clientY }: ScreenPoint) => view.toDrawing({ clientX, clientY });
  const isNear = (a: Point, b: Point, reachPx: number) =>
    Math.hypot(a[0] - b[0], a[1] - b[1]) < reachPx * view.unitsPerPx;
  const setPoints = (next: readonly Point[]) => setDraft({ drawnWith, points: next });

  /** Shows a change while it is dragged. The saved map stays as it is until the author lets go. */
  function drag(press: PointerEvent, thresholdPx: number, changeAt: (pointer: PointerPlace) => MapChange): void {
    press.stopPropagation();
    let change: MapChange | undefined;
    const show = (pointer: PointerPlace) => {
      change = changeAt(pointer);
      preview(change);
    };
    if (thresholdPx === 0) show(press);
    startDrag(press, {
      thresholdPx,
      onMove: (_, pointer) => show(pointer),
      onDrop() {
        preview(null);
        if (change) edit(change);
      },
      onCancel: () => preview(null),
    });
  }

  function pickUp(press: PointerEvent): void {
    const { vertex, mid, item } =
      (press.target as Element).closest<SVGElement>("[data-vertex], [data-mid], [data-item]")?.dataset ?? {};
    const from = place(press);
    if (chosen && vertex !== undefined) {
      const corner = Number(vertex);
      if (press.shiftKey) {
        press.stopPropagation();
        edit((map) => verbs.removePoint(map, chosen, corner));
        return;
      }
      drag(press, 1, (pointer) => {
        const to = snap(place(pointer), corner);
        return (map) => verbs.movePoint(map, chosen, corner, ...to);
      });
    } else if (chosen && mid !== undefined) {
      drag(press, 0, (pointer) => {
        const to = pointer === press ? from : snap(place(pointer));
        return (map) => verbs.insertPoint(map, chosen, Number(mid), ...to);
      });
    } else {
      const ref = parseRef(item) ?? null;
      choose(ref);
      if (!ref) return;
      drag(press, 3, (pointer) => {
        const [x, y] = place(pointer);
        return (map) => verbs.move(map, ref, snapValue(x - from[0], step), snapValue(y - from[1], step));
      });
    }
  }

  /** Takes hold of the frame around a thing. */
  function pull(ref: Ref, handle: Handle | "rot", press: PointerEvent): void {
    const from = place(press);
    drag(press, 2, (pointer) => {
      const way = { handle, from, to: place(pointer), shift: pointer.shiftKey };
      return (map) => verbs.transform(map, ref, way);
    });
  }

  /** Puts a new thing on the sheet and chooses it. */
  function add(type: Ref["type"], make: (map: SketchData, id: string) => SketchData): string | undefined {
    const id = newId();
    aim.hide(); // the arrows move what was just placed
    if (!edit((map) => make(map, id))) {
      desk.tell(hand.fullText);
      return undefined;
    }
    choose({ type, id } as Ref);
    if (type === "label") {
      setTool("select"); // its text is written at once
      textPlacedAt.current = performance.now();
    }
    return id;
  }

  function finish(line: readonly Point[]): void {
    if (!hand.onFinish(line)) return;
    setDraft(NO_DRAFT);
    aim.hide();
  }

  function addPoint(point: Point): void {
    const [first, last] = [points[0], points.at(-1)];
    const isClosed = tool.closesPx && points.length >= 3 && first && isNear(point, first, tool.closesPx);
    if (isClosed || (last && isNear(point, last, 9))) finish(points);
    else setPoints([...points, point]);
  }

  function onPointerDown(press: PointerEvent): void {
    if (press.button !== 0) return;
    if (!isSelecting) hand.onDraw?.(press);
    else if (performance.now() - textPlacedAt.current > DOUBLE_CLICK_MS) pickUp(press);
    else press.stopPropagation();
  }

  /** Makes something where the cross is, or shows it first. */
  function onEnter(): void {
    if (!aim.isCross && points.length > 0) finish(points);
    else if (aim.isCross && aim.at) hand.onPress(aim.at, false);
    else {
      choose(null);
      aim.showCross();
    }
  }

  function onArrow([right, down]: Point, shift: boolean): boolean {
    const far = (step || 4 * Math.max(view.unitsPerPx, 0.25)) * (shift ? 5 : 1);
    if (aim.isCross) aim.moveCross(right * far, down * far);
    else if (chosen && points.length === 0) edit((map) => verbs.move(map, chosen, right * far, down * far));
    else if (isBuilding) aim.showCross();
    else return false;
    return true;
  }

  function onKeyDown(key: KeyboardEvent): void {
    if (key.ctrlKey || key.metaKey || key.altKey) return;
    const free = points.length === 0 ? chosen : null;
    const { turn } = verbs;
    const way = ARROWS[key.key];
    if (way) {
      if (!onArrow(way, key.shiftKey)) return;
    } else if (key.key === "Enter" && isBuilding) onEnter();
    else if (key.key === "Backspace" && points.length > 0) setPoints(points.slice(0, -1));
    else if ((key.key === "Delete" || key.key === "Backspace") && free) {
      edit((map) => verbs.remove(map, free));
      choose(null);
    } else if (key.key.toLowerCase() === "r" && free && turn) edit((map) => turn(map, free));
    else return;
    key.preventDefault();
    key.stopPropagation();
  }

  useEscapeOnDrawing(() => {
    if (points.length > 0) setDraft(NO_DRAFT);
    else if (aim.isCross) aim.hide();
    else if (chosen) choose(null);
    else setTool("select");
  });

  return {
    ...{ points, trail, aim, isNear, place, setPoints, addPoint, finish, add, pull },
    /** The way of a hand that draws without stopping. */
    setTrail: (next?: readonly Point[]) => setDraft({ drawnWith, points, trail: next }),
    stageProps: {
      ref: stage,
      view,
      hand: isSelecting ? "ground" : tool.id === "hand" ? "everywhere" : "never",
      className: isBuilding ? "mlv-stage--building" : undefined,
      isHeld: shown !== data,
      onPointerDown,
      onPointerMove(pointer: PointerEvent) {
        if (tool.aims || (tool.isLine && points.length > 0)) aim.follow(place(pointer));
      },
      onPointerLeave: () => aim.follow(undefined),
      // The first press may have opened a box to write in; the second leaves the keyboard there.
      onMouseDown: (press: MouseEvent) => press.detail > 1 && press.preventDefault(),
      onClick(click: MouseEvent) {
        if (isBuilding && (click.detail <= 1 || tool.isLine)) hand.onPress(place(click), click.shiftKey);
      },
      onKeyDown,
    } as const,
  };
}

type PointerPlace = ScreenPoint & { readonly shiftKey: boolean };

interface Draft {
  readonly drawnWith: string;
  readonly points: readonly Point[];
  readonly trail?: readonly Point[] | undefined;
}

const NO_DRAFT: Draft = { drawnWith: "", points: [] };

/** No system waits longer for the second press. */
const DOUBLE_CLICK_MS = 500;

/** The ways of the arrow keys, to the right and down. */
const ARROWS: Readonly<Record<string, Point>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};
