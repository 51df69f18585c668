import type { LayoutStyles } from "@marlevo/core";
import { fontFamilies } from "@marlevo/layout-engine";

/** Every family that the styles name, also those that only stand in for another. */
export function familiesOf({ paragraphStyles, characterStyles }: LayoutStyles): readonly string[] {
  const lists = [
    ...[...paragraphStyles, ...characterStyles].map(({ fontFamily }) => fontFamily),
    ...paragraphStyles.map(({ dropCapFamily }) => dropCapFamily),
  ];
  return [...new Set(lists.flatMap((list) => fontFamilies(list)))].sort();
}
