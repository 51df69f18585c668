/**
 * Remembers what was worked out for a list for as long as the list is in use.
 * Lists are never changed in place: a saved entry comes with a new list.
 */
export function oncePerList<Item, Result>(
  workOut: (list: readonly Item[]) => Result,
): (list: readonly Item[]) => Result {
  const known = new WeakMap<readonly Item[], { readonly result: Result }>();
  return (list) => {
    const kept = known.get(list) ?? { result: workOut(list) };
    known.set(list, kept);
    return kept.result;
  };
}
