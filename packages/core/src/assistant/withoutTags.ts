/** Until none is left: what is taken out may join two halves of another one. */
export function withoutTags(text: string, tags: RegExp): string {
  const rest = text.replace(tags, "");
  return rest === text ? text : withoutTags(rest, tags);
}
