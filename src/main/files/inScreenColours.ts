import { detectImageType, type LoadedImage, type ProjectService } from "@marlevo/core";
import type { Sharp } from "sharp";

/** A photo in printing inks that doesn't say how they look would come out glaring, on the screen and on paper. A damaged one stays as it is. */
export async function inScreenColours(bytes: Uint8Array): Promise<Uint8Array> {
  if (detectImageType(bytes)?.mime !== "image/jpeg") return bytes;
  try {
    const { default: sharp } = await import("sharp"); // the start need not wait for it
    const photo = sharp(bytes, { failOn: "none", limitInputPixels: false });
    const { space, hasProfile } = await photo.metadata();
    if (space !== "cmyk" || hasProfile) return bytes;
    return await drawnAnew(photo);
  } catch {
    return bytes;
  }
}

/** A photo as a new file, in the colours of a screen. */
export function drawnAnew(photo: Sharp): Promise<Uint8Array> {
  return photo.autoOrient().jpeg({ quality: 95, chromaSubsampling: "4:4:4" }).toBuffer();
}

/** A book may hold photos that came in as they were, by an older version or from another program. */
export async function loadForScreen(project: ProjectService["current"], id: string): Promise<LoadedImage> {
  const { mime, bytes } = await project.loadImage(id);
  return { mime, bytes: await inScreenColours(bytes) };
}
