import { detectImageType } from "@marlevo/core";
import sharp from "sharp";

/** A photo in printing inks that doesn't say how they look would come out glaring, on the screen and on paper. */
export async function inScreenColours(bytes: Uint8Array): Promise<Uint8Array> {
  if (detectImageType(bytes)?.mime !== "image/jpeg") return bytes;
  const photo = sharp(bytes, { failOn: "none", limitInputPixels: false });
  const { space, hasProfile } = await photo.metadata();
  if (space !== "cmyk" || hasProfile) return bytes;
  return photo.autoOrient().jpeg({ quality: 95, chromaSubsampling: "4:4:4" }).toBuffer();
}
