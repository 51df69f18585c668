import type { LayoutStyles } from "@marlevo/core";

/** Every family that the styles name, also those that only stand in for another, in quotes or not as it was written. */
export function familiesOf({ paragraphStyles, characterStyles }: LayoutStyles): readonly string[] {
  const lists = [
    ...[...paragraphStyles, ...characterStyles].map(({ fontFamily }) => fontFamily),
    ...paragraphStyles.map(({ dropCapFamily }) => dropCapFamily),
  ];
  const families = lists.flatMap((list) => list?.split(",") ?? []).map((family) => family.trim());
  return [...new Set(families)].filter((family) => family !== "").sort();
}
