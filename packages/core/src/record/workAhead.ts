/** Works on several items at once, and hands out what came of each one by one, in their order. */
export async function* workAhead<Item, Result>(
  items: readonly Item[],
  atOnce: number,
  work: (item: Item) => Promise<Result>,
): AsyncGenerator<Result> {
  const underWay: Promise<Result>[] = [];
  for (const item of items) {
    const first = underWay.length < atOnce ? undefined : underWay.shift();
    if (first) yield await first;
    const result = work(item);
    result.catch(() => {}); // told when its turn comes, if it ever does
    underWay.push(result);
  }
  for (const last of underWay) yield await last;
}
