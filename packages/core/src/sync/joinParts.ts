import { joinChanges, type Stretch } from "../scene/joinChanges";

/**
 * What two devices have made of a text, part by part. Of these texts there are no versions, so where both wrote, the one stands
 * below the other, unless the one was only written on in the other.
 */
export function joinParts(texts: Stretch<string>): readonly string[] {
  const { base, ours, theirs } = texts;
  const isReplaced = (text: string) => base.includes(text) && !(ours.includes(text) && theirs.includes(text));
  const joined = joinChanges(texts, (place) => {
    const parts = [...new Set([...place.ours, ...place.theirs])].filter((text) => !isReplaced(text));
    return parts.filter((text) => !parts.some((other) => other !== text && other.includes(text)));
  });
  return withoutRepeats(joined ?? [], texts).filter((text) => !isReplaced(text));
}

/** What each of them put on another side of the same part stands there once. */
function withoutRepeats(parts: readonly string[], { ours, theirs }: Stretch<string>): readonly string[] {
  const timesIn = (list: readonly string[], text: string) => list.filter((other) => other === text).length;
  const mostOf = (text: string) => Math.max(timesIn(ours, text), timesIn(theirs, text));
  return parts.filter((text, place) => timesIn(parts.slice(0, place), text) < mostOf(text));
}
