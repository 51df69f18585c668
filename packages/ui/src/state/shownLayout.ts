import { isDeleted, type LayoutRecord } from "@marlevo/core";

/** The book whose pages «Maquetar» shows: the one that the author chose, while it is there. */
export function shownLayout(layouts: readonly LayoutRecord[], chosenId: string | null): LayoutRecord | undefined {
  const living = layouts.filter((layout) => !isDeleted(layout));
  return living.find(({ id }) => id === chosenId) ?? living[0];
}
