/*
 * Fills the general palette with the icons of a map. The level decides which families appear and
 * in what order, and each family becomes one group of kinds. The current value lives with the
 * caller, which hears of each pick.
 */
import { LEVEL_DEFAULTS, MARK_FAMILIES, type MapLevel, type MarkKind } from "@marlevo/core";
import { memo } from "react";
import { t } from "../../../i18n/t";
import { Palette } from "../desk/Palette";
import { MapGlyph } from "./MapGlyph";

interface SketchPaletteProps {
  /** What one looks for on a map of this kind comes first. */
  readonly level: MapLevel;
  readonly value: MarkKind;
  readonly onPick: (kind: MarkKind) => void;
}

/** The icons of places. */
export const SketchPalette = memo(function SketchPalette({ level, value, onPick }: SketchPaletteProps) {
  // Keyed by level: another level mounts a fresh palette, without the state of the one before.
  return (
    <Palette<MarkKind>
      key={level}
      label={t("boards.sketch.palette")}
      searchLabel={t("boards.sketch.paletteSearch")}
      noneText={t("boards.sketch.paletteNone")}
      groups={LEVEL_DEFAULTS[level].families.map((family) => ({
        name: t(`boards.sketch.families.${family}`),
        kinds: MARK_FAMILIES[family],
      }))}
      nameOf={(kind) => t(`boards.sketch.kinds.${kind}`)}
      draw={(kind) => <MapGlyph kind={kind} size={30} />}
      value={value}
      onPick={onPick}
    />
  );
});
