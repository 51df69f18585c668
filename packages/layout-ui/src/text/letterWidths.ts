/** How far a letter reaches behind the one before it, in pixels: with its kerning, and as a part of a ligature. */
export type LetterWidths = (before: number, letter: number) => number;

/** The widths of a font's letters, by their UTF-16 units. Each pair is measured once, and again when the font has come. */
export function letterWidths(font: string): LetterWidths {
  context.font = font;
  const samplePx = context.measureText(SAMPLE).width;
  const known = knownFonts.get(font);
  if (known?.samplePx === samplePx) return known.widths;
  const rows: number[][] = [];
  const widths = (before: number, letter: number) => {
    rows[before] ??= [];
    const row = rows[before];
    row[letter] ??= measurePair(font, before, letter);
    return row[letter];
  };
  knownFonts.set(font, { samplePx, widths });
  return widths;
}

/** Until a font has come another one stands in for it, in which this is hardly as wide. */
const SAMPLE = "En un lugar de la Mancha";

const knownFonts = new Map<string, { readonly samplePx: number; readonly widths: LetterWidths }>();
const context = document.createElement("canvas").getContext("2d") as CanvasRenderingContext2D;

function measurePair(font: string, before: number, letter: number): number {
  context.font = font;
  const widthOf = (...letters: number[]) => context.measureText(String.fromCharCode(...letters)).width;
  return widthOf(before, letter) - widthOf(before);
}
