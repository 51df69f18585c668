import { checkImage, DamagedImageError, detectFontType, isWholeSvg, jpegMarks, PICTURE_MARK } from "@marlevo/core";
import { drawnAnew, inScreenColours } from "./inScreenColours";

/**
 * A file as the book takes it in. A damaged photo is drawn anew with what can be seen of it, for a PDF holds photos as they are; a
 * picture of which nothing can be shown is refused.
 */
export async function soundPicture(name: string, bytes: Uint8Array): Promise<Uint8Array> {
  const { ext } = detectFontType(bytes) ?? checkImage(name, bytes);
  if (ext === "svg" && !isWholeSvg(bytes)) throw new DamagedImageError(name);
  if (!PHOTOS.includes(ext)) return bytes;
  const { default: sharp } = await import("sharp"); // the start need not wait for it
  const open = (failOn: "warning" | "none") => sharp(bytes, { failOn, limitInputPixels: false });
  const isSound = await open("warning")
    .resize(8)
    .toBuffer()
    .then(
      () => ext !== "jpg" || isClosed(bytes),
      () => false,
    );
  if (isSound) return inScreenColours(bytes);
  try {
    if (ext === "jpg") return await drawnAnew(open("none"));
    await open("none").resize(8).toBuffer();
    return bytes;
  } catch {
    throw new DamagedImageError(name);
  }
}

const PHOTOS = ["png", "jpg", "webp", "gif"];

/** A photo that was not copied to its end may have its size, and zeros behind what arrived. They read as a grey ground. */
function isClosed(photo: Uint8Array): boolean {
  const [, start] = [...jpegMarks(photo)].find(([mark]) => mark === PICTURE_MARK) ?? [0, photo.length];
  return Buffer.from(photo.buffer, photo.byteOffset, photo.length).includes("\xff\xd9", start, "latin1");
}
