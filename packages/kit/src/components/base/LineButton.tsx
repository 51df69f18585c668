import type { ComponentProps } from "react";
import { classes } from "./classes";
import "./LineButton.css";

export interface LineButtonProps extends ComponentProps<"button"> {
  /** It names the page that is shown. */
  readonly current?: boolean;
}

/** A whole line of a side column that can be pressed. */
export function LineButton({ current, className, ...rest }: LineButtonProps) {
  return (
    <button
      type="button"
      aria-current={current ? "page" : undefined}
      {...rest}
      className={classes("mlv-line-button", className)}
    />
  );
}
