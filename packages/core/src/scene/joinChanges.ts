import { isSame } from "../record/isSame";
import { commonPairs } from "./editScript";

/** The same piece of three lists. */
export interface Stretch<T> {
  readonly base: readonly T[];
  readonly ours: readonly T[];
  readonly theirs: readonly T[];
}

/**
 * One list with what two hands have made of `base`, piece by piece. `settle` decides where both wrote in one place; when it
 * answers null, so does the whole.
 */
export function joinChanges<T>(
  { base, ours, theirs }: Stretch<T>,
  settle: (stretch: Stretch<T>) => readonly T[] | null,
): readonly T[] | null {
  const [ourPlace, theirPlace] = [placesIn(base, ours), placesIn(base, theirs)];
  const joined: T[] = [];
  let [from, fromOurs, fromTheirs] = [0, 0, 0];
  for (const to of [...base.keys(), base.length]) {
    const [toOurs, toTheirs] = [ourPlace(to), theirPlace(to)];
    if (toOurs === undefined || toTheirs === undefined) continue;
    const stretch = {
      base: base.slice(from, to),
      ours: ours.slice(fromOurs, toOurs),
      theirs: theirs.slice(fromTheirs, toTheirs),
    };
    const items = changedAlone(stretch) ?? settle(stretch);
    if (!items) return null;
    joined.push(...items);
    [from, fromOurs, fromTheirs] = [to, toOurs, toTheirs];
  }
  return joined;
}

/** Where a place between two items of `base` lies in what was made of it. Nowhere when something new stands right there. */
function placesIn<T>(base: readonly T[], made: readonly T[]): (place: number) => number | undefined {
  const [before, after] = [base, made].map((list) => list.map((item) => JSON.stringify(item)));
  const found = new Map(commonPairs(before ?? [], after ?? []));
  return (place) => {
    if (place === base.length) return made.length;
    const [last, next] = [found.get(place - 1), found.get(place)];
    if (last === undefined) return next;
    return next === undefined || next === last + 1 ? last + 1 : undefined;
  };
}

function changedAlone<T>({ base, ours, theirs }: Stretch<T>): readonly T[] | null {
  if (isSame(ours, base)) return theirs;
  return isSame(theirs, base) || isSame(ours, theirs) ? ours : null;
}
