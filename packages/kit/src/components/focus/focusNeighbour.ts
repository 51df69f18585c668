/** For a button about to go away with its item: the next item's button gets the keyboard, or else that of the one before. */
export function focusNeighbour(item: Element | null): void {
  const neighbour = item?.nextElementSibling ?? item?.previousElementSibling;
  neighbour?.querySelector("button")?.focus();
}
