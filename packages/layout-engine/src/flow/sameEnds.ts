/** How many items stay at the beginning and at the end of a list that was changed in one place. */
export function sameEnds<Item>(
  before: readonly Item[],
  after: readonly Item[],
  isSame: (old: Item, now: Item) => boolean = Object.is,
) {
  const shortest = Math.min(before.length, after.length);
  const isSameAt = (index: number, indexNow: number) => isSame(before[index] as Item, after[indexNow] as Item);
  let tail = 0;
  while (tail < shortest && isSameAt(before.length - 1 - tail, after.length - 1 - tail)) tail++;
  let head = 0;
  while (head < shortest - tail && isSameAt(head, head)) head++;
  return { head, tail };
}
