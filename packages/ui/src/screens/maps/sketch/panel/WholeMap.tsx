/*
 * Edits what belongs to the map as a whole: its level, width, background texture, coast, the
 * scales for all marks, texts and lines, and its font. Most controls pass options through the
 * local setter to setMapOptions, while a new level goes to applyLevelDefaults. The width is always
 * stored in meters; the unit is local state that only decides how the number is shown and read.
 * The text of the width is a draft, which is read by readWidth before it is stored.
 */
import {
  applyLevelDefaults,
  LEVEL_DEFAULTS,
  MAP_LEVELS,
  type MapOptions,
  type MapScales,
  SHAPE_TEXTURES,
  setMapOptions,
} from "@marlevo/core";
import { Disclosure, Field, leaveOnEnter, Select, TextInput } from "@marlevo/kit";
import { useState } from "react";
import { useReadDraft } from "../../../../components/useReadDraft";
import { t } from "../../../../i18n/t";
import { decimal } from "../../desk/decimal";
import { NotANumber } from "../../desk/NotANumber";
import { readWidth } from "../../desk/readWidth";
import { ValueSlider } from "../../desk/ValueSlider";
import type { SketchSession } from "../sketchSession";
import { FontField } from "./FontField";

/** What holds for everything on the map. */
export function WholeMap({ session }: { readonly session: SketchSession }) {
  const { data, edit } = session;
  const { widthMeters, scales } = data;
  // The width picks the unit only when the component mounts. Later the author's choice holds,
  // until a change of level sets it again.
  const [unit, setUnit] = useState(usualUnit(widthMeters));
  // Shown divided by the unit and stored multiplied by it: 12000 meters appear as 12 in km, and a
  // typed 15 is stored as 15000. Switching the unit therefore changes the text but not the width.
  // Text that cannot be read stays out of the map and shows up as width.unread below.
  const width = useReadDraft(decimal(widthMeters / METERS[unit]), readWidth, (value) =>
    set({ widthMeters: value * METERS[unit] }),
  );

  // The key is used as given, with no id added, because there is only one map in a session's edit.
  function set(options: MapOptions, key?: string): void {
    edit((map) => setMapOptions(map, options), key);
  }

  // Sends only the scale that moved, under a key such as "all-marks", so the three sliders do not
  // share one. The value 1 lies between the limits, so things can be made smaller as well as
  // larger than their own size.
  function scale(name: keyof MapScales, label: string) {
    return (
      <ValueSlider
        label={label}
        {...{ value: scales[name], min: 0.5, max: 2.5, step: 0.05 }}
        onChange={(value) => set({ scales: { [name]: value } }, `all-${name}`)}
      />
    );
  }

  return (
    <Disclosure open title={t("boards.sketch.whole")} className="mlv-desk__fold">
      <Select
        label={t("boards.sketch.level")}
        value={data.level}
        options={MAP_LEVELS.map((value) => ({ value, text: t(`boards.sketch.levels.${value}`) }))}
        onChange={(level) => {
          // The unit does not follow the width by itself, so it is set here from the default width
          // of the new level. Otherwise a small map could go on showing its width in km.
          setUnit(usualUnit(LEVEL_DEFAULTS[level].widthMeters));
          edit((map) => applyLevelDefaults(map, level));
        }}
      />
      <div className="mlv-map-width">
        <Field label={t("boards.sketch.widthMeters")}>
          <TextInput inputMode="decimal" onKeyDown={leaveOnEnter} {...width.box} />
        </Field>
        <Select
          aria-label={t("boards.sketch.widthUnit")}
          value={unit}
          options={(["m", "km"] as const).map((value) => ({ value, text: t(`boards.sketch.units.${value}`) }))}
          onChange={setUnit}
        />
      </div>
      <NotANumber text={width.unread} />
      <Select
        label={t("boards.sketch.seaTexture")}
        value={data.seaTexture}
        options={SHAPE_TEXTURES.map((value) => ({ value, text: t(`boards.sketch.textures.${value}`) }))}
        onChange={(seaTexture) => set({ seaTexture })}
      />
      <ValueSlider
        label={t("boards.sketch.seaStrength")}
        {...{ value: data.seaTextureStrength, min: 0, max: 1, step: 0.05 }}
        onChange={(seaTextureStrength) => set({ seaTextureStrength }, "sea-strength")}
      />
      <ValueSlider
        label={t("boards.sketch.coastBands")}
        {...{ value: data.coastBands, min: 0, max: 6 }}
        onChange={(coastBands) => set({ coastBands }, "bands")}
      />
      {scale("marks", t("boards.sketch.allMarks"))}
      {scale("text", t("boards.sketch.allText"))}
      {scale("lines", t("boards.sketch.allLines"))}
      <FontField label={t("boards.sketch.mapFont")} value={data.font} onChange={(font) => set({ font }, "map-font")} />
    </Disclosure>
  );
}

type Unit = "m" | "km";

/**
 * Meters in one unit, so dividing by it gives the shown number and multiplying gives the stored
 * one.
 */
const METERS: Readonly<Record<Unit, number>> = { m: 1, km: 1000 };

/**
 * The limit belongs to km: 10000 meters show as 10 km, and 9999 still as meters.
 */
function usualUnit(widthMeters: number): Unit {
  return widthMeters >= 10_000 ? "km" : "m";
}
