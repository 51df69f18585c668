export interface ProjectGoals {
  readonly dailyWords?: number;
  /** The day whose count started last. */
  readonly day?: DayStart;
  /** Some days before it: a clock that was wrong for a while must not cost the author the words of a day. */
  readonly earlierDays?: readonly DayStart[];
}

export interface DayStart {
  readonly date: string;
  /** The manuscript's words when the day's count started. */
  readonly baseline: number;
}
