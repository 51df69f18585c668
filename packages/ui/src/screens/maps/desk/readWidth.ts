import { readNumber } from "@marlevo/core";

/** How wide a map is. None is without any width. */
export function readWidth(text: string): number | undefined {
  const width = readNumber(text);
  return width !== undefined && width > 0 ? width : undefined;
}
