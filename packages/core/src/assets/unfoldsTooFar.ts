import { bytesAsText, detectImageType } from "./assetType";
import { jpegMarks } from "./jpegMarks";

/** More than any camera takes, and a gigabyte once it is shown. */
const MAX_PIXELS = 250_000_000;
/** A map with all its trees has some thousands. */
const MAX_PARTS = 2_000_000;

/** Whether a small file becomes so large a picture that the window would freeze over it, and again at each start. */
export function unfoldsTooFar(bytes: Uint8Array): boolean {
  const ext = detectImageType(bytes)?.ext;
  if (ext === "svg") return drawnParts(bytesAsText(bytes)) > MAX_PARTS;
  const [width, height] = ext === "jpg" ? jpegSize(bytes) : sizeIn(bytes, ext);
  return width * height > MAX_PIXELS;
}

type Size = readonly [width: number, height: number];

function sizeIn(bytes: Uint8Array, ext: string | undefined): Size {
  const data = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (data.byteLength < 30) return [0, 0];
  if (ext === "png") return [data.getUint32(16), data.getUint32(20)];
  if (ext === "gif") return [data.getUint16(6, true), data.getUint16(8, true)];
  // The other kinds of WebP hold 16,383 pixels a side at most.
  const isLarge = ext === "webp" && bytesAsText(bytes.subarray(12, 16)) === "VP8X";
  return isLarge ? [1 + (data.getUint32(24, true) & 0xffffff), 1 + (data.getUint32(26, true) >>> 8)] : [0, 0];
}

/** It stands in the first frame, behind whatever the camera told of itself. */
function jpegSize(bytes: Uint8Array): Size {
  const data = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  for (const [mark, place] of jpegMarks(bytes)) {
    const isFrame = mark >= 0xc0 && mark <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(mark);
    if (isFrame && place + 9 <= bytes.length) return [data.getUint16(place + 7), data.getUint16(place + 5)];
  }
  return [0, 0];
}

/** How much an SVG draws: a part that names another one draws that too, with all that it names in turn. */
function drawnParts(svg: string): number {
  const parts: { readonly parent: number; readonly named: readonly string[] }[] = [];
  const places = new Map<string, number>();
  const open: number[] = [];
  for (const [, isEnd, attributes = ""] of svg.matchAll(TAG)) {
    if (isEnd) {
      open.pop();
      continue;
    }
    const id = ID.exec(attributes)?.[1];
    if (id) places.set(id, parts.length);
    parts.push({
      parent: open.at(-1) ?? -1,
      named: [...attributes.matchAll(NAMED)].map(([, name = ""]) => name),
    });
    if (!attributes.endsWith("/")) open.push(parts.length - 1);
  }
  let drawn = new Float64Array(parts.length);
  for (let depth = 0; depth < MAX_DEPTH; depth++) {
    const next = new Float64Array(parts.length).fill(1);
    for (let place = parts.length - 1; place >= 0; place--) {
      const { parent, named } = parts[place] as (typeof parts)[number];
      for (const name of named) next[place] = (next[place] ?? 0) + (drawn[places.get(name) ?? -1] ?? 0);
      if (parent >= 0) next[parent] = (next[parent] ?? 0) + (next[place] ?? 0);
    }
    if (next[0] === drawn[0]) break;
    drawn = next;
  }
  return drawn[0] ?? 0;
}

const MAX_DEPTH = 40;
const TAG = /<(\/?)[a-z][^\s/<>]*([^<>]*)>/gi;
const ID = /\sid\s*=\s*["']([^"']+)/i;
const NAMED = /(?:href\s*=\s*["']\s*#|url\(\s*["']?#)([^"')\s]+)/gi;
