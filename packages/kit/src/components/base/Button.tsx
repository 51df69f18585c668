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

/** Buttons of the kind "link" side by side, under the thing they act on. */
export function Links({ className, ...rest }: ComponentProps<"div">) {
  return <div {...rest} className={classes("mlv-links", className)} />;
}
