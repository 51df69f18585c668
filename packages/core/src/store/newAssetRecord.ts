import { cleanAssetName } from "../assets/assetName";
import { detectFontType } from "../assets/assetType";
import { checkImage, MAX_IMAGE_BYTES } from "../assets/checkImage";
import { readFontInfo } from "../assets/fontInfo";
import { fontDisplayName } from "../assets/fontName";
import { createMeta } from "../record/entityMeta";
import { ImageTooLargeError } from "../record/errors";
import type { AssetRecord } from "./records";

/** The record of a file that the author brings in; refuses whatever is no image or font that can be used. */
export function newAssetRecord(fileName: string, bytes: Uint8Array, now: Date): AssetRecord {
  const meta = { ...createMeta(now), rev: 0 };
  const fontType = detectFontType(bytes);
  if (!fontType) {
    const type = checkImage(fileName, bytes);
    return { ...meta, name: cleanAssetName(fileName) || "Imagen", ...type, size: bytes.length };
  }
  if (bytes.length > MAX_IMAGE_BYTES) throw new ImageTooLargeError(fileName, bytes.length);
  const font = readFontInfo(bytes, fileName);
  const { family, weight, italic } = font;
  return { ...meta, name: fontDisplayName(font), ...fontType, size: bytes.length, font: { family, weight, italic } };
}
