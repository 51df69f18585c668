import { beforeEach, expect, test } from "vitest";
import { formatRemaining, normalizePomodoro, POMODORO_DEFAULTS, turnsOn, usePomodoro } from "./pomodoro";

const { start, pause, tick, skip, dismiss, setSetting, setAuto } = usePomodoro.getState();
const state = () => usePomodoro.getState();
const MINUTE = 60_000;
const LATE = new Date(2025, 2, 3, 23, 30).getTime();

beforeEach(() => usePomodoro.setState({ ...usePomodoro.getInitialState(), settings: POMODORO_DEFAULTS }));

/** Lets the whole current turn pass, and gives the one that follows. */
function finish(): string {
  start(LATE);
  expect(tick((state().endsAt ?? 0) - 1)).toBeNull();
  expect(tick(state().endsAt ?? 0)).toBe(state().alerting);
  dismiss(LATE);
  return state().phase;
}

test("after four turns of work comes the long break, and then a new round", () => {
  const phases = Array.from({ length: 8 }, finish);
  expect(phases).toEqual(["short", "work", "short", "work", "short", "work", "long", "work"]);
  expect(state().done).toBe(0);
});

test("a skipped turn counts for the round, but not for the day, and rings for nobody", () => {
  start(LATE);
  skip();
  expect(state()).toMatchObject({ phase: "short", done: 1, endsAt: null, alerting: null });
  expect(turnsOn(state().today, LATE)).toBe(0);
});

test("a lowered number of turns brings the long break at once", () => {
  for (let turn = 0; turn < 6; turn++) skip();
  setSetting("cycles", 2);
  skip();
  expect(state().phase).toBe("long");
});

test("each day has its own count, also for an author who sits there past midnight", () => {
  finish();
  expect(turnsOn(state().today, LATE)).toBe(1);
  expect(turnsOn(state().today, LATE + 30 * MINUTE)).toBe(0);
  skip();
  start(LATE + 5 * MINUTE);
  tick(LATE + 30 * MINUTE);
  expect(turnsOn(state().today, LATE + 30 * MINUTE)).toBe(1);
});

test("a paused turn goes on with what it had left, whatever the settings say by then", () => {
  start(LATE);
  pause(LATE + 25 * MINUTE - 90_500);
  expect(state().leftMs).toBe(90_500);
  setSetting("work", 0);
  expect(state().settings.work).toBe(1);
  start(LATE + 60 * MINUTE);
  expect(state().endsAt).toBe(LATE + 60 * MINUTE + 90_500);
});

test("a clock that is set back gives a turn no more time than it had left", () => {
  start(LATE);
  tick(LATE + 5 * MINUTE);
  tick(LATE - 60 * MINUTE);
  expect((state().endsAt ?? 0) - state().now).toBe(20 * MINUTE);
  pause(LATE - 120 * MINUTE);
  expect(state().leftMs).toBe(20 * MINUTE);
});

test("closing the alert starts the next turn only for those who want that", () => {
  finish();
  expect(state().endsAt).toBeNull();
  setAuto(true);
  finish();
  expect(state().endsAt).toBe(LATE + 25 * MINUTE);
});

test("whatever is stored, the clock works", () => {
  const odd = { work: 0, short: 7.5, cycles: "6", auto: "sí" };
  expect(normalizePomodoro(odd)).toEqual({ work: 1, short: 8, long: 15, cycles: 4, auto: false });
  expect(normalizePomodoro(null)).toEqual(POMODORO_DEFAULTS);
});

test.each([
  [3_600_000, "1:00:00"],
  [3_599_001, "1:00:00"],
  [3_599_000, "59:59"],
  [90_500, "01:31"],
  [-1, "00:00"],
])("%i ms left read as %s", (ms, text) => expect(formatRemaining(ms)).toBe(text));
