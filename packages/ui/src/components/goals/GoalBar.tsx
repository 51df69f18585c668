/*
 * Shows how far the words have come towards a goal; the bar and its text are fed from one
 * `goalProgress` answer, so both go by the same count.
 */
import { formatCount, goalProgress } from "@marlevo/core";
import { ProgressBar } from "@marlevo/kit";
import { t } from "../../i18n/t";

export interface GoalBarProps {
  readonly label: string;
  readonly words: number;
  readonly goal: number;
}

export function GoalBar({ label, words, goal }: GoalBarProps) {
  const { words: written, percent, reached } = goalProgress(words, goal);
  const values = { words: formatCount(written), goal: formatCount(goal), percent };
  const text = t(reached ? "goals.reached" : "goals.progress", values);
  return <ProgressBar label={label} value={written} max={goal} text={text} />;
}
