import { type Board, boardSketch, type SketchData } from "@marlevo/core";
import { type DrawingView, takeFreeKeyboard, useDrawingView } from "@marlevo/kit";
import { type RefObject, useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { useBoardEdit } from "../../lore/boards/editor/useBoard";
import { MAP_VIEW } from "./MapStage";

/** A change of a map. It is made on what the map holds when it is saved, which may be newer than what is drawn. */
export type MapChange = (data: SketchData) => SketchData;

/** What a press on the drawing, or a line of the list, means. */
export interface ThingRef {
  readonly type: string;
  readonly id: string;
}

/** An open map or floor plan, as its drawing, its tools and its panel all see it. */
export interface Desk<Tool extends string, Ref extends ThingRef> {
  readonly board: Board;
  /** The map as it is saved. */
  readonly data: SketchData;
  /** The same with whatever is being dragged. */
  readonly shown: SketchData;
  readonly view: DrawingView;
  readonly stage: RefObject<HTMLDivElement | null>;
  readonly tool: Tool | "select";
  readonly setTool: (tool: Tool | "select") => void;
  readonly chosen: Ref | null;
  readonly choose: (ref: Ref | null) => void;
  /** Chooses a thing that may lie out of sight. */
  readonly find: (ref: Ref) => void;
  /** Changes under one `key` in quick succession are one step back. False when it changed nothing, as on a full map. */
  readonly edit: (change: MapChange, key?: string) => boolean;
  /** Shows a change without saving it, or the saved map again. */
  readonly preview: (change: MapChange | null) => void;
  /** Says beside the tool why nothing happened, until the next change. */
  readonly tell: (problem: string) => void;
  readonly problem: string;
}

/** It opens on what the author has looked for. */
export function useDesk<Tool extends string, Ref extends ThingRef>(board: Board, found?: Ref): Desk<Tool, Ref> {
  const data = boardSketch(board);
  const save = useBoardEdit(board.id, boardSketch);
  const view = useDrawingView(MAP_VIEW);
  const stage = useRef<HTMLDivElement>(null);
  const [tool, setTool] = useState<Tool | "select">("select");
  const [chosen, choose] = useState<Ref | null>(found ?? null);
  const [change, setChange] = useState<{ readonly make: MapChange } | null>(null);
  const [problem, tell] = useState("");
  const shown = useMemo(() => change?.make(data) ?? data, [change, data]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the details that had the keyboard may have gone with the thing
  useLayoutEffect(() => takeFreeKeyboard(stage.current), [chosen]);

  const find = useCallback(
    (ref: Ref) => {
      setTool("select");
      choose(ref);
      requestAnimationFrame(() => reveal(view, stage.current, ref));
    },
    [view],
  );

  // biome-ignore lint/correctness/useExhaustiveDependencies: only on opening
  useEffect(() => found && find(found), []);

  return {
    ...{ board, data, shown, view, stage, tool, setTool, chosen, choose, find, tell, problem },
    edit(make, key) {
      tell("");
      return save(make, key);
    },
    preview: (make) => setChange(make && { make }),
  };
}

function reveal(view: DrawingView, stage: Element | null, { type, id }: ThingRef): void {
  const thing = stage?.querySelector(`[data-item="${CSS.escape(`${type}:${id}`)}"]`)?.getBoundingClientRect();
  if (!thing) return;
  const [x, y] = view.toDrawing({ clientX: thing.left, clientY: thing.top });
  const { unitsPerPx } = view;
  view.reveal({ x, y, width: thing.width * unitsPerPx, height: thing.height * unitsPerPx });
}
