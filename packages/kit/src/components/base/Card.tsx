/*
 * Draws an article whose look follows from its props: states become class names, while tone and
 * book become CSS variables that the stylesheet can use. What the card does not use itself goes on
 * to the article, so handlers and ordinary attributes work as usual.
 */
import type { ComponentProps, ReactNode } from "react";
import "./Card.css";
import { classes } from "./classes";
import { type SpineColor, spineInk, type Tone, toneGround } from "./tone";

export interface CardProps extends ComponentProps<"article"> {
  /** Tints the whole card. */
  readonly tone?: Tone | undefined;
  readonly book?: SpineColor | undefined;
  readonly selected?: boolean;
  readonly dragged?: boolean;
  /**
   * The value is the ending of a class name, so a new one needs its own style.
   */
  readonly drop?: "before" | "after" | undefined;
  /** A line of small controls along the lower edge. */
  readonly foot?: ReactNode;
}

/** Only for what is picked up or pressed whole. */
export function Card(props: CardProps) {
  // Whatever is not taken out here lands on the article as an attribute.
  const { tone, book, selected, dragged, drop, foot, className, style, children, ...rest } = props;
  return (
    <article
      aria-current={selected}
      {...rest}
      className={classes(
        "mlv-card",
        tone && "mlv-card--tinted",
        book && "mlv-card--book",
        selected && "mlv-card--selected",
        dragged && "mlv-card--dragged",
        drop && `mlv-card--${drop}`,
        className,
      )}
      style={{ "--tone": tone && toneGround(tone), "--book": book && spineInk(book), ...style }}
    >
      {children}
      {foot && <div className="mlv-card__foot">{foot}</div>}
    </article>
  );
}
