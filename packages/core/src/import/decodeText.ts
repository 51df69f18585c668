import type { ImportWarningCode } from "./importReport";
import type { Warnings } from "./importWarnings";

/** The text of a file that doesn't say in which alphabet it was written. What is assumed about it is counted. */
export function decodeText(bytes: Uint8Array, warnings: Warnings): string {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return decodeWith("utf-16le", bytes.subarray(2));
  if (bytes[0] === 0xfe && bytes[1] === 0xff) return decodeWith("utf-16be", bytes.subarray(2));
  const isMarked = bytes[0] === 0xef && bytes[1] === 0xbb && bytes[2] === 0xbf;
  const written = isMarked ? bytes.subarray(3) : bytes;
  const wide = unmarkedUtf16(written);
  if (wide) {
    warnings.add("utf16Assumed");
    return decodeWith(wide, written);
  }
  try {
    return decodeWith("utf-8", written, true);
  } catch {
    return decodeMixed(toCharacters(written), warnings);
  }
}

/** Strict: malformed bytes are an error instead of replacement characters. An unknown encoding always is. */
export function decodeWith(label: string, bytes: Uint8Array, isStrict = false): string {
  const signs = DOS_SIGNS.get(label);
  if (signs) return toCharacters(bytes).replace(BEYOND_ASCII, (sign) => signs.charAt(sign.charCodeAt(0) - 128));
  const text = new TextDecoder(label, { fatal: isStrict, ignoreBOM: true }).decode(bytes);
  return label === "windows-1252"
    ? text.replace(WINDOWS_SIGNS, (sign) => SIGNS[sign.charCodeAt(0) & 31] ?? sign)
    : text;
}

/** Each byte as the character of the same number. */
export function toCharacters(bytes: Uint8Array): string {
  const pieces: string[] = [];
  for (let i = 0; i < bytes.length; i += 8192) pieces.push(String.fromCharCode(...bytes.subarray(i, i + 8192)));
  return pieces.join("");
}

export function toBytes(characters: string): Uint8Array {
  return Uint8Array.from(characters, (character) => character.charCodeAt(0));
}

/** Of the two bytes of a letter, only other alphabets than ours need both. */
function unmarkedUtf16(bytes: Uint8Array): string | null {
  const start = bytes.subarray(0, 10_000);
  if (!start.includes(0)) return null;
  const [first = 0, second = 0] = [0, 1].map((side) => start.filter((byte, i) => byte === 0 && i % 2 === side).length);
  if (Math.max(first, second) <= start.length / 4) return null;
  return first > second ? "utf-16be" : "utf-16le";
}

/** Of a text from before UTF-8, or of one in UTF-8 that was damaged or joined with an older one. */
function decodeMixed(characters: string, warnings: Warnings): string {
  const letters = characters.match(UTF8_LETTER)?.length ?? 0;
  const strays = characters.replace(UTF8_LETTER, "").match(BEYOND_ASCII)?.length ?? 0;
  const isDamaged = letters > strays;
  const pieces = characters.split(isDamaged ? UTF8_LETTERS : SPANISH_UTF8_LETTERS).map(toBytes);
  const read = (readOld: (piece: Uint8Array) => string) =>
    pieces.map((piece, i) => (i % 2 ? decodeWith("utf-8", piece) : readOld(piece))).join("");
  if (isDamaged) {
    warnings.add("damagedLetters", strays);
    // What is left of a letter in UTF-8 never reads as a small one.
    const withoutRemains = (text: string) => text.replace(ODD, (sign) => (/[à-ÿ]/.test(sign) ? sign : "\ufffd"));
    return read((piece) => withoutRemains(decodeWith("windows-1252", piece)));
  }
  const [best] = OLD_ALPHABETS.map(([alphabet, code], i) => {
    const text = read((piece) => decodeWith(alphabet, piece));
    return { text, code, oddSigns: (text.match(ODD)?.length ?? 0) * (i === 0 ? 1 : 2) };
  }).sort((a, b) => a.oddSigns - b.oddSigns);
  if (best) warnings.add(best.code);
  return best?.text ?? "";
}

/** The first is the most common, also for the languages around ours, so the others have to make twice as much sense. */
const OLD_ALPHABETS: readonly (readonly [label: string, code: ImportWarningCode])[] = [
  ["windows-1252", "encodingFallback"],
  ["macintosh", "macintoshAssumed"],
  ["ibm850", "dosAssumed"],
];

const UTF8_LETTER = /[\xc2-\xdf][\x80-\xbf]|[\xe0-\xef][\x80-\xbf]{2}|[\xf0-\xf4][\x80-\xbf]{3}/g;
const UTF8_LETTERS = new RegExp(`((?:${UTF8_LETTER.source})+)`);
/** Those of our alphabet and its signs. In older texts these bytes never follow each other, as others may. */
const SPANISH_UTF8_LETTERS = /((?:[\xc2\xc3][\x80-\xbf]|\xe2\x80[\x80-\xbf])+)/;

/** Where no Spanish text has it: a letter that isn't ours or is large within a word, and a sign between two letters. */
const ODD =
  /(?![áéíóúüñ](?!\p{Lu})|(?<!\p{Ll})[ÁÉÍÓÚÜÑ](?!\p{Lu}\p{Ll})|(?<!\p{L})[¿¡«“‘’—–…\u00a0]|[»”’—–…ºª\u00a0](?!\p{L}))[^\0-\x7f]/gu;

const BEYOND_ASCII = /[\x80-\xff]/g;

/** Node.js 20 reads them as control characters. Where the table has a gap, Windows has no sign. */
const WINDOWS_SIGNS = /[\x80\x82-\x8c\x8e\x91-\x9c\x9e\x9f]/g;
const SIGNS = "€ ‚ƒ„…†‡ˆ‰Š‹Œ Ž  ‘’“”•–—˜™š›œ žŸ";

/** The upper halves of two alphabets that no decoder knows any more. */
const DOS_SIGNS: ReadonlyMap<string, string> = new Map([
  [
    "ibm437",
    "ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜ¢£¥₧ƒáíóúñÑªº¿⌐¬½¼¡«»░▒▓│┤╡╢╖╕╣║╗╝╜╛┐└┴┬├─┼╞╟╚╔╩╦╠═╬╧╨╤╥╙╘╒╓╫╪┘┌█▄▌▐▀αßΓπΣσµτΦΘΩδ∞φε∩≡±≥≤⌠⌡÷≈°∙·√ⁿ²■\u00a0",
  ],
  [
    "ibm850",
    "ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒáíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐└┴┬├─┼ãÃ╚╔╩╦╠═╬¤ðÐÊËÈıÍÎÏ┘┌█▄¦Ì▀ÓßÔÒõÕµþÞÚÛÙýÝ¯´\u00ad±‗¾¶§÷¸°¨·¹³²■\u00a0",
  ],
]);
