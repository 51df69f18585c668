import { cleanLine } from "../text/cleanLine";

/** The name an image shows in the lists: its file's, without folders and extension. */
export function cleanAssetName(fileName: string): string {
  return cleanLine(lastPartOf(fileName).replace(/\.(png|jpe?g|webp|gif|svg)$/i, ""), 120);
}

export function lastPartOf(path: string): string {
  return path.replaceAll("\\", "/").split("/").at(-1) ?? "";
}
