/*
 * Plays long runs of backups in plain minutes: each round puts a new copy in front of the
 * survivors, newest first, and lets surplusCopies name those that go. Only the ages left at the
 * end are checked.
 */
import { expect, test } from "vitest";
import { surplusCopies } from "./surplusCopies";

const MINUTE = 60_000;
const DAY = 24 * 60;

/** The ages, in minutes, of the copies that are left when one is made at each of these minutes. */
function agesAfter(minutes: readonly number[], keep: number): readonly number[] {
  let copies: readonly number[] = [];
  for (const minute of minutes) {
    const all = [minute, ...copies];
    const surplus = surplusCopies(all, keep, (copy) => copy * MINUTE);
    copies = all.filter((copy) => !surplus.includes(copy));
  }
  return copies.map((copy) => (minutes.at(-1) ?? 0) - copy);
}

const workingDays = (count: number, pause: number) =>
  Array.from({ length: count }, (_, day) =>
    Array.from({ length: 480 / pause }, (_, i) => day * DAY + i * pause),
  ).flat();

test.each([
  ["twenty copies of a scene, one in five minutes", 5, 20],
  ["ten copies of the whole book, one in half an hour", 30, 10],
])("%s, reach from this hour to last month", (_case, pause, keep) => {
  const ages = agesAfter(workingDays(30, pause), keep);
  expect(ages).toHaveLength(keep);
  for (const [from, to] of [
    [1, 60],
    [60, DAY / 2],
    [DAY / 2, 2 * DAY],
    [2 * DAY, 7 * DAY],
    [7 * DAY, 31 * DAY],
  ] as const) {
    expect(ages.filter((age) => age >= from && age < to).length, `${from} to ${to} minutes`).toBeGreaterThan(0);
  }
});

test("a day of writing does not cost what was written years ago, and two copies are the last two", () => {
  const years = 1000 * DAY;
  const ages = agesAfter([...workingDays(1, 5), ...workingDays(1, 5).map((minute) => minute + years)], 20);
  // The first day ends at minute 475 and the last at years + 475, so the copy aged exactly years
  // is the final one of the old day.
  expect(ages.filter((age) => age > years / 2)).toContain(years);
  // The pair alternates: ages 0, 30 and 60 give 60/30 = 2 and (180 - 30)/60 = 2.5, so the middle
  // one goes; then 0, 30 and 90 give 3 and about 2.67, so the oldest goes. Sixteen copies a day
  // end on the second case.
  expect(agesAfter(workingDays(30, 30), 2)).toEqual([0, 30]);
});
