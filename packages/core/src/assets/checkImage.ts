import { ImageTooLargeError, UnfoldingImageError, UnsafeSvgError, UnsupportedImageError } from "../record/errors";
import { type AssetType, bytesAsText, detectImageType } from "./assetType";
import { unfoldsTooFar } from "./unfoldsTooFar";

export const MAX_IMAGE_BYTES = 20 * 1024 * 1024;

export function checkImage(name: string, bytes: Uint8Array): AssetType {
  if (bytes.length > MAX_IMAGE_BYTES) throw new ImageTooLargeError(name, bytes.length);
  const type = detectImageType(bytes);
  if (!type) throw new UnsupportedImageError(name);
  if (type.ext === "svg" && !isSafeSvg(bytes)) throw new UnsafeSvgError(name);
  if (unfoldsTooFar(bytes)) throw new UnfoldingImageError(name);
  return type;
}

/** An SVG can carry code and call home. Only one that cannot do either gets in. */
function isSafeSvg(bytes: Uint8Array): boolean {
  const text = bytesAsText(bytes);
  return !UNSAFE_IN_SVG.some((pattern) => pattern.test(text));
}

const UNSAFE_IN_SVG: readonly RegExp[] = [
  // A prefix hides nothing: <x:script> runs too when x stands for the SVG namespace.
  /<(?:[^\s<>:]+:)?(?:script|foreignObject|iframe|embed|object|audio|video|animate|set\b)/i,
  /<!ENTITY|<!\[CDATA\[/i,
  /&#(?:\d+|x[\da-f]+);/i,
  /\x1b/, // to an old alphabet it is no letter: «<script>» with one inside would pass
  /javascript:|data:text\/html|@import/i,
  /\son[a-z]+\s*=/i,
  /<(?:[^\s<>:]+:)?use\b[^<]*?href\s*=\s*["']\s*data:/i,
  /(?:href|src)\s*=\s*["']\s*(?:https?:|\/\/|file:|ftp:)/i,
  /url\(\s*(?:["']\s*)?(?:https?:|\/\/|file:)/i,
];
