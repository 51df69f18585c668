/** Some programs write «é» as a letter and an accent behind it, or hide hyphens in a word, and no search would find it. */
export function withWholeLetters(text: string): string {
  return text.normalize("NFC").replaceAll("\u00ad", "");
}
