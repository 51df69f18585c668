/*
 * Keeps what an open floor plan needs beyond its data: the picked floor, the grid, what is to be
 * placed next and the label just added. This state and the general desk are joined into one
 * session, through which the panel and the stage read and change the plan. Only the id of the
 * floor is stored; the floor itself is found anew at each render, so it keeps up with the shown
 * plan.
 */
import { addFloor, type Board, type Floor, findFloor, MAX_FLOORS, newId, type PlanRef } from "@marlevo/core";
import { IconButton, Tabs, ToolRule } from "@marlevo/kit";
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from "react";
import { useAssetUrls } from "../../../components/images/useAssetUrls";
import { t } from "../../../i18n/t";
import { MapDesk } from "../desk/MapDesk";
import { useDesk } from "../desk/useDesk";
import type { ImageToPlace } from "../desk/usePickImage";
import { MapExport } from "../export/MapExport";
import { PlanStage } from "./PlanStage";
import { PlanPanel } from "./panel/PlanPanel";
import { onPlan, type PlanSession, parseRef } from "./planSession";
import { thingsOf } from "./thingNames";
import { PLAN_TOOLS, type PlanTool } from "./tools";

interface PlanEditorProps {
  readonly board: Board;
  readonly foundId: string | undefined;
}

/** The floor plan of a house. */
export function PlanEditor({ board, foundId }: PlanEditorProps) {
  const desk = useDesk<PlanTool, PlanRef>(board, parseRef(foundId));
  const { data, shown, stage, choose, find } = desk;
  // Opens the floor that holds the thing searched for. This runs only when the editor mounts; a
  // later `foundId` does not change the floor by itself.
  const [floorPick, setFloorPick] = useState(() => {
    const isThere = (floor: Floor) => thingsOf(floor, data.widthMeters).some(({ id }) => id === foundId);
    return data.plan.floors.find(isThere)?.id ?? "";
  });
  const [grid, setGrid] = useState<PlanSession["grid"]>({ meters: 0.5, isMagnetic: true, isShown: true });
  const [itemKind, setItemKind] = useState<PlanSession["itemKind"]>("chair");
  const [image, setImage] = useState<ImageToPlace | null>(null);
  const [newLabelId, setNewLabelId] = useState<string>();
  const floorTabs = useRef<HTMLDivElement>(null);
  const drawing = useRef<SVGSVGElement>(null);
  // Gathered over all floors, not just the one on show.
  const urls = useAssetUrls(data.plan.floors.flatMap(({ images }) => images.map(({ assetId }) => assetId)));
  // Taken from `shown` rather than `data`, so a change still under way is seen here too.
  const floor = findFloor(shown.plan, floorPick);
  const { widthMeters } = shown;
  // Stays the same object until the floor or the width changes, for those who compare it by
  // identity.
  const site = useMemo(() => ({ floorId: floor.id, widthMeters }), [floor.id, widthMeters]);

  // The chosen thing belongs to the floor being left, so the choice has to go with it.
  function chooseFloor(id: string): void {
    setFloorPick(id);
    choose(null);
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: another tab is the current one
  useLayoutEffect(() => {
    // "nearest" moves the row of tabs only if the current one is not fully in sight.
    floorTabs.current?.querySelector("[aria-selected=true]")?.scrollIntoView({ block: "nearest", inline: "nearest" });
  }, [floor.id]);

  // The order matters: the desk is spread first, and `find` and `edit` below then replace its own.
  const session: PlanSession = {
    ...desk,
    ...{ site, floor, chooseFloor, grid, setGrid, itemKind, image, setImage, newLabelId, setNewLabelId },
    find: useCallback(
      (ref, floorId) => {
        // The floor has to change along with the choice, or the thing would be sought on the wrong
        // one. Without a floor id the current floor stays.
        if (floorId !== undefined) setFloorPick(floorId);
        find(ref);
      },
      [find],
    ),
    setItemKind(kind) {
      setItemKind(kind);
      stage.current?.focus({ preventScroll: true }); // the next keys belong to it
    },
    // Takes a change of the plan alone, which onPlan turns into one of the whole map. `editAll` is
    // for changes that reach beyond the plan.
    edit: (change, key) => desk.edit(onPlan(change), key),
    editAll: desk.edit,
  };
  const tabs = shown.plan.floors.map(({ id, name }) => ({ value: id, text: name }));

  return (
    <MapDesk
      desk={desk}
      tools={PLAN_TOOLS}
      label={t("boards.plan.label", { name: board.name })}
      panelLabel={t("boards.plan.panel")}
      panel={
        <PlanPanel session={session}>
          <MapExport name={`${board.name} — ${floor.name}`} main={drawing} />
        </PlanPanel>
      }
      lead={
        <>
          <Tabs ref={floorTabs} label={t("boards.plan.floors")} tabs={tabs} value={floor.id} onChange={chooseFloor} />
          <IconButton disabled={tabs.length === MAX_FLOORS} onClick={addAbove}>
            {t("boards.plan.addFloor")}
          </IconButton>
          <ToolRule />
        </>
      }
    >
      <PlanStage desk={desk} session={session} urls={urls} drawing={drawing} />
    </MapDesk>
  );

  function addAbove(): void {
    // Made beforehand, so that the change and the pick of the tab name the same floor.
    const id = newId();
    session.edit((plan) => addFloor(plan, "", id));
    chooseFloor(id);
  }
}
