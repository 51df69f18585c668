/**
 * Some programs write «é» as a letter and an accent behind it, or hide hyphens in a word, and no search would find it. Bullets and
 * arrows they take from a font of mere signs, without which nobody sees them.
 */
export function withWholeLetters(text: string): string {
  return text
    .normalize("NFC")
    .replaceAll("\u00ad", "")
    .replace(/[\uf020-\uf0ff]/g, (sign) => SIGNS[sign] ?? "•");
}

const SIGNS: Readonly<Record<string, string>> = {
  "\uf02d": "-",
  "\uf0df": "←",
  "\uf0e0": "→",
  "\uf04a": "☺",
  "\uf04c": "☹",
};
