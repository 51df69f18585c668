import type { SpellDictionary } from "./shell/shell";

const MAX_WORDS = 5000;
const BETWEEN_WORDS = /[\s,;:.!?¿¡()«»"“”—–/\\]+/u;
const AROUND_A_WORD = /^[-'’]+|[-'’]+$/g;
const WORD = /^\p{L}[\p{L}\p{M}'’-]{1,59}$/u;

/** The single words of the project's names, ready for the dictionary. */
export function sanitizeSpellWords(raw: unknown): string[] {
  const words = new Set<string>();
  for (const text of Array.isArray(raw) ? raw : []) {
    if (typeof text !== "string") continue;
    for (const piece of text.split(BETWEEN_WORDS)) {
      const word = piece.replace(AROUND_A_WORD, "");
      if (WORD.test(word)) words.add(word);
      if (words.size === MAX_WORDS) return [...words];
    }
  }
  return [...words];
}

/** Keeps the dictionary in step with the open project, so that invented names are no mistakes. */
export class ProjectSpellWords {
  #words: ReadonlySet<string> = new Set();

  constructor(private readonly dictionary: SpellDictionary) {}

  get words(): ReadonlySet<string> {
    return this.#words;
  }

  set(raw: unknown): void {
    const next = new Set(sanitizeSpellWords(raw));
    for (const word of this.#words) if (!next.has(word)) this.dictionary.remove(word);
    for (const word of next) if (!this.#words.has(word)) this.dictionary.add(word);
    this.#words = next;
  }
}
