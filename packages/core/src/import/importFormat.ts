import type { ImportFormat } from "./importScan";

/** A file that weighs more is not read. */
export const MAX_FILE_BYTES = 50 * 1024 * 1024;

/** By the end of the file's name; null for what cannot be imported. */
export function importFormatOf(fileName: string): ImportFormat | null {
  return IMPORT_EXTENSIONS.get(extensionOf(fileName)) ?? null;
}

/** In lower case, and empty for a name without one. */
export function extensionOf(fileName: string): string {
  return (/\.([^.]*)$/.exec(fileName)?.[1] ?? "").toLowerCase();
}

/** The file's name without its folders and its extension. */
export function baseName(fileName: string): string {
  const name = fileName.slice(Math.max(fileName.lastIndexOf("/"), fileName.lastIndexOf("\\")) + 1);
  return name.replace(/(?<=.)\.[^.]*$/s, "");
}

const IMPORT_EXTENSIONS: ReadonlyMap<string, ImportFormat> = new Map([
  ["txt", "txt"],
  ["md", "md"],
  ["markdown", "md"],
  ["rtf", "rtf"],
  ["docx", "docx"],
]);
