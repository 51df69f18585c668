/*
 * Shows the furniture kinds by family in the shared `Palette`, each with a preview, a translated
 * name and its size in metres as a hint. The chosen kind is held by the caller: `value` comes in,
 * and a pick goes out through `onPick`.
 */
import { FURNITURE_FAMILIES, FURNITURE_FAMILY_ORDER, FURNITURE_SIZE, type FurnitureKind } from "@marlevo/core";
import { memo } from "react";
import { t } from "../../../../i18n/t";
import { decimal } from "../../desk/decimal";
import { Palette } from "../../desk/Palette";
import { FurniturePreview } from "../../furniture/FurnitureGlyph";

interface PlanPaletteProps {
  readonly value: FurnitureKind;
  readonly onPick: (kind: FurnitureKind) => void;
}

/** Everything that can be put into a house, by the room where one finds it. */
export const PlanPalette = memo(function PlanPalette(props: PlanPaletteProps) {
  return (
    <Palette<FurnitureKind>
      label={t("boards.plan.palette")}
      searchLabel={t("boards.plan.paletteSearch")}
      noneText={t("boards.plan.paletteNone")}
      groups={FAMILIES}
      nameOf={nameOf}
      hintOf={(kind) => `${nameOf(kind)} · ${FURNITURE_SIZE[kind].map(decimal).join(" × ")} m`}
      draw={(kind) => <FurniturePreview kind={kind} />}
      {...props}
    />
  );
});

/**
 * Built once as the module loads, so the array stays the same from render to render and the family
 * names are translated a single time.
 */
const FAMILIES = FURNITURE_FAMILY_ORDER.map((family) => ({
  name: t(`boards.plan.families.${family}`),
  kinds: FURNITURE_FAMILIES[family],
}));

function nameOf(kind: FurnitureKind): string {
  return t(`boards.plan.furniture.${kind}`);
}
