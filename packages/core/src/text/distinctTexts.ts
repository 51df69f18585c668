import { foldText } from "./foldText";

/** Texts that differ only in case or accents count as one, in the spelling that came first. */
export function distinctTexts(texts: readonly string[]): readonly string[] {
  const byFold = new Map<string, string>();
  for (const text of new Set(texts)) {
    const folded = foldText(text);
    if (folded !== "" && !byFold.has(folded)) byFold.set(folded, text);
  }
  return [...byFold.values()];
}
