import { SYNONYM_LINES } from "./synonymLines";

/** From a word to what may stand in its place, the best first. */
export const SYNONYMS: ReadonlyMap<string, readonly string[]> = new Map(
  SYNONYM_LINES.split("\n")
    .filter((line) => line.includes(":"))
    .map((line) => {
      const [word = "", synonyms = ""] = line.split(": ");
      return [word, synonyms.split(", ")];
    }),
);
