import { expect, test } from "vitest";
import { rollDay, withDailyGoal, withForeignWords, wordsToday } from "./dailyGoal";
import { cleanGoal, goalProgress } from "./goals";
import type { ProjectGoals } from "./projectGoals";
import { DEFAULT_WRITING_SETTINGS, estimatePages, resolveWritingSettings } from "./resolveWritingSettings";

const morning = new Date(2026, 2, 1, 10);
const night = new Date(2026, 2, 1, 23, 59);
const nextDay = new Date(2026, 2, 2, 0, 1);

test.each([
  ["1.500", 1500],
  ["2 000", 2000],
  ["2.500,75", 2500],
  [2.9, 2],
  ["20.000.000", 10_000_000],
  ["", null],
  ["0", null],
  ["-300", null],
  ["mil", null],
  ["0x10", null],
])("the goal %s is read as %s", (typed, goal) => expect(cleanGoal(typed)).toBe(goal));

test("progress passes 100 per cent but never fills more than the bar", () => {
  expect(goalProgress(250, 1000)).toMatchObject({ ratio: 0.25, percent: 25, reached: false, remaining: 750 });
  expect(goalProgress(995, 1000)).toMatchObject({ percent: 100, reached: false });
  expect(goalProgress(1300, 1000)).toMatchObject({ ratio: 1, percent: 130, reached: true, remaining: 0 });
});

test("the day's words count from the moment the goal was set, until midnight", () => {
  const goals = withDailyGoal(undefined, "500", 12_000, morning);
  expect(wordsToday(goals, 12_300, night)).toBe(300);
  expect(wordsToday(goals, 11_800, night)).toBe(0);
  expect(wordsToday(withDailyGoal(goals, 800, 12_300, night), 12_400, night)).toBe(400);
  expect(rollDay(goals, 12_300, night)).toBe(goals);
  expect(wordsToday(rollDay(goals, 12_300, nextDay), 12_350, nextDay)).toBe(50);
  expect(withDailyGoal(goals, "", 12_300, night)).toBeUndefined();
  const damaged = { ...goals, day: { date: goals?.day?.date } } as ProjectGoals;
  expect(wordsToday(damaged, 12_300, night)).toBe(0);
  expect(wordsToday(rollDay(damaged, 12_300, night), 12_350, night)).toBe(50);
});

test("a clock that was set back for a while takes no words of today away", () => {
  const dayBefore = new Date(2026, 1, 28, 12);
  const goals = withForeignWords(rollDay(withDailyGoal(undefined, 500, 12_000, morning), 12_300, dayBefore), 1000);
  expect(wordsToday(goals, 13_400, dayBefore)).toBe(100);
  expect(rollDay(goals, 13_400, night)).toBe(goals);
  expect(wordsToday(goals, 13_400, night)).toBe(400);
  const damaged = { ...goals, earlierDays: [null, "ayer"] } as unknown as ProjectGoals;
  expect(wordsToday(rollDay(damaged, 13_400, night), 13_450, night)).toBe(50);
});

test("writing settings are read from any file", () => {
  expect(resolveWritingSettings("nada")).toEqual(DEFAULT_WRITING_SETTINGS);
  expect(
    resolveWritingSettings({
      paragraph: { align: "center", sizePt: 15, lineHeight: 1.8 },
      wordsPerPage: 5000,
      other: 1,
    }),
  ).toEqual({ paragraph: { align: "justify", sizePt: 14, lineHeight: 2 }, wordsPerPage: 1000 });
  expect(resolveWritingSettings({ paragraph: { align: "left", sizePt: "14" }, wordsPerPage: 312.5 })).toEqual({
    paragraph: { align: "left", sizePt: 12, lineHeight: 1.5 },
    wordsPerPage: 313,
  });
});

test("pages are estimated with one decimal", () => {
  expect([0, 1, 375, 1000].map((words) => estimatePages(words, 250))).toEqual([0, 1, 1.5, 4]);
});
