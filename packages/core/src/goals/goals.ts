import { readNumber } from "../text/readNumber";

/** The largest goal, in words. */
export const MAX_GOAL = 10_000_000;

export interface GoalProgress {
  readonly words: number;
  readonly goal: number;
  /** Never above 1, however much the author wrote. */
  readonly ratio: number;
  readonly percent: number;
  readonly reached: boolean;
  readonly remaining: number;
}

/** A goal as the author types it. null takes the goal away. */
export function cleanGoal(value: string | number | null | undefined): number | null {
  const goal = Math.floor((typeof value === "string" ? readNumber(value) : value) ?? 0);
  return Number.isFinite(goal) && goal > 0 ? Math.min(goal, MAX_GOAL) : null;
}

export function goalProgress(words: number, goal: number): GoalProgress {
  const written = Math.max(0, words);
  return {
    words: written,
    goal,
    ratio: Math.min(1, written / goal),
    percent: Math.round((written / goal) * 100),
    reached: written >= goal,
    remaining: Math.max(0, goal - written),
  };
}
