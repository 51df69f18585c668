/*
 * Draws small labels, and a row to hold them. A removable one carries a button that reports the
 * press through `onRemove`; the list itself belongs to the caller.
 */
import type { ComponentProps } from "react";
import { focusNeighbour } from "../focus/focusNeighbour";
import { RemoveIcon } from "../icons/icons";
import { classes } from "./classes";
import "./Tag.css";

/**
 * The union makes the callback and its label come together, so a remove button can't be left
 * without a name.
 */
export type TagProps = ComponentProps<"span"> &
  (
    | { readonly onRemove: () => void; readonly removeLabel: string }
    | { readonly onRemove?: undefined; readonly removeLabel?: undefined }
  );

/** A box only when it can be taken away; otherwise plain small text. */
export function Tag({ onRemove, removeLabel, className, children, ...rest }: TagProps) {
  return (
    <span {...rest} className={classes("mlv-tag", onRemove && "mlv-tag--removable", className)}>
      <span className="mlv-cut">{children}</span>
      {onRemove && (
        <button
          type="button"
          aria-label={removeLabel}
          title={removeLabel}
          onClick={({ currentTarget }) => {
            // Must run before `onRemove`: once the tag is gone, its button can't hold the focus
            // and there is no place from which to find a neighbour.
            focusNeighbour(currentTarget.parentElement);
            onRemove();
          }}
        >
          <RemoveIcon />
        </button>
      )}
    </span>
  );
}

/** Tags side by side. */
export function Tags({ className, ...rest }: ComponentProps<"div">) {
  return <div {...rest} className={classes("mlv-tags", className)} />;
}
