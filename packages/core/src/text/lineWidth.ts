/** How wide a line in the reading type is at size 1: a little too wide rather than too narrow. */
export function lineWidth(text: string): number {
  return Array.from(text, widthOf).reduce((sum, width) => sum + width, 0);
}

function widthOf(letter: string): number {
  return WIDTHS.find(([letters]) => letters.includes(letter))?.[1] ?? 0.6;
}

const WIDTHS = [
  ["ijlí .,'", 0.29],
  ["frt", 0.4],
  ["aceszáé", 0.51],
  ["mwMW", 0.92],
  ["ABCDEFGHKLNOPQRSTUVXYZÁÉÓÚÑ", 0.74],
] as const;
