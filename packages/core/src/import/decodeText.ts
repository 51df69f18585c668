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
  return new TextDecoder(label, { fatal: isStrict, ignoreBOM: true }).decode(bytes);
}

function plain(text: string): DecodedText {
  return { text, usedFallback: false };
}
