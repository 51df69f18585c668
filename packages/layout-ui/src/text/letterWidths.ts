/** How far a letter reaches behind the one before it, in pixels: with its kerning, and as a part of a ligature. */
export type LetterWidths = (before: number, letter: number) => number;

/** The widths of a font's letters set so far apart, by their UTF-16 units. Each pair is measured once, and again when the font has come. */
export function letterWidths(font: string, apartPx = 0): LetterWidths {
  const widthOf = (text: string) => {
    context.font = font;
    context.letterSpacing = `${apartPx}px`; // it also parts ligatures
    return context.measureText(text).width;
  };
  const samplePx = widthOf(SAMPLE);
  const key = `${font} ${apartPx}`;
  const known = knownFonts.get(key);
  if (known?.samplePx === samplePx) return known.widths;
  const rows: number[][] = [];
  const widths = (before: number, letter: number) => {
    rows[before] ??= [];
    const row = rows[before];
    row[letter] ??= widthOf(String.fromCharCode(before, letter)) - widthOf(String.fromCharCode(before));
    return row[letter];
  };
  knownFonts.set(key, { samplePx, widths });
  return widths;
}

/** Until a font has come another one stands in for it, in which this is hardly as wide. */
const SAMPLE = "En un lugar de la Mancha";

const knownFonts = new Map<string, { readonly samplePx: number; readonly widths: LetterWidths }>();
const context = document.createElement("canvas").getContext("2d") as CanvasRenderingContext2D;
