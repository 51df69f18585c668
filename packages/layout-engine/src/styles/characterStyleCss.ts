import type { CharacterStyle } from "@marlevo/core";
import { fontFamilyCss } from "./fontFamilies";
import { resolveCharacterStyle } from "./resolveStyle";

/** CSS properties by the names that scripts give them, with their values. */
export type CssProperties = Readonly<Record<string, string>>;

/** How a character style is measured, drawn and printed, or null for one that is gone. */
export function characterStyleCss(styles: readonly CharacterStyle[], id: string): CssProperties | null {
  const style = resolveCharacterStyle(styles, id);
  if (!style) return null;
  const { fontFamily, fontSize, bold, italic, underline, smallCaps, color, tracking } = style;
  return {
    ...(fontFamily && { fontFamily: fontFamilyCss(fontFamily) }),
    ...(fontSize !== undefined && { fontSize: `${fontSize}pt` }),
    ...(bold && { fontWeight: "700" }),
    ...(italic && { fontStyle: "italic" }),
    ...(underline && { textDecoration: "underline" }),
    ...(smallCaps && { fontVariantCaps: "small-caps" }),
    ...(color && { color }),
    ...(tracking && { letterSpacing: `${tracking / 1000}em` }),
  };
}
