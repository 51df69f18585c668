import type { ComponentProps, ReactNode } from "react";
import { classes } from "./classes";
import "./Slider.css";

export interface SliderProps extends Omit<ComponentProps<"input">, "type" | "value" | "onChange"> {
  /** With the value in it: "Habitaciones: 8". */
  readonly label: ReactNode;
  readonly value: number;
  readonly min: number;
  readonly max: number;
  readonly step?: number;
  readonly onChange: (value: number) => void;
}

/** The ordinary attributes go to the input, the class name to the line around it. */
export function Slider({ label, value, min, max, onChange, className, ...rest }: SliderProps) {
  const share = max > min ? (value - min) / (max - min) : 0;
  return (
    <label className={classes("mlv-slider", className)}>
      <span className="mlv-label">{label}</span>
      <input
        type="range"
        {...rest}
        min={min}
        max={max}
        value={value}
        onChange={(event) => onChange(event.target.valueAsNumber)}
        style={{ "--share": share }}
      />
    </label>
  );
}
