/*
 * Edits one piece of furniture: its name, kind, scale, angle, colour and link. Nearly all changes
 * go through set, which patches the item by its id. The quarter turn and the copy call edit
 * directly, as they need other plan functions. A copy gets its id here, is added to the same floor
 * and is then reported through onCopied.
 */
import {
  addItem,
  FURNITURE_FAMILIES,
  FURNITURE_FAMILY_ORDER,
  type FurnitureItem,
  itemSize,
  newId,
  SKETCH_COLORS,
  turnQuarter,
  updateItem,
} from "@marlevo/core";
import { Button, Links, Select } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { StoredText } from "../../../lore/boards/editor/StoredText";
import { decimal } from "../../desk/decimal";
import { Measure } from "../../desk/Measure";
import { Swatches } from "../../desk/Swatches";
import { AngleMeasure } from "./AngleMeasure";
import { NodeLink } from "./NodeLink";
import type { DetailsProps } from "./ThingDetails";

interface FurnitureDetailsProps extends DetailsProps<FurnitureItem> {
  readonly onCopied: (id: string) => void;
}

export function FurnitureDetails(props: FurnitureDetailsProps) {
  const { thing: item, floorId, widthMeters, units, edit, onCopied } = props;
  const { id, kind, x, y, angle, scale, color, label, nodeId } = item;
  // These are sheet units. They are divided by units for the line below the scale, which shows
  // metres.
  const [width, depth] = itemSize(item, widthMeters);
  // Scale and angle pass a key made of a prefix and the item's id, so the two never share one. The
  // other fields pass none.
  const set = (patch: Parameters<typeof updateItem>[3], key?: string) =>
    edit((plan) => updateItem(plan, floorId, id, patch), key);

  /** Its story stays with the first one. */
  function copy(): void {
    const copyId = newId();
    // Shifted right and down by 16 units, so that the copy doesn't lie exactly over the first
    // piece.
    const place = { x: x + 16, y: y + 16 };
    // The fields are listed one by one, so a field added to furniture later reaches the copy only
    // if it is named here too.
    edit((plan) => addItem(plan, floorId, { kind, ...place, angle, scale, color, label }, copyId));
    // Called after the edit, when the copy has been handed to the plan under this id.
    onCopied(copyId);
  }

  return (
    <>
      <StoredText
        label={t("boards.plan.itemName")}
        value={label}
        maxLength={60}
        onSave={(text) => set({ label: text })}
      />
      <Select label={t("boards.sketch.kind")} value={kind} options={KINDS} onChange={(value) => set({ kind: value })} />
      <div>
        <Measure
          label={t("boards.plan.itemScale")}
          {...{ value: scale, min: 0.2, max: 6, step: 0.05 }}
          onChange={(value) => set({ scale: value }, `is-${id}`)}
        />
        <p className="mlv-small">
          {t("boards.plan.size", { width: decimal(width / units), depth: decimal(depth / units) })}
        </p>
      </div>
      <AngleMeasure value={angle} onChange={(value) => set({ angle: value }, `ia-${id}`)} />
      <Swatches
        hasDefault
        label={t("boards.plan.itemColor")}
        colors={SKETCH_COLORS}
        value={color}
        nameOf={(value) => t("boards.plan.itemColorOption", { color: value })}
        onChange={(value) => set({ color: value })}
      />
      <NodeLink value={nodeId} onChange={(value) => set({ nodeId: value })} />
      <Links>
        <Button kind="link" onClick={() => edit((plan) => turnQuarter(plan, floorId, { type: "item", id }))}>
          {t("boards.plan.rotate")}
        </Button>
        <Button kind="link" onClick={copy}>
          {t("boards.plan.duplicate")}
        </Button>
      </Links>
    </>
  );
}

/**
 * One flat list in the order of the families, each entry carrying its family's name as its group.
 * It is built once when the module loads, so the texts are looked up then and not on each render.
 */
const KINDS = FURNITURE_FAMILY_ORDER.flatMap((family) =>
  FURNITURE_FAMILIES[family].map((value) => ({
    value,
    text: t(`boards.plan.furniture.${value}`),
    group: t(`boards.plan.families.${family}`),
  })),
);
