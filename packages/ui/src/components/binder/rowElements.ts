/** The row in which something of the page lies. */
export function rowAround(target: EventTarget): HTMLElement | null {
  return target instanceof Element ? target.closest<HTMLElement>('[role="treeitem"]') : null;
}

/** The row itself and not a button or field in it. */
export function isRow(target: EventTarget): target is HTMLElement {
  return rowAround(target) === target;
}

export function isControl(target: EventTarget): boolean {
  return target instanceof Element && target.closest("button, input") !== null;
}

export function rowWithId(tree: Element | null, id: string): HTMLElement | null | undefined {
  return tree?.querySelector<HTMLElement>(`[data-node-id="${CSS.escape(id)}"]`);
}

/** Scrolls to a row that lies wholly out of sight. One in sight stays where it is, for the author may be about to press it again. */
export function revealRow(scroller: HTMLElement | null, id: string): void {
  const row = rowWithId(scroller, id);
  if (!scroller || !row) return;
  const sight = scroller.getBoundingClientRect();
  const { top, bottom } = row.getBoundingClientRect();
  if (bottom <= sight.top || top >= sight.bottom) row.scrollIntoView({ block: "center" });
}
