import type { ComponentProps } from "react";
import "./Button.css";
import { classes } from "./classes";

export interface ButtonProps extends ComponentProps<"button"> {
  /** Only one primary button is in sight at a time. */
  readonly kind?: "primary" | "outline" | "quiet" | "link";
  readonly pressed?: boolean | undefined;
}

export function Button({ kind = "outline", pressed, className, ...rest }: ButtonProps) {
  return (
    <button
      type="button"
      aria-pressed={pressed}
      {...rest}
      className={classes("mlv-button", `mlv-button--${kind}`, className)}
    />
  );
}
