import dictionary from "dictionary-es";
import { getWasmModule, Hunspell } from "hunspell-wasm";
import { GOOD_WORDS } from "./goodWords";
import { accentedForms, infinitivesOfVos, possibleRoots } from "./spanishForms";

const MAX_SUGGESTIONS = 5;

/** B., ADN, OTAN, XXXVIII. */
const INITIALS = /^(?:\p{Lu}{1,5}|[IVXLCDM]+)$/u;

/** Knows how Spanish is spelt. Suggestions take up to 0.2 s, so it works in a thread of its own. */
export interface Speller {
  /** Those of the words that are misspelt. */
  misspelled(words: readonly string[]): readonly string[];
  /** What the word may have meant to be, the likeliest first. null: it is well spelt. */
  corrections(word: string): readonly string[] | null;
  /** The words that the project made up, in place of the earlier ones. */
  setProjectWords(words: readonly string[]): void;
}

export async function createSpeller(): Promise<Speller> {
  const wasm = await getWasmModule();
  let hunspell = openDictionary(wasm);
  let projectWords: readonly string[] = [];

  const isListed = (word: string) => hunspell.testSpelling(word);

  function isGood(word: string): boolean {
    return (
      isListed(word) ||
      INITIALS.test(word) ||
      isBuiltFromListed(word) ||
      (word.includes("-") && word.split("-").every(isGood))
    );
  }

  function isBuiltFromListed(word: string): boolean {
    const lower = word.toLowerCase();
    if (infinitivesOfVos(lower).some(isListed)) return true; // "fijate" is as good as "fíjate"
    // "subito" is "súbito" without its accent, not a small "subo".
    if (accentedForms(lower).some(isListed)) return false;
    return possibleRoots(lower).some((root) => isListed(word === lower ? root : capitalized(root)));
  }

  return {
    misspelled: (words) => words.filter((word) => !isGood(plain(word))),

    corrections(word) {
      if (isGood(plain(word))) return null;
      const likest = byWorkingTime(() => hunspell.getSpellingSuggestions(plain(word)));
      const found = [...new Set([...accentedForms(plain(word)).filter(isGood), ...likest])].slice(0, MAX_SUGGESTIONS);
      return word.includes("’") ? found.map((correction) => correction.replaceAll("'", "’")) : found;
    },

    setProjectWords(words) {
      const next = new Set(words.map(plain));
      // A word taken out of Hunspell is forbidden from then on, in capitals too, so a fresh dictionary takes its place.
      if (projectWords.some((word) => !next.has(word))) {
        hunspell.dispose();
        hunspell = openDictionary(wasm);
      }
      projectWords = [...next];
      for (const word of projectWords) if (!isListed(word)) hunspell.addWord(word);
    },
  };
}

function openDictionary(wasm: Awaited<ReturnType<typeof getWasmModule>>): Hunspell {
  const text = new TextDecoder();
  const hunspell = new Hunspell(wasm, text.decode(dictionary.aff), text.decode(dictionary.dic));
  for (const word of GOOD_WORDS) hunspell.addWord(word);
  return hunspell;
}

/** Hunspell gives up by the clock. For it, that one stands still while a busy computer does something else. */
function byWorkingTime<T>(ask: () => T): T {
  const { now } = Date;
  const start = now();
  const worked = process.cpuUsage();
  Date.now = () => Math.min(now(), start + process.cpuUsage(worked).user / 1000);
  try {
    return ask();
  } finally {
    Date.now = now;
  }
}

/** One way of writing what looks the same: composed accents, straight apostrophes, no invisible hyphens. */
function plain(word: string): string {
  return word.normalize("NFC").replaceAll("’", "'").replaceAll("\u00AD", "");
}

function capitalized(word: string): string {
  return word.charAt(0).toUpperCase() + word.slice(1);
}
