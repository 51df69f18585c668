import type { ComponentProps } from "react";
import { classes } from "../base/classes";
import "./Screen.css";

/** A full page with its margins. It scrolls, and can have the keyboard itself where nothing in it wants it. */
export function Screen({ className, ...rest }: ComponentProps<"section">) {
  return <section tabIndex={-1} {...rest} className={classes("mlv-screen", className)} />;
}

export interface GridProps extends ComponentProps<"ul"> {
  /** Cards are at least 280 wide, entries 320. */
  readonly of: "cards" | "entries";
}

/** As many side by side as fit, each in an `<li>`. */
export function Grid({ of, className, ...rest }: GridProps) {
  return <ul {...rest} className={classes("mlv-grid", `mlv-grid--${of}`, className)} />;
}

export interface MarginSectionProps extends Omit<ComponentProps<"section">, "title"> {
  readonly title: string;
}

/** A page of settings or lists, at most 800 wide, with its headings in the left margin. */
export function MarginPage({ className, ...rest }: ComponentProps<"div">) {
  return <div {...rest} className={classes("mlv-margin-page", className)} />;
}

/** Its heading moves above the content when the window has no room for the margin. */
export function MarginSection({ title, className, children, ...rest }: MarginSectionProps) {
  return (
    <section aria-label={title} {...rest} className={classes("mlv-margin-section", className)}>
      <h2 className="mlv-heading">{title}</h2>
      <div>{children}</div>
    </section>
  );
}
