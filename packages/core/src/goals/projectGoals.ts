export interface ProjectGoals {
  readonly dailyWords?: number;
  /** The day the count started and the manuscript's words at that moment. */
  readonly day?: { readonly date: string; readonly baseline: number };
}
