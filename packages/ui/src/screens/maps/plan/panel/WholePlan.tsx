/*
 * Edits what belongs to the map as a whole, along with the drawing grid. Level, width and ground
 * colour are part of the map data and go through `editAll`, while the grid settings are kept apart
 * in the session and go through `setGrid`. The width is typed as text and has to be read as a
 * number before it reaches the map.
 */
import { applyLevelDefaults, GROUND_COLORS, MAP_LEVELS, setMapOptions, setSea } from "@marlevo/core";
import { Checkbox, Disclosure, Field, leaveOnEnter, Select, TextInput } from "@marlevo/kit";
import { useReadDraft } from "../../../../components/useReadDraft";
import { t } from "../../../../i18n/t";
import { decimal } from "../../desk/decimal";
import { NotANumber } from "../../desk/NotANumber";
import { readWidth } from "../../desk/readWidth";
import { Swatches } from "../../desk/Swatches";
import type { PlanSession } from "../planSession";

/** What holds for all floors, and the grid that helps while drawing. */
export function WholePlan({ session }: { readonly session: PlanSession }) {
  const { data, editAll, grid, setGrid } = session;
  // Holds the typed text apart from the stored width: `box` goes to the input, `readWidth` turns
  // the text into a number for `setMapOptions`, and `unread` is the text handed to `NotANumber`.
  const width = useReadDraft(decimal(data.widthMeters), readWidth, (widthMeters) =>
    editAll((map) => setMapOptions(map, { widthMeters })),
  );
  // A new level can replace this whole editor, as when a building becomes a city. The grid
  // controls copy the other settings before they change their own, since `setGrid` takes a
  // complete grid.
  return (
    <Disclosure open title={t("boards.plan.whole")} className="mlv-desk__fold">
      <Select
        label={t("boards.sketch.level")}
        value={data.level}
        options={MAP_LEVELS.map((value) => ({ value, text: t(`boards.sketch.levels.${value}`) }))}
        onChange={(level) => editAll((map) => applyLevelDefaults(map, level))}
      />
      <Field label={t("boards.plan.widthMeters")}>
        <TextInput inputMode="decimal" onKeyDown={leaveOnEnter} {...width.box} />
      </Field>
      <NotANumber text={width.unread} />
      <Select
        label={t("boards.plan.grid")}
        value={grid.meters}
        options={GRID_METERS.map((value) => ({ value, text: t("boards.plan.gridStep", { meters: decimal(value) }) }))}
        onChange={(meters) => setGrid({ ...grid, meters })}
      />
      <Checkbox
        label={t("boards.plan.snap")}
        checked={grid.isMagnetic}
        onChange={(isMagnetic) => setGrid({ ...grid, isMagnetic })}
      />
      <Checkbox
        label={t("boards.plan.showGrid")}
        checked={grid.isShown}
        onChange={(isShown) => setGrid({ ...grid, isShown })}
      />
      <Swatches
        label={t("boards.sketch.ground")}
        colors={GROUND_COLORS}
        value={data.sea}
        nameOf={(color) => t("boards.sketch.groundOption", { color })}
        onChange={(color) => editAll((map) => setSea(map, color))}
      />
    </Disclosure>
  );
}

/**
 * Sides of a grid square in metres. On a canvas 2000 units and 30 metres wide, 0.5 makes a square
 * of 33.3 units.
 */
const GRID_METERS = [0.25, 0.5, 1, 2] as const;
