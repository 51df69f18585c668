/** Gives numbers from 0 up to, but not including, 1. */
export type Random = () => number;

/** From a list with something in it. One number is drawn, even when there is nothing to choose. */
export function pick<T>(items: readonly T[], random: Random): T {
  return items[Math.min(items.length - 1, Math.floor(random() * items.length))] as T;
}

/** Something else than last time, as long as there is anything else. */
export function pickAnother<T>(items: readonly T[], random: Random, isLast: (item: T) => boolean): T {
  const others = items.filter((item) => !isLast(item));
  return pick(others.length > 0 ? others : items, random);
}
