import { detectFontType, detectImageType, type SizeMm } from "@marlevo/core";

export interface Picture {
  readonly mime: string;
  readonly bytes: Uint8Array;
}

interface PictureLimits {
  /** 0: it keeps all its pixels. */
  readonly imagePpi: number;
  readonly grayscale: boolean;
  /** How large the whole picture is drawn, where it is known. */
  readonly size?: SizeMm;
}

/** Pixels that no eye can tell apart would only make the file heavy. The project's own file stays as it is. */
export async function preparePicture(picture: Picture, { imagePpi, grayscale, size }: PictureLimits): Promise<Picture> {
  const { mime, bytes } = picture;
  const isDrawing = mime === "image/svg+xml";
  if (isDrawing && !grayscale) return picture; // it has no pixels

  const { default: sharp } = await import("sharp"); // the start need not wait for it
  const { autoOrient: seen, space, hasProfile } = await sharp(bytes, READING).metadata();
  const ppi = imagePpi || (isDrawing ? DRAWING_PPI : 0);
  const scale =
    size && ppi > 0 ? Math.max(pxOf(size.width, ppi) / seen.width, pxOf(size.height, ppi) / seen.height) : 1;
  const isGlaring = space === "cmyk" && !hasProfile; // nobody knows how its inks look
  if (scale >= 1 && !grayscale && !isGlaring) return picture;

  let image = sharp(bytes, isDrawing ? { ...READING, density: Math.min(SVG_PPI * scale, 2400) } : READING).autoOrient();
  if (scale < 1 && !isDrawing) image = image.resize(Math.ceil(Number((seen.width * scale).toFixed(3))));
  if (grayscale) image = image.recomb([LUMINANCE, LUMINANCE, LUMINANCE]).toColourspace("b-w");
  const isPhoto = mime === "image/jpeg";
  const encoded = isPhoto ? image.jpeg({ quality: 95, chromaSubsampling: "4:4:4" }) : image.png();
  return { mime: isPhoto ? mime : "image/png", bytes: await encoded.toBuffer() };
}

/** What a file of the project really is, whatever its record says; null for what can't be printed. */
export function pictureOf(bytes: Uint8Array): Picture | null {
  const type = detectImageType(bytes) ?? detectFontType(bytes);
  return type && { mime: type.mime, bytes };
}

/** A photo whose end is missing still shows the rest, as on the screen. */
const READING = { failOn: "none", limitInputPixels: false } as const;
const LUMINANCE: [number, number, number] = [0.3, 0.59, 0.11];
const SVG_PPI = 72;
/** Fine lines need more than a photo. */
const DRAWING_PPI = 600;

function pxOf(lengthMm: number, ppi: number): number {
  return (lengthMm / 25.4) * ppi;
}
