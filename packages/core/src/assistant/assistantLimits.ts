import type { AssistantTask } from "./assistant";

export const ASSISTANT_MODELS = [
  { id: "claude-sonnet-5-5", label: "Sonnet 5.5 (equilibrado)" },
  { id: "claude-haiku-5-5", label: "Haiku 5.5 (más rápido y barato)" },
] as const;

export const DEFAULT_ASSISTANT_MODEL: string = ASSISTANT_MODELS[0].id;

export const TASKS: readonly AssistantTask[] = ["correct", "analyze", "ask", "ideas"];

interface TaskLimits {
  readonly maxInputChars: number;
  readonly maxOutputTokens: number;
  readonly effort: "low" | "medium";
}

/**
 * What goes out and what comes back is bounded here, whatever the model was told or answers:
 * the assistant points out and adjusts, and the author writes the book.
 */
export const ASSISTANT_LIMITS = {
  tasks: {
    correct: { maxInputChars: 2500, maxOutputTokens: 1200, effort: "low" },
    analyze: { maxInputChars: 60_000, maxOutputTokens: 1500, effort: "medium" },
    ask: { maxInputChars: 6000, maxOutputTokens: 900, effort: "low" },
    ideas: { maxInputChars: 3000, maxOutputTokens: 900, effort: "medium" },
  } satisfies Readonly<Record<AssistantTask, TaskLimits>>,
  maxQuestionChars: 600,
  maxContextChars: 30_000,
  maxSuggestions: 8,
  maxNotes: 10,
  /** The longest fragment that a suggestion may replace. */
  maxOriginalChars: 240,
  /** A replacement is at most this many times as long as its fragment, and a little more. */
  maxGrowthFactor: 1.5,
  maxGrowthExtra: 24,
  /** All replacements together, as a share of the text. */
  maxTotalReplacementShare: 0.5,
  maxAnswerChars: 2200,
  maxDetailChars: 520,
} as const;
