/** The caret in a scene: a top-level block, and the place inside it. */
export interface CaretSpot {
  readonly block: number;
  readonly offset: number;
  /** The letters around it. They find it again when the text has changed. */
  readonly before?: string;
  readonly after?: string;
}

/** What to know a place by when its text has changed meanwhile: a name was replaced, or paragraphs came in above. */
export function lettersAround(text: string, offset: number): Pick<CaretSpot, "before" | "after"> {
  const line = END + text + END;
  const place = offset + 1;
  return { before: line.slice(Math.max(0, place - LETTERS), place), after: line.slice(place, place + LETTERS) };
}

/** In the nearest paragraph that holds the same letters, or in the old one where most of them are left around the place. */
export function findSpotAgain(textOf: (block: number) => string, blocks: number, spot: CaretSpot): CaretSpot {
  const { block, before = "", after = "" } = spot;
  const around = before + after;
  if (around === "" || around === END + END) return spot; // one empty paragraph looks like another
  const holds = (index: number) => (END + textOf(index) + END).includes(around);
  const distance = (index: number) => Math.abs(index - block);
  const byDistance = () => Array.from({ length: blocks }, (_, i) => i).sort((a, b) => distance(a) - distance(b));
  const index = holds(block) ? block : (byDistance().find(holds) ?? block);
  if (index >= blocks) return spot;
  return { block: index, offset: bestPlace(textOf(index), spot.offset, before, after) };
}

const LETTERS = 40;

/** Of a paragraph: as good as a letter to know a place by. */
const END = "\0";

function bestPlace(text: string, oldPlace: number, before: string, after: string): number {
  const line = END + text + END;
  let best = oldPlace;
  let most = 0;
  for (let place = 0; place <= text.length; place++) {
    const left = countSame(before.length, (i) => before.at(-1 - i) === line[place - i]);
    const letters = left + countSame(after.length, (i) => after[i] === line[place + 1 + i]);
    const isNearer = Math.abs(place - oldPlace) < Math.abs(best - oldPlace);
    if (letters > most || (letters === most && isNearer)) [best, most] = [place, letters];
  }
  return best;
}

function countSame(length: number, isSame: (i: number) => boolean): number {
  let count = 0;
  while (count < length && isSame(count)) count++;
  return count;
}
