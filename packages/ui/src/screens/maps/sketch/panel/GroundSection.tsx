/*
 * Offers the color of the map's background as swatches and writes the picked one with setSea. A
 * city and the other levels share the same stored field, data.sea; only the title, the colors
 * offered and the names of the options depend on the level.
 */
import { GROUND_COLORS, setSea } from "@marlevo/core";
import { PanelSection } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { Swatches } from "../../desk/Swatches";
import type { SketchSession } from "../sketchSession";

const SEA_COLORS = ["#a9cbdd", "#9fb8d6", "#bcd9d4", "#c9d6e0", "#8fb3c9", "#d9e6ea"] as const;

/** What lies under everything: the sea, or the ground of a city. */
export function GroundSection({ session }: { readonly session: SketchSession }) {
  const { data, edit } = session;
  // Read from the map on each render, so a change of level swaps the palette at once, while the
  // stored color stays until something sets it.
  const isCity = data.level === "city";
  const title = t(isCity ? "boards.sketch.ground" : "boards.sketch.sea");
  return (
    <PanelSection title={title}>
      <Swatches
        quiet
        label={title}
        colors={isCity ? GROUND_COLORS : SEA_COLORS}
        value={data.sea}
        nameOf={(color) => t(isCity ? "boards.sketch.groundOption" : "boards.sketch.seaColor", { color })}
        onChange={(color) => edit((map) => setSea(map, color))}
      />
    </PanelSection>
  );
}
