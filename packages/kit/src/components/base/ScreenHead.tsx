/*
 * Lays out the head of a screen, with its `h1` and optional hint in one block and the controls
 * after it.
 */
import type { ComponentProps, ReactNode } from "react";
import { classes } from "./classes";
import "./ScreenHead.css";

export interface ScreenHeadProps extends Omit<ComponentProps<"header">, "title"> {
  /**
   * A plain string, because it also becomes the tooltip, where a name that was cut can be read
   * whole.
   */
  readonly title: string;
  readonly hint?: ReactNode;
  /** The controls, at the right. */
  readonly children?: ReactNode;
}

export function ScreenHead({ title, hint, className, children, ...rest }: ScreenHeadProps) {
  return (
    <header {...rest} className={classes("mlv-screen-head", className)}>
      <div className="mlv-screen-head__name">
        <h1 className="mlv-title mlv-cut" title={title}>
          {title}
        </h1>
        {hint && <p className="mlv-muted">{hint}</p>}
      </div>
      {children}
    </header>
  );
}
