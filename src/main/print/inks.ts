import type { PrintOptions } from "@marlevo/core";

/**
 * Gives black text, or everything, to the black ink alone. From the engine's three colours a press would mix black out of four
 * inks, and every letter that is not laid exactly over itself gets a coloured rim.
 */
export function toBlackInk(content: string, { grayscale }: Pick<PrintOptions, "grayscale">): string {
  return content.replace(COLOUR, (whole, before, r, g, b, rgbOperator, gray, grayOperator) => {
    const operator: string = rgbOperator ?? grayOperator;
    const [red, green, blue] = (gray === undefined ? [r, g, b] : [gray, gray, gray]).map(Number) as [
      number,
      number,
      number,
    ];
    if (!grayscale && Math.max(red, green, blue) > BLACK_LIMIT) return whole;
    const tint = grayscale ? 1 - brightnessOf(red, green, blue) : 1;
    const ink = Number(Math.min(Math.max(tint, 0), 1).toFixed(4));
    return `${before}0 0 0 ${ink} ${operator === operator.toLowerCase() ? "k" : "K"}`;
  });
}

export function brightnessOf(red: number, green: number, blue: number): number {
  return 0.3 * red + 0.59 * green + 0.11 * blue;
}

const BLACK_LIMIT = 0.004;
const NUMBER = String.raw`(-?(?:\d+\.?\d*|\.\d+))\s+`;
/** Three numbers and "rg" fill, one and "g"; in capitals they draw lines. */
const COLOUR = new RegExp(String.raw`(^|\s)(?:${NUMBER.repeat(3)}(rg|RG)|${NUMBER}([gG]))(?![\w*])`, "g");
