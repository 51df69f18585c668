import { clamp, readNumber } from "@marlevo/core";
import { leaveOnEnter, Slider, TextInput } from "@marlevo/kit";
import { type KeyboardEvent, useId } from "react";
import { useReadDraft } from "../../../components/useReadDraft";
import { decimal } from "./decimal";
import "./Measure.css";
import { NotANumber } from "./NotANumber";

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
  const { box, unread } = useReadDraft(decimal(value), readNumber, (typed) => onChange(clamp(typed, min, max)));

  function onKeyDown(key: KeyboardEvent<HTMLInputElement>): void {
    leaveOnEnter(key);
    const way = key.key === "ArrowUp" ? 1 : key.key === "ArrowDown" ? -1 : 0;
    if (way === 0) return;
    key.preventDefault();
    const from = readNumber(key.currentTarget.value) ?? value;
    box.onBlur(); // what was typed would hide the new value
    onChange(clamp(from + way * step, min, max));
  }

  return (
    <div className="mlv-measure">
      <label className="mlv-label" htmlFor={id}>
        {label}
      </label>
      <TextInput id={id} inputMode="decimal" onKeyDown={onKeyDown} {...box} />
      <span className="mlv-small">{unit}</span>
      <NotANumber text={unread} />
      <Slider label={null} aria-label={label} tabIndex={-1} {...{ value, min, max, step, onChange }} />
    </div>
  );
}
