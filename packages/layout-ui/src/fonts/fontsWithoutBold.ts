import type { LayoutStyles } from "@marlevo/core";
import { fontFamilies, isGenericFamily, type PreparedBlock, resolveStyle } from "@marlevo/layout-engine";
import { hasFont, SAMPLE, textWidth } from "./missingFonts";

/** The fonts of bold text that have no bold letters. The engine draws these by itself, and a press may send them back. */
export function fontsWithoutBold(
  { paragraphStyles }: LayoutStyles,
  blocks: readonly PreparedBlock[],
): readonly string[] {
  const lists = new Set<string>();
  for (const { id } of paragraphStyles) {
    const style = resolveStyle(paragraphStyles, id);
    const { fontFamily = "", dropCapFamily = fontFamily, dropCapLines = 0 } = style ?? {};
    if (style?.bold) lists.add(fontFamily);
    if (style?.dropCapBold && dropCapLines >= 2) lists.add(dropCapFamily);
  }
  for (const { runs, style, charCss } of blocks) {
    for (const { bold, charStyle = "" } of runs) {
      const look = charCss?.[charStyle];
      if (bold || look?.fontWeight) lists.add(look?.fontFamily ?? style.fontFamily ?? "");
    }
  }
  const drawn = new Set([...lists].flatMap((list) => fontFamilies(list).find(hasFont) ?? []));
  return [...drawn].filter((family) => !isGenericFamily(family) && !hasBold(family));
}

/** An artificial bold is as wide as the letters it is made of. In a typewriter's font all are. */
function hasBold(family: string): boolean {
  const width = (text: string, weight: string) => textWidth(text, `${weight} 72px "${family}"`);
  return width("iiii", "400") === width("MMMM", "400") || width(SAMPLE, "400") !== width(SAMPLE, "700");
}
