/**
 * Collects values in lists under a key, and finds centres of numbers.
 */
export function addTo<Key, Value>(lists: Map<Key, Value[]>, key: Key, value: Value): void {
  const list = lists.get(key);
  if (list) list.push(value);
  else lists.set(key, [value]);
}

export function mean(values: readonly number[]): number {
  // Without values the divisor is 1 and the mean 0.
  return values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length);
}

/** Between the outermost. */
export function middle(values: readonly number[]): number {
  // 1, 2 and 9 give 5; their mean is 4.
  return (Math.min(...values) + Math.max(...values)) / 2;
}
