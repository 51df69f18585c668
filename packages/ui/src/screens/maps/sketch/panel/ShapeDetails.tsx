/*
 * Edits a terrain: its name, kind, color, texture, edge, lettering and place in the stack. Values
 * that belong to the shape go as patches of one field through the local setter. Moving it to the
 * front or back changes the order of shapes in the map, so it uses reorderShape instead. It can
 * also start a new map from the shape, provided that the level of the current map has one below
 * it.
 */
import {
  levelBelow,
  reorderShape,
  SHAPE_KINDS,
  SHAPE_TEXTURES,
  type ShapePatch,
  SKETCH_COLORS,
  type SketchShape,
  updateShape,
} from "@marlevo/core";
import { Button, Checkbox, Links, Select } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { StoredText } from "../../../lore/boards/editor/StoredText";
import { Swatches } from "../../desk/Swatches";
import { ValueSlider } from "../../desk/ValueSlider";
import type { SketchSession } from "../sketchSession";
import { FontField } from "./FontField";
import type { NestedMaps } from "./useNestedMaps";

interface ShapeDetailsProps {
  readonly session: SketchSession;
  readonly shape: SketchShape;
  /**
   * Comes from ChosenDetails, which calls the hook once and shares the result with shapes and
   * marks.
   */
  readonly nested: NestedMaps;
}

/**
 * Offers the button for a map of this shape only if levelBelow finds a level under data.level, and
 * a line of text in its place otherwise. The shape is passed on as it is, and createFromShape
 * looks it up in the map by its id.
 */
export function ShapeDetails({ session, shape, nested }: ShapeDetailsProps) {
  // The whole map is needed beside the shape because the level belongs to the map and not to the
  // shape.
  const { data, edit } = session;
  const { id, kind } = shape;
  // Each slider has a key of its own, as "ts" for the strength of the texture, and the id makes it
  // unique to the shape: "ts-s1". Name, kind, color, texture and smoothing go without one, so
  // their changes are not tied to the one before.
  const set = (patch: ShapePatch, key?: string) => edit((map) => updateShape(map, id, patch), key && `${key}-${id}`);
  // Strength and roughness run from 0 to 1 in steps of 0.05, so each has 21 positions. The border
  // goes from 0 to 14 in steps of 0.5, and 0 is a value like the others, not a missing one.
  return (
    <>
      <StoredText label={t("boards.sketch.name")} value={shape.name} onSave={(name) => set({ name })} />
      <Select
        label={t("boards.sketch.kind")}
        value={kind}
        options={SHAPE_KINDS.map((value) => ({ value, text: t(`boards.sketch.kinds.${value}`) }))}
        onChange={(value) => set({ kind: value })}
      />
      <Swatches
        label={t("boards.sketch.color")}
        colors={SKETCH_COLORS}
        value={shape.color}
        nameOf={(color) => t("boards.sketch.colorOption", { color })}
        onChange={(color) => set({ color })}
      />
      <Checkbox label={t("boards.sketch.smooth")} checked={shape.smooth} onChange={(smooth) => set({ smooth })} />
      {levelBelow(data.level) ? (
        <div>
          <Button onClick={() => nested.createFromShape(shape)}>{t("magic.fromShape")}</Button>
          <p className="mlv-small">{t("magic.fromShapeHint")}</p>
        </div>
      ) : (
        <p className="mlv-small">{t("magic.fromShapeNone")}</p>
      )}
      <Select
        label={t("boards.sketch.texture")}
        value={shape.texture}
        options={SHAPE_TEXTURES.map((value) => ({ value, text: t(`boards.sketch.textures.${value}`) }))}
        onChange={(texture) => set({ texture })}
      />
      <ValueSlider
        label={t("boards.sketch.textureStrength")}
        {...{ value: shape.textureStrength, min: 0, max: 1, step: 0.05 }}
        onChange={(textureStrength) => set({ textureStrength }, "ts")}
      />
      <ValueSlider
        label={t("boards.sketch.rough")}
        {...{ value: shape.rough, min: 0, max: 1, step: 0.05 }}
        onChange={(rough) => set({ rough }, "rough")}
      />
      <ValueSlider
        label={t("boards.sketch.border")}
        {...{ value: shape.border, min: 0, max: 14, step: 0.5 }}
        onChange={(border) => set({ border }, "border")}
      />
      <ValueSlider
        label={t("boards.sketch.nameSize")}
        {...{ value: shape.nameSize, min: 12, max: 240, step: 2 }}
        onChange={(nameSize) => set({ nameSize }, "ns")}
      />
      <FontField label={t("boards.sketch.nameFont")} value={shape.font} onChange={(font) => set({ font }, "font")} />
      <p className="mlv-small">{t("boards.sketch.pointsHint")}</p>
      <Links>
        <Button kind="link" onClick={() => edit((map) => reorderShape(map, id, "front"))}>
          {t("boards.sketch.front")}
        </Button>
        <Button kind="link" onClick={() => edit((map) => reorderShape(map, id, "back"))}>
          {t("boards.sketch.back")}
        </Button>
      </Links>
    </>
  );
}
