import { foldText } from "../text/foldText";

/** The plural of a noun or an adjective; what consists of several words stays as it is. */
export function pluralOf(word: string): string {
  if (word.includes(" ")) return word;
  const accented = /([óáéíú])n$/.exec(word)?.[1];
  if (accented) return `${word.slice(0, -2)}${foldText(accented)}nes`;
  if (/[aeiouáéíóú]$/.test(word)) return `${word}s`;
  return word.endsWith("z") ? `${word.slice(0, -1)}ces` : `${word}es`;
}
