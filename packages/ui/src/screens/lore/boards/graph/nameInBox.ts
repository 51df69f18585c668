import { lineWidth, type Size } from "@marlevo/core";

export interface NameInBox {
  readonly lines: readonly string[];
  readonly sizePx: number;
}

const USUAL_SIZE = 15;
const NARROW = { largest: 19, least: 14 };
const MAX_SHOWN = 20;
/** Beside the letters. */
const AIR = 6;

/** What fits into a box: a wide one holds one line, a narrow one two, as large as they can be. */
export function nameInBox(name: string, box: Size): NameInBox {
  if (box.width > 100) {
    // The air comes by itself: lines are taken for wider than they are.
    return { lines: [cut(shorten(name, MAX_SHOWN), box.width / USUAL_SIZE)], sizePx: USUAL_SIZE };
  }
  const lines = onTwoLines(name);
  const room = box.width - AIR;
  const fitting = Math.floor(room / Math.max(...lines.map(lineWidth)));
  const sizePx = Math.max(NARROW.least, Math.min(NARROW.largest, fitting));
  return { lines: lines.map((line) => cut(line, room / sizePx)), sizePx };
}

/** Of about the same length. */
function onTwoLines(name: string): readonly string[] {
  const words = name.split(" ");
  const ways = words.slice(1).map((_, i) => [words.slice(0, i + 1).join(" "), words.slice(i + 1).join(" ")]);
  const longest = (lines: readonly string[]) => Math.max(...lines.map(lineWidth));
  return ways.reduce((best, way) => (longest(way) < longest(best) ? way : best), [name]);
}

function cut(line: string, width: number): string {
  let shown = line;
  for (let length = line.length - 1; lineWidth(shown) > width && length > 0; length--) shown = shorten(line, length);
  return shown;
}

function shorten(text: string, most: number): string {
  return text.length > most ? `${text.slice(0, most - 1)}…` : text;
}
