/*
 * Draws a bar filled to the share that `value` has of `max`, and gives the same figures to
 * assistive technology, with the words below if there are any.
 */
import type { ComponentProps, ReactNode } from "react";
import { classes } from "./classes";
import "./ProgressBar.css";

export interface ProgressBarProps extends ComponentProps<"div"> {
  readonly label: string;
  readonly value: number;
  readonly max: number;
  /** The same in words: "378 de 900 palabras (42 %)". */
  readonly text?: ReactNode;
}

export function ProgressBar({ label, value, max, text, className, ...rest }: ProgressBarProps) {
  // Keeps the bar within its track: 1200 of 900 counts as 900, and -5 as 0. A `max` of 0 gives an
  // empty bar, as the width below doesn't divide then.
  const reached = Math.min(Math.max(value, 0), max);
  return (
    <div {...rest} className={classes("mlv-progress", className)}>
      <div
        role="progressbar"
        aria-label={label}
        aria-valuemin={0}
        aria-valuemax={max}
        aria-valuenow={reached}
        aria-valuetext={typeof text === "string" ? text : undefined}
      >
        <span style={{ width: `${max > 0 ? (reached / max) * 100 : 0}%` }} />
      </div>
      {text && <p className="mlv-small">{text}</p>}
    </div>
  );
}
