import { cleanLine } from "@marlevo/core";

/** A title as every system lets a file be called. One that begins with a dot would be hidden. */
export function fileNameFrom(title: string): string {
  const name = title.replace(/[<>:"/\\|?*\p{Cc}]/gu, " ").replace(/^[.\s]+/, "");
  return cleanLine(name, LONGEST_NAME) || "Libro";
}

/** Accented letters count double on the disk, which takes 255. */
const LONGEST_NAME = 110;
