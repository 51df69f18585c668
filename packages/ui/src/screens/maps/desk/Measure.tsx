import { clamp } from "@marlevo/core";
import { leaveOnEnter, Slider, TextInput, useDraft } from "@marlevo/kit";
import { type KeyboardEvent, useId } from "react";
import { decimal, readDecimal } from "./decimal";
import "./Measure.css";

interface MeasureProps {
  readonly label: string;
  /** "m", "°": written behind the number. */
  readonly unit?: string;
  readonly value: number;
  readonly min: number;
  readonly max: number;
  readonly step: number;
  readonly onChange: (value: number) => void;
}

/** A number that is dragged roughly or typed exactly. The keyboard needs only its field, where the arrows go by steps. */
export function Measure({ label, unit, value, min, max, step, onChange }: MeasureProps) {
  const id = useId();
  const draft = useDraft<HTMLInputElement>(decimal(value), (text) => {
    const typed = readDecimal(text);
    if (typed !== undefined) onChange(clamp(typed, min, max));
  });

  function onKeyDown(key: KeyboardEvent<HTMLInputElement>): void {
    leaveOnEnter(key);
    const way = key.key === "ArrowUp" ? 1 : key.key === "ArrowDown" ? -1 : 0;
    if (way === 0) return;
    key.preventDefault();
    const from = readDecimal(key.currentTarget.value) ?? value;
    draft.onBlur(); // what was typed would hide the new value
    onChange(clamp(from + way * step, min, max));
  }

  return (
    <div className="mlv-measure">
      <label className="mlv-label" htmlFor={id}>
        {label}
      </label>
      <TextInput id={id} inputMode="decimal" onKeyDown={onKeyDown} {...draft} />
      <span className="mlv-small">{unit}</span>
      <Slider label={null} aria-label={label} tabIndex={-1} {...{ value, min, max, step, onChange }} />
    </div>
  );
}
