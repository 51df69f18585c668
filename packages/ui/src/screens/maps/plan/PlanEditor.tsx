import {
  addFloor,
  type Board,
  boardSketch,
  findFloor,
  MAX_FLOORS,
  newId,
  type PlanRef,
  removePlanItem,
} from "@marlevo/core";
import { type DrawingView, IconButton, Tabs, ToolRule, takeFreeKeyboard, useDrawingView } from "@marlevo/kit";
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from "react";
import { useAssetUrls } from "../../../components/images/useAssetUrls";
import { t } from "../../../i18n/t";
import { useBoardEdit } from "../../lore/boards/editor/useBoard";
import type { MapChange } from "../desk/dragChange";
import { MapDesk, ToolHint } from "../desk/MapDesk";
import { MAP_VIEW } from "../desk/MapStage";
import type { ImageToPlace } from "../desk/usePickImage";
import { MapExport } from "../export/MapExport";
import { PlanStage } from "./PlanStage";
import { PlanPanel } from "./panel/PlanPanel";
import type { PlanChange, PlanSession } from "./planSession";
import { hintOf, PLAN_TOOLS, type PlanTool } from "./tools";

/** The floor plan of a house. */
export function PlanEditor({ board }: { readonly board: Board }) {
  const data = boardSketch(board);
  const save = useBoardEdit(board.id, boardSketch);
  const view = useDrawingView(MAP_VIEW);
  const [tool, setTool] = useState<PlanTool>("select");
  const [floorPick, setFloorPick] = useState("");
  const [picked, choose] = useState<PlanRef | null>(null);
  const [change, preview] = useState<{ readonly make: MapChange } | null>(null);
  const [grid, setGrid] = useState<PlanSession["grid"]>({ meters: 0.5, isMagnetic: true, isShown: true });
  const [itemKind, setItemKind] = useState<PlanSession["itemKind"]>("chair");
  const [image, setImage] = useState<ImageToPlace | null>(null);
  const [newLabelId, setNewLabelId] = useState<string>();
  const [problem, setProblem] = useState("");
  const stage = useRef<HTMLDivElement>(null);
  const floorTabs = useRef<HTMLDivElement>(null);
  const drawing = useRef<SVGSVGElement>(null);
  const shown = useMemo(() => change?.make(data) ?? data, [change, data]);
  const urls = useAssetUrls(data.plan.floors.flatMap(({ images }) => images.map(({ assetId }) => assetId)));
  const floor = findFloor(shown.plan, floorPick);
  const isThere = picked && removePlanItem(data.plan, floor.id, picked) !== data.plan; // a step back may have taken it away
  const chosen = isThere ? picked : null;
  const { widthMeters } = shown;
  const site = useMemo(() => ({ floorId: floor.id, widthMeters }), [floor.id, widthMeters]);

  function chooseFloor(id: string): void {
    setFloorPick(id);
    choose(null);
  }

  useLayoutEffect(() => takeFreeKeyboard(stage.current), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another tab is the current one
  useLayoutEffect(() => {
    floorTabs.current?.querySelector("[aria-selected=true]")?.scrollIntoView({ block: "nearest", inline: "nearest" });
  }, [floor.id]);

  const find = useCallback(
    (ref: PlanRef, floorId?: string) => {
      setTool("select");
      if (floorId !== undefined) setFloorPick(floorId);
      choose(ref);
      requestAnimationFrame(() => revealThing(view, stage.current, ref));
    },
    [view],
  );

  /** The next keys belong to it. */
  function goToDrawing(): void {
    stage.current?.focus({ preventScroll: true });
  }

  function editAll(make: MapChange, key?: string): boolean {
    setProblem("");
    return save(make, key);
  }

  const session: PlanSession = {
    ...{ data, shown, site, floor, chooseFloor, tool, setTool, chosen, choose, find },
    ...{ grid, setGrid, itemKind, image, setImage, newLabelId, setNewLabelId },
    setItemKind(kind) {
      setItemKind(kind);
      goToDrawing();
    },
    edit: (make, key) => editAll(onPlan(make), key),
    ...{ editAll, tell: setProblem },
    preview: (make) => preview(make && { make: onPlan(make) }),
  };
  const tabs = shown.plan.floors.map(({ id, name }) => ({ value: id, text: name }));

  return (
    <MapDesk
      board={board}
      label={t("boards.plan.label", { name: board.name })}
      panelLabel={t("boards.plan.panel")}
      panel={
        <PlanPanel session={session}>
          <MapExport name={`${board.name} — ${floor.name}`} main={drawing} />
        </PlanPanel>
      }
      view={view}
      toolsLabel={t("boards.sketch.tools")}
      tools={PLAN_TOOLS}
      tool={tool}
      onTool={(next) => {
        setTool(next);
        setProblem("");
        goToDrawing();
      }}
      lead={
        <>
          <Tabs ref={floorTabs} label={t("boards.plan.floors")} tabs={tabs} value={floor.id} onChange={chooseFloor} />
          <IconButton disabled={tabs.length === MAX_FLOORS} onClick={addAbove}>
            {t("boards.plan.addFloor")}
          </IconButton>
          <ToolRule />
        </>
      }
      strip={problem ? <p role="alert">{problem}</p> : <ToolHint>{hintOf(tool)}</ToolHint>}
    >
      <PlanStage ref={stage} drawing={drawing} session={session} view={view} urls={urls} />
    </MapDesk>
  );

  function addAbove(): void {
    const id = newId();
    session.edit((plan) => addFloor(plan, "", id));
    chooseFloor(id);
  }
}

function onPlan(make: PlanChange): MapChange {
  return (data) => {
    const plan = make(data.plan);
    return plan === data.plan ? data : { ...data, plan };
  };
}

function revealThing(view: DrawingView, stage: Element | null, { type, id }: PlanRef): void {
  const thing = stage?.querySelector(`[data-item="${CSS.escape(`${type}:${id}`)}"]`)?.getBoundingClientRect();
  if (!thing) return;
  const [x, y] = view.toDrawing({ clientX: thing.left, clientY: thing.top });
  const { unitsPerPx } = view;
  view.reveal({ x, y, width: thing.width * unitsPerPx, height: thing.height * unitsPerPx });
}
