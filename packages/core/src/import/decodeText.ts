export interface DecodedText {
  readonly text: string;
  /** The bytes were no UTF-8, and old Spanish texts are mostly in this other encoding. */
  readonly usedFallback: boolean;
}

export function decodeText(bytes: Uint8Array): DecodedText {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return plain(decodeWith("utf-16le", bytes.subarray(2)));
  if (bytes[0] === 0xfe && bytes[1] === 0xff) return plain(decodeWith("utf-16be", bytes.subarray(2)));
  const isMarked = bytes[0] === 0xef && bytes[1] === 0xbb && bytes[2] === 0xbf;
  const written = isMarked ? bytes.subarray(3) : bytes;
  try {
    return plain(decodeWith("utf-8", written, true));
  } catch {
    return { text: decodeWith("windows-1252", written), usedFallback: true };
  }
}

/** Strict: malformed bytes are an error instead of replacement characters. An unknown encoding always is. */
export function decodeWith(label: string, bytes: Uint8Array, isStrict = false): string {
  const text = new TextDecoder(label, { fatal: isStrict, ignoreBOM: true }).decode(bytes);
  return label === "windows-1252"
    ? text.replace(WINDOWS_SIGNS, (sign) => SIGNS[sign.charCodeAt(0) & 31] ?? sign)
    : text;
}

/** Node.js 20 reads them as control characters. Where the table has a gap, Windows has no sign. */
const WINDOWS_SIGNS = /[\x80\x82-\x8c\x8e\x91-\x9c\x9e\x9f]/g;
const SIGNS = "€ ‚ƒ„…†‡ˆ‰Š‹Œ Ž  ‘’“”•–—˜™š›œ žŸ";

function plain(text: string): DecodedText {
  return { text, usedFallback: false };
}
