import { joinChanges, type Stretch } from "../scene/joinChanges";

/**
 * What two devices have made of a text, part by part. Of these texts there are no versions, so where both wrote, the one stands
 * below the other, unless the one was only written on in the other.
 */
export function joinParts(texts: Stretch<string>): readonly string[] {
  const { ours, theirs } = texts;
  const joined = joinChanges(texts, (place) => {
    const isReplaced = (text: string) => place.base.includes(text) && !(ours.includes(text) && theirs.includes(text));
    const parts = [...new Set([...place.ours, ...place.theirs])].filter((text) => !isReplaced(text));
    return parts.filter((text) => !parts.some((other) => other !== text && other.includes(text)));
  });
  return joined ?? [];
}
