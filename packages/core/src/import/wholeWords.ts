import { STOPWORDS } from "../lang/stopwords";
import { foldText } from "../text/foldText";

/**
 * Puts together the words that were divided at the ends of lines. A plain hyphen tells of that only where lines were cut at a width,
 * and there it may also close an aside: «-dijo Ana-».
 */
export function withWholeWords(text: string, isCut: boolean): string {
  if (!isCut && !text.includes("\u00ad")) return text;
  let words: ReadonlySet<string> | undefined;
  const isWord = (word: string) => {
    words ??= new Set(text.toLowerCase().match(WORDS));
    return words.has(word.toLowerCase()) || STOPWORDS.has(foldText(word));
  };
  const hasDivided = isCut && text.split(/\n\s*\n/).some((paragraph) => DIVIDED.test(paragraph.trimStart()));
  let isInAside = false;
  return text.replace(HYPHEN, (all, start: string, sign = "", end: string, place: number) => {
    if (sign === "") {
      isInAside = all === "-" && /\s/.test(text.charAt(place - 1));
      return all;
    }
    if (sign.startsWith("\u00ad")) return "";
    if (!isCut || end.length === 1) return all; // no word is divided before its last letter
    const goesOn = /^\p{Ll}/u.test(end) || /^\p{Lu}{2,} \p{Lu}+$/u.test(`${start} ${end}`);
    const areTwo = isWord(end) && (isWord(start) || /^\p{Lu}/u.test(start)) && !isWord(start + end);
    const mayClose = isInAside && sign === "-" && (areTwo || !goesOn || !hasDivided);
    if (mayClose && !isClosedBehind(text, place + all.length)) {
      isInAside = false;
      return all;
    }
    return goesOn && (isWord(start + end) || !isWord(`${start}-${end}`)) ? "" : "-"; // as in «Jean-Luc» and «ex-marido»
  });
}

/** Whether a later hyphen closes the aside, before another opens one. */
function isClosedBehind(text: string, place: number): boolean {
  const closed = /(?:[^\n-]|-?\n(?!\n))*(?<=\S)-(?![\p{L}\n])/uy;
  closed.lastIndex = place;
  return closed.test(text);
}

/** The end of a paragraph, with the hyphen of the next speech; one before or behind an aside; or one at the end of a line. */
const HYPHEN =
  /\n\s*\n[-\s]*|(?<=\s)-(?=\S)|(?<=\S)-(?![\p{L}\d\n])|(?=[-\u00ad\u2010])(?<=([\p{L}\d]+))(\u00ad-?|[-\u2010])\n[ \t>]*(?=([\p{L}\d]+))/gu;

/** A word that no aside stands before in its paragraph. */
const DIVIDED = /^(?:(?!\s-\S).)*?\p{L}-\n\s*\p{Ll}/su;

/** Without the parts of those that are divided. */
const WORDS = /(?<!\p{L}-?|-\n)\p{L}+(?:-\p{L}+)*(?!\p{L}|[-\u2010]\n)/gu;
