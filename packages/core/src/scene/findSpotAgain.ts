/** The caret in a scene: a top-level block, and the place inside it. */
export interface CaretSpot extends Partial<LettersAround> {
  readonly block: number;
  readonly offset: number;
}

/** The letters on both sides of a place, with a `BLOCK_END` between two paragraphs. They find it again when the text has changed. */
export interface LettersAround {
  readonly before: string;
  readonly after: string;
}

/** As good as a letter to know a place by. */
export const BLOCK_END = "\0";

/** What to know a place by when its text has changed meanwhile: a name was replaced, or paragraphs came in above. */
export function lettersAround(text: string, offset: number): LettersAround {
  const line = BLOCK_END + text + BLOCK_END;
  const place = offset + 1;
  return { before: line.slice(Math.max(0, place - LETTERS), place), after: line.slice(place, place + LETTERS) };
}

/** With those of the next paragraphs: in a dialogue many are alike. */
export function lettersAroundSpot(textOf: TextOf, blocks: number, { block, offset }: CaretSpot): LettersAround {
  let text = textOf(block);
  let place = offset;
  for (let index = block - 1; index >= Math.max(0, block - LETTERS) && place < LETTERS; index--) {
    const before = textOf(index);
    if (before === "") continue; // the pages leave it out
    text = before + BLOCK_END + text;
    place += before.length + 1;
  }
  for (let index = block + 1; index < Math.min(blocks, block + LETTERS) && text.length < place + LETTERS; index++) {
    if (textOf(index)) text += BLOCK_END + textOf(index);
  }
  return lettersAround(text, place);
}

/**
 * In the paragraph that holds the same letters: of several in the one between the same others, and then in the nearest. Else in
 * the old one, where most of the letters are left around the place.
 */
export function findSpotAgain(textOf: TextOf, blocks: number, spot: CaretSpot): CaretSpot {
  const { block, offset, before = "", after = "" } = spot;
  const own = ownLetters({ before, after });
  const around = own.before + own.after;
  if (around === "") return spot;
  const find = (index: number) => {
    const found = { block: index, offset: bestPlace(textOf(index), offset, own) };
    const now = lettersAroundSpot(textOf, blocks, found);
    return { ...found, left: countLeft({ before, after }, now.before + now.after, now.before.length) };
  };
  const here = block < blocks ? find(block) : { ...spot, left: 0 };
  if (here.left === before.length + after.length) return here;

  const holds = (index: number) => (BLOCK_END + textOf(index) + BLOCK_END).includes(around);
  const distance = (found: CaretSpot) => Math.abs(found.block - block);
  const [best = here] = Array.from({ length: blocks }, (_, index) => index)
    .filter(holds)
    .map(find)
    .sort((a, b) => b.left - a.left || distance(a) - distance(b));
  const isNowhere = around === BLOCK_END + BLOCK_END && best.left === around.length; // one empty paragraph looks like another
  return isNowhere ? here : best;
}

type TextOf = (block: number) => string;

const LETTERS = 40;
/** So many letters may stand elsewhere by chance. The end of the paragraph, where the author wrote, is only in one place. */
const WHOLE_SIDE = 20;

/** Those of the place's own paragraph. */
function ownLetters({ before, after }: LettersAround): LettersAround {
  const end = after.indexOf(BLOCK_END);
  return {
    before: before.slice(Math.max(0, before.lastIndexOf(BLOCK_END))),
    after: end < 0 ? after : after.slice(0, end + 1),
  };
}

function bestPlace(text: string, oldPlace: number, around: LettersAround): number {
  const line = BLOCK_END + text + BLOCK_END;
  let best = oldPlace;
  let most = 0;
  for (let place = 0; place <= text.length; place++) {
    const [left, right] = sidesLeft(around, line, place + 1);
    const isSideWhole = left === around.before.length || right === around.after.length;
    const letters = left + right + (isSideWhole ? WHOLE_SIDE : 0);
    const isNearer = Math.abs(place - oldPlace) < Math.abs(best - oldPlace);
    if (letters > most || (letters === most && isNearer)) [best, most] = [place, letters];
  }
  return best;
}

/** How many of the letters still stand around a place, up to the first other one on each side. */
function countLeft(around: LettersAround, text: string, place: number): number {
  const [left, right] = sidesLeft(around, text, place);
  return left + right;
}

function sidesLeft({ before, after }: LettersAround, text: string, place: number): readonly [number, number] {
  return [
    countSame(before.length, (i) => before.at(-1 - i) === text[place - 1 - i]),
    countSame(after.length, (i) => after[i] === text[place + i]),
  ];
}

function countSame(length: number, isSame: (i: number) => boolean): number {
  let count = 0;
  while (count < length && isSame(count)) count++;
  return count;
}
