/*
 * Edits a mark: its name, kind, icon, font, the map of its own and the ficha it is tied to. Most
 * controls send a patch with one field through the local setter, which updates the mark by id. The
 * part about the mark's own map is left to OwnMap, which works with the nested maps passed down
 * from ChosenDetails. A link to the ficha appears only when the stored node id leads to one.
 */
import {
  MARK_FAMILIES,
  MARK_FAMILY_ORDER,
  type MarkKind,
  type MarkPatch,
  type SketchMark,
  updateMark,
} from "@marlevo/core";
import { Button, Links, Select } from "@marlevo/kit";
import { FichaSelect } from "../../../../components/FichaSelect";
import { t } from "../../../../i18n/t";
import { StoredText } from "../../../lore/boards/editor/StoredText";
import { useLinked } from "../../../lore/boards/editor/useBoard";
import { useOpenFicha } from "../../../lore/useOpenFicha";
import { Swatches } from "../../desk/Swatches";
import { ValueSlider } from "../../desk/ValueSlider";
import type { SketchSession } from "../sketchSession";
import { FontField } from "./FontField";
import { MARK_COLORS } from "./markColors";
import { OwnMap } from "./OwnMap";
import type { NestedMaps } from "./useNestedMaps";

interface MarkDetailsProps {
  readonly session: SketchSession;
  readonly mark: SketchMark;
  readonly nested: NestedMaps;
}

export function MarkDetails({ session, mark, nested }: MarkDetailsProps) {
  const { edit } = session;
  const { id } = mark;
  // The hook returns a lookup, which is then called with the node id. The result can be empty, and
  // the link at the end is left out then; the select still shows the stored id.
  const ficha = useLinked()(mark.nodeId);
  const openFicha = useOpenFicha();
  // The short key gets the id of the mark added, so "scale" on mark "m1" becomes "scale-m1" and
  // cannot meet the key of another mark's slider.
  const set = (patch: MarkPatch, key?: string) => edit((map) => updateMark(map, id, patch), key && `${key}-${id}`);
  return (
    <>
      <StoredText label={t("boards.sketch.name")} value={mark.label} onSave={(label) => set({ label })} />
      <Select<MarkKind>
        label={t("boards.sketch.kind")}
        value={mark.kind}
        options={MARK_FAMILY_ORDER.flatMap((family) => {
          // The options form one flat list in the order of the families, and each carries the
          // title of its family as its group. A kind is offered only if its family stands in
          // MARK_FAMILY_ORDER.
          const group = t(`boards.sketch.families.${family}`);
          return MARK_FAMILIES[family].map((value) => ({ value, text: t(`boards.sketch.kinds.${value}`), group }));
        })}
        onChange={(kind) => set({ kind })}
      />
      <OwnMap session={session} mark={mark} nested={nested} />
      <ValueSlider
        label={t("boards.sketch.iconSize")}
        {...{ value: mark.scale, min: 0.3, max: 6, step: 0.1 }}
        onChange={(scale) => set({ scale }, "scale")}
      />
      <Swatches
        hasDefault
        label={t("boards.sketch.iconColor")}
        colors={MARK_COLORS}
        value={mark.color}
        nameOf={(color) => t("boards.sketch.iconColorOption", { color })}
        onChange={(color) => set({ color })}
      />
      <ValueSlider
        label={t("boards.sketch.nameSize")}
        {...{ value: mark.nameSize, min: 10, max: 200, step: 2 }}
        onChange={(nameSize) => set({ nameSize }, "ns")}
      />
      <FontField label={t("boards.sketch.nameFont")} value={mark.font} onChange={(font) => set({ font }, "font")} />
      <FichaSelect
        label={t("boards.sketch.ficha")}
        value={mark.nodeId}
        preferKind="place"
        onChange={(nodeId) => set({ nodeId })}
      />
      {ficha && (
        <Links>
          <Button kind="link" onClick={() => void openFicha(ficha.id)}>
            {t("boards.map.openFicha")}
          </Button>
        </Links>
      )}
    </>
  );
}
