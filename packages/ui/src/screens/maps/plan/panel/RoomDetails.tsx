/*
 * Shows and edits one room. The controls for name, material, colour, smoothness and link each send
 * a patch with a single property, which `set` turns into a change of the plan for `edit`. The
 * measures are handed all the props instead, and the area is plain text.
 */
import { FLOOR_MATERIALS, type Room, roomArea, SKETCH_COLORS, updateRoom } from "@marlevo/core";
import { Checkbox, Select } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { StoredText } from "../../../lore/boards/editor/StoredText";
import { decimal } from "../../desk/decimal";
import { Swatches } from "../../desk/Swatches";
import { ExtentMeasures } from "./ExtentMeasures";
import { NodeLink } from "./NodeLink";
import type { DetailsProps } from "./ThingDetails";

export function RoomDetails(props: DetailsProps<Room>) {
  const { thing: room, floorId, widthMeters, edit } = props;
  // Takes the patch type from `updateRoom`, so the two cannot drift apart. No key is passed, so
  // these changes are not grouped into one step back as the measures of stairs are.
  const set = (patch: Parameters<typeof updateRoom>[3]) => edit((plan) => updateRoom(plan, floorId, room.id, patch));
  // The area follows from the points at each render: a room of 4.5 by 3 metres reads 13.5 m².
  return (
    <>
      <StoredText label={t("boards.sketch.name")} value={room.name} onSave={(name) => set({ name })} />
      <div>
        <ExtentMeasures type="room" {...props} />
        <p>{t("boards.plan.area", { area: decimal(roomArea(room.points, widthMeters)) })}</p>
      </div>
      <Select
        label={t("boards.plan.material")}
        value={room.material}
        options={FLOOR_MATERIALS.map((value) => ({ value, text: t(`boards.plan.materials.${value}`) }))}
        onChange={(material) => set({ material })}
      />
      <Swatches
        hasDefault
        label={t("boards.plan.floorColor")}
        colors={SKETCH_COLORS}
        value={room.color}
        nameOf={(color) => t("boards.plan.floorColorOption", { color })}
        onChange={(color) => set({ color })}
      />
      <Checkbox label={t("boards.plan.smooth")} checked={room.smooth} onChange={(smooth) => set({ smooth })} />
      <NodeLink value={room.nodeId} onChange={(nodeId) => set({ nodeId })} />
    </>
  );
}
