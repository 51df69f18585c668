/*
 * Renders the controls for a brush: a toggle for the mode, a select for the kind and a slider for
 * the size. It holds no state of its own. A change sends a whole new brush through onChange, the
 * current one with a single field replaced, and the owner must pass it back in before the controls
 * show it.
 */
import { SHAPE_KINDS, type ShapeKind } from "@marlevo/core";
import { Select, Slider, ToggleGroup } from "@marlevo/kit";
import { t } from "../../../i18n/t";
import "./BrushOptions.css";

export interface Brush {
  readonly mode: "add" | "subtract";
  readonly kind: ShapeKind;
  /** Its radius in map units. */
  readonly size: number;
}

/**
 * The size has to be one the slider can reach: from 8 in steps of 2, 40 is the sixteenth step.
 */
export const FIRST_BRUSH: Brush = { mode: "add", kind: "land", size: 40 };

interface BrushOptionsProps {
  readonly brush: Brush;
  /**
   * Takes a complete brush, not a patch, so a plain state setter will do.
   */
  readonly onChange: (brush: Brush) => void;
}

export function BrushOptions({ brush, onChange }: BrushOptionsProps) {
  return (
    <fieldset className="mlv-brush" aria-label={t("boards.sketch.brushOptions")} title={t("boards.sketch.brushHint")}>
      <ToggleGroup
        label={t("boards.sketch.brush")}
        value={brush.mode}
        options={[
          { value: "add", text: t("boards.sketch.brushAdd") },
          { value: "subtract", text: t("boards.sketch.brushSubtract") },
        ]}
        onChange={(mode) => onChange({ ...brush, mode })}
      />
      <Select
        quiet
        label={t("boards.sketch.brushKind")}
        value={brush.kind}
        options={SHAPE_KINDS.map((kind) => ({ value: kind, text: t(`boards.sketch.kinds.${kind}`) }))}
        onChange={(kind) => onChange({ ...brush, kind })}
      />
      <Slider
        label={`${t("boards.sketch.brushSize")}: ${brush.size}`}
        aria-label={t("boards.sketch.brushSize")}
        value={brush.size}
        min={8}
        max={260}
        step={2}
        onChange={(size) => onChange({ ...brush, size })}
      />
    </fieldset>
  );
}
