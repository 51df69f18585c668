import type { ComponentProps, ReactNode } from "react";
import { classes } from "./classes";
import "./ListRow.css";
import { type SpineColor, spineInk } from "./tone";

export interface ListRowProps extends Omit<ComponentProps<"div">, "title"> {
  /** The name, whole in its tooltip; or the field in which it is being changed. */
  readonly title: ReactNode;
  readonly kind?: "text" | "folder" | "root" | "trashed";
  readonly depth?: number;
  /** A chevron or a dot. */
  readonly lead?: ReactNode;
  /** Shown for the pointer, the keyboard and the selection. */
  readonly actions?: ReactNode;
  readonly selected?: boolean;
  readonly book?: SpineColor | undefined;
  readonly dragged?: boolean;
  /** Where the thing being dragged would land. */
  readonly drop?: "before" | "after" | "inside" | undefined;
}

export function ListRow(props: ListRowProps) {
  const { title, kind = "text", depth = 0, lead, actions, selected, book, dragged, drop, ...rest } = props;
  const { className, style, ...attributes } = rest;
  return (
    <div
      {...attributes}
      className={classes(
        "mlv-row",
        `mlv-row--${kind}`,
        lead !== undefined && "mlv-row--led",
        selected && "mlv-row--selected",
        book && "mlv-row--book",
        dragged && "mlv-row--dragged",
        drop && `mlv-row--${drop}`,
        className,
      )}
      style={{ "--depth": depth, "--book": book && spineInk(book), ...style }}
    >
      {lead !== undefined && <span className="mlv-row__lead">{lead}</span>}
      <span className="mlv-row__title mlv-cut" title={typeof title === "string" ? title : undefined}>
        {title}
      </span>
      {actions && <span className="mlv-row__actions">{actions}</span>}
    </div>
  );
}
