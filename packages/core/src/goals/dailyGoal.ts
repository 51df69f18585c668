import { fieldsOf, isFiniteNumber, listOf } from "../record/storedValues";
import { cleanGoal } from "./goals";
import type { DayStart, ProjectGoals } from "./projectGoals";

/** Starts the count of a new day. On the same day the goals come back as they are. */
export function rollDay(
  goals: ProjectGoals | undefined,
  currentTotal: number,
  now = new Date(),
): ProjectGoals | undefined {
  if (!goals?.dailyWords || baselineOf(goals, now) !== null) return goals;
  const earlierDays = daysOf(goals).slice(0, KEPT_DAYS);
  return {
    ...goals,
    day: { date: dayKey(now), baseline: currentTotal },
    ...(earlierDays.length > 0 && { earlierDays }),
  };
}

/** What was written today less what was deleted, over the whole manuscript. */
export function wordsToday(goals: ProjectGoals | undefined, currentTotal: number, now = new Date()): number {
  const baseline = goals?.dailyWords ? baselineOf(goals, now) : null;
  return baseline === null ? 0 : Math.max(0, currentTotal - baseline);
}

/** Words that came from elsewhere were not written today. */
export function withForeignWords(goals: ProjectGoals | undefined, words: number): ProjectGoals | undefined {
  if (!goals?.day || words === 0) return goals;
  const [day, ...earlierDays] = daysOf(goals).map((day) => ({ ...day, baseline: day.baseline + words }));
  return { ...goals, day, ...(earlierDays.length > 0 && { earlierDays }) };
}

/** A new goal keeps the words already written today. Without a goal nothing is counted, and nothing may be left of the goals. */
export function withDailyGoal(
  goals: ProjectGoals | undefined,
  value: string | number | null,
  currentTotal: number,
  now = new Date(),
): ProjectGoals | undefined {
  const dailyWords = cleanGoal(value);
  if (dailyWords !== null) return rollDay({ ...goals, dailyWords }, currentTotal, now);
  const { dailyWords: _, day: __, earlierDays: ___, ...others } = goals ?? {};
  return Object.keys(others).length > 0 ? others : undefined;
}

/** The author's own calendar day, not the day in Greenwich. */
export function dayKey(now: Date): string {
  const twoDigits = (value: number) => String(value).padStart(2, "0");
  return `${now.getFullYear()}-${twoDigits(now.getMonth() + 1)}-${twoDigits(now.getDate())}`;
}

/** null until today's count has started, and when a damaged file no longer tells from where. */
function baselineOf(goals: ProjectGoals, now: Date): number | null {
  return daysOf(goals).find((day) => day.date === dayKey(now))?.baseline ?? null;
}

/** Latest first. */
function daysOf({ day, earlierDays }: ProjectGoals): readonly DayStart[] {
  return [day, ...listOf(earlierDays)].filter((start): start is DayStart => isFiniteNumber(fieldsOf(start).baseline));
}

const KEPT_DAYS = 7;
