export interface AssetType {
  readonly mime: string;
  readonly ext: string;
}

export const ASSET_EXTENSIONS: readonly string[] = ["png", "jpg", "gif", "svg", "webp", "ttf", "otf", "woff", "woff2"];

/** What an image really is: the extension of its name says nothing. */
export function detectImageType(bytes: Uint8Array): AssetType | null {
  if (startsWith(bytes, "\x89PNG\r\n\x1a\n")) return { mime: "image/png", ext: "png" };
  if (startsWith(bytes, "\xff\xd8\xff")) return { mime: "image/jpeg", ext: "jpg" };
  if (startsWith(bytes, "GIF87") || startsWith(bytes, "GIF89")) return { mime: "image/gif", ext: "gif" };
  if (looksLikeSvg(bytes)) return { mime: "image/svg+xml", ext: "svg" };
  if (startsWith(bytes, "RIFF") && startsWith(bytes, "WEBP", 8)) return { mime: "image/webp", ext: "webp" };
  return null;
}

export function detectFontType(bytes: Uint8Array): AssetType | null {
  if (startsWith(bytes, "\0\x01\0\0") || startsWith(bytes, "true")) return { mime: "font/ttf", ext: "ttf" };
  if (startsWith(bytes, "OTTO")) return { mime: "font/otf", ext: "otf" };
  if (startsWith(bytes, "wOFF")) return { mime: "font/woff", ext: "woff" };
  if (startsWith(bytes, "wOF2")) return { mime: "font/woff2", ext: "woff2" };
  return null;
}

/** Images and fonts share a folder; this tells them apart. */
export function isFontMime(mime: string): boolean {
  return mime.startsWith("font/");
}

/** Each byte as the character of the same code. */
export function bytesAsText(bytes: Uint8Array): string {
  return new TextDecoder("latin1").decode(bytes);
}

function startsWith(bytes: Uint8Array, signature: string, at = 0): boolean {
  return Array.from(signature).every((character, i) => bytes[at + i] === character.charCodeAt(0));
}

function looksLikeSvg(bytes: Uint8Array): boolean {
  return SVG_HEAD.test(bytesAsText(bytes.subarray(0, 4096)));
}

// An optional byte-order mark, XML declaration, comments and document type, then the root element.
// Each comment ends at its first "-->": with a looser pattern a file of many comments could take years to refuse.
const SVG_HEAD =
  /^(?:ï»¿)?\s*(?:<\?xml(?:(?!\?>)[\s\S])*\?>\s*)?(?:<!--(?:(?!-->)[\s\S])*-->\s*)*(?:<!DOCTYPE[^>]*>\s*)?<svg[\s>]/i;
