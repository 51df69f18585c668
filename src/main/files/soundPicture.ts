import { checkImage, detectFontType, UnsupportedImageError } from "@marlevo/core";
import { inScreenColours } from "./inScreenColours";

/**
 * A file as the book takes it in. A photo that broke off on its way is closed behind what arrived, for a PDF holds photos as they
 * are; a picture of which nothing can be shown is refused.
 */
export async function soundPicture(name: string, bytes: Uint8Array): Promise<Uint8Array> {
  const { ext } = detectFontType(bytes) ?? checkImage(name, bytes);
  if (!PHOTOS.includes(ext)) return bytes;
  const { default: sharp } = await import("sharp"); // the start need not wait for it
  const open = (failOn: "truncated" | "none") => sharp(bytes, { failOn, limitInputPixels: false });
  const canRead = (failOn: "truncated" | "none") =>
    open(failOn)
      .resize(8)
      .toBuffer()
      .then(
        () => true,
        () => false,
      );
  if (await canRead("truncated")) return inScreenColours(bytes);
  if (!(await canRead("none"))) throw new UnsupportedImageError(name);
  return ext === "jpg" ? open("none").autoOrient().jpeg({ quality: 95, chromaSubsampling: "4:4:4" }).toBuffer() : bytes;
}

const PHOTOS = ["png", "jpg", "webp", "gif"];
