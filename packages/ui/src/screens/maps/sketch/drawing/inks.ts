import type { PathKind } from "@marlevo/core";

// The colours of a map are the same in every theme, and travel with it into the exported picture.

export const LINE_INK: Readonly<Record<PathKind, string>> = {
  river: "#6fa3c0",
  road: "#8b6b4a",
  border: "#7a3b3b",
  trail: "#8b6b4a",
};
export const TEXT_INK = "#3b3326";
export const ICON_INK = "#4a3f2c";
export const PAPER = "#f6f1e1";

const DEFAULT_FONT = "'Newsreader Variable', Newsreader, Georgia, serif";

/** A text's own font, else that of the map. */
export function fontCss(own: string, mapFont: string): string {
  const family = own || mapFont;
  return family ? `"${family}", ${DEFAULT_FONT}` : DEFAULT_FONT;
}

/** Lighter for an amount above 0, darker below. */
export function shade(hex: string, amount: number): string {
  const target = amount < 0 ? 0 : 255;
  const channels = [1, 3, 5].map((start) => {
    const channel = Number.parseInt(hex.slice(start, start + 2), 16);
    const shaded = Math.round(channel + (target - channel) * Math.abs(amount));
    return shaded.toString(16).padStart(2, "0");
  });
  return `#${channels.join("")}`;
}
