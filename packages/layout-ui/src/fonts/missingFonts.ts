import type { LayoutStyles } from "@marlevo/core";
import { fontFamilies, isGenericFamily } from "@marlevo/layout-engine";
import { FONT_SUGGESTIONS, findBundledFont } from "./bundledFonts";

/** The families that authors often have, as far as they are on this computer. */
export function installedFonts(): readonly string[] {
  return FONT_SUGGESTIONS.filter(hasFont);
}

/** What the author chose for some text that will be printed in another font. */
export function missingFonts({ paragraphStyles, characterStyles }: LayoutStyles): readonly string[] {
  const lists = [
    ...[...paragraphStyles, ...characterStyles].map(({ fontFamily }) => fontFamily),
    ...paragraphStyles.map(({ dropCapFamily }) => dropCapFamily),
  ];
  const missing = lists.flatMap((list) => {
    const wanted = fontFamilies(list).filter((family) => !isGenericFamily(family));
    return wanted.some(hasFont) ? [] : wanted.slice(0, 1);
  });
  return [...new Set(missing)];
}

/** A text in a font that isn't there is as wide as in the one that stands in for it, whichever that is. */
export function hasFont(family: string): boolean {
  if (isGenericFamily(family) || findBundledFont(family)) return true;
  const widthIn = (fonts: string) => textWidth(SAMPLE, `72px ${fonts}`);
  return ["serif", "monospace"].some((other) => widthIn(`"${family}", ${other}`) !== widthIn(other));
}

/** `font` as a style sheet names it. */
export function textWidth(text: string, font: string): number | undefined {
  const context = document.createElement("canvas").getContext("2d");
  if (context) context.font = font;
  return context?.measureText(text).width;
}

export const SAMPLE = "Mañana iré al faro";
