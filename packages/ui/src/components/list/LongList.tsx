import { classes } from "@marlevo/kit";
import { type ComponentProps, type ReactNode, useMemo } from "react";
import { type NearRowsOptions, useNearRows } from "./useNearRows";

export interface LongListProps<Item> extends Omit<NearRowsOptions, "ids">, Omit<ComponentProps<"ul">, "children"> {
  /** The same array for as long as it says the same. */
  readonly items: readonly Item[];
  readonly children: (item: Item) => ReactNode;
}

/** A list, or a grid, that draws only what is near the view. */
export function LongList<Item extends { readonly id: string }>(props: LongListProps<Item>) {
  const { items, rowHeightPx, stopId, className, children, ...rest } = props;
  const ids = useMemo(() => items.map(({ id }) => id), [items]);
  const near = useNearRows<HTMLUListElement>({ ids, rowHeightPx, stopId });
  return (
    <ul
      aria-live={near.isScrolling ? "off" : undefined} // what comes into sight is no news
      {...rest}
      {...near.listProps}
      className={classes("mlv-long-list", className)}
    >
      {near.items.map(({ place, row, top, column }) => {
        const item = items[place];
        return (
          item && (
            <li
              key={item.id}
              ref={column === 0 ? near.measure : undefined}
              data-index={row}
              aria-posinset={place + 1}
              aria-setsize={items.length}
              style={{ top, gridColumn: `${column + 1} / ${column + 2}` }}
            >
              {children(item)}
            </li>
          )
        );
      })}
    </ul>
  );
}
