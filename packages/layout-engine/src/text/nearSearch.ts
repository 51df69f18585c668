/**
 * Finds things of a long book one after the other. An author stays in one place, so each search begins where the last one
 * ended: a key costs no more in a saga than in a tale. Of several things that are sought it finds one nearby.
 */
export function nearSearch() {
  let last = 0;
  return <Item>(items: readonly Item[], isSought: (item: Item) => boolean): number => {
    const start = Math.min(last, items.length);
    for (let away = 0; away < items.length; away++) {
      for (const index of [start + away, start - away - 1]) {
        const item = items[index];
        if (item === undefined || !isSought(item)) continue;
        last = index;
        return index;
      }
    }
    return -1;
  };
}
