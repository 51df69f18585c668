import type { ComponentProps, ReactNode } from "react";
import { classes } from "./classes";
import "./EmptyText.css";

export interface EmptyTextProps extends ComponentProps<"div"> {
  /** One outlined button that makes the first item. */
  readonly action?: ReactNode;
}

/** Stands where the first item of a list would. */
export function EmptyText({ action, className, children, ...rest }: EmptyTextProps) {
  return (
    <div {...rest} className={classes("mlv-empty", className)}>
      <p className="mlv-to-come">{children}</p>
      {action}
    </div>
  );
}
