import { fieldsOf, isFiniteNumber, listOf } from "../record/storedValues";

/** The kinds of style issues, in the order in which menus list them. */
export const LANG_ISSUE_KINDS = [
  "repeated",
  "adverb",
  "gerund",
  "longSentence",
  "queChain",
  "custom",
  "dialogue",
  "quotes",
] as const;

export type LangIssueKind = (typeof LANG_ISSUE_KINDS)[number];

/** What the style checks look for. They belong to the machine, not to a book. */
export interface LangSettings {
  readonly enabled: Readonly<Record<LangIssueKind, boolean>>;
  /** Two words of one stem at most this many words apart are a repetition. */
  readonly repeatWindow: number;
  /** A sentence with more words is long. */
  readonly maxSentenceWords: number;
  /** The author's own pet phrases. */
  readonly customPhrases: readonly string[];
}

export const LANG_LIMITS = {
  repeatWindow: { min: 5, max: 100 },
  maxSentenceWords: { min: 15, max: 200 },
} as const;

export const DEFAULT_LANG_SETTINGS: LangSettings = {
  enabled: {
    repeated: true,
    adverb: false,
    gerund: false,
    longSentence: false,
    queChain: false,
    custom: true,
    dialogue: true,
    quotes: false,
  },
  repeatWindow: 25,
  maxSentenceWords: 40,
  customPhrases: [],
};

/** Whatever was stored or typed, made into settings that hold. */
export function normalizeLangSettings(raw: unknown): LangSettings {
  const { enabled, repeatWindow, maxSentenceWords, customPhrases } = fieldsOf(raw);
  const switches = fieldsOf(enabled);
  const defaults = DEFAULT_LANG_SETTINGS;
  return {
    enabled: Object.fromEntries(
      LANG_ISSUE_KINDS.map((kind) => {
        const value = switches[kind];
        return [kind, typeof value === "boolean" ? value : defaults.enabled[kind]];
      }),
    ) as Record<LangIssueKind, boolean>,
    repeatWindow: clamp(repeatWindow, LANG_LIMITS.repeatWindow, defaults.repeatWindow),
    maxSentenceWords: clamp(maxSentenceWords, LANG_LIMITS.maxSentenceWords, defaults.maxSentenceWords),
    customPhrases: cleanPhrases(listOf(customPhrases)),
  };
}

interface Limits {
  readonly min: number;
  readonly max: number;
}

function clamp(value: unknown, { min, max }: Limits, otherwise: number): number {
  if (!isFiniteNumber(value)) return otherwise;
  return Math.min(max, Math.max(min, Math.round(value)));
}

function cleanPhrases(phrases: readonly unknown[]): string[] {
  const clean = phrases
    .filter((phrase) => typeof phrase === "string")
    .map((phrase) => phrase.replace(/\s+/g, " ").trim())
    .filter((phrase) => phrase !== "" && phrase.length <= 60);
  return [...new Set(clean.slice(0, 50))];
}
