/*
 * Plays short stories of changes, undos and redos through the edit history and checks which value
 * is left at the end. The history functions return a new history instead of changing the old one,
 * so play carries both the history and the current value from act to act. The last test calls
 * rememberEdit directly, to reach the limit of steps and to compare objects by what they say.
 */
import { expect, test } from "vitest";
import { type EditHistory, MAX_STEPS, NO_HISTORY, redoEdit, rememberEdit, undoEdit } from "./editHistory";

/** An author at work: each word is a change, `slider 3 @100` one of the slider's at that millisecond. */
function play(...acts: readonly string[]) {
  let history: EditHistory<string> = NO_HISTORY;
  let data = "0";
  for (const act of acts) {
    if (act === "undo" || act === "redo") {
      const step = (act === "undo" ? undoEdit : redoEdit)(history, data);
      // With nothing left to undo or redo there is no step, and both values stay, as at the third
      // redo in a row below.
      if (step) ({ data, history } = step);
      continue;
    }
    // An act of one word has no key, and its time becomes NaN. That time is never compared, since
    // a change without a key joins nothing.
    const [after = "", key, at] = act.split(" ");
    history = rememberEdit(history, { before: data, after, key, at: Number(at) });
    data = after;
  }
  return data;
}

// Freshness counts from the latest change, not from the first: 1300 joins 500 although it is 1300
// ms after the start of the slide. Exactly 900 ms is already a pause.
test.each([
  ["each change is a step", ["1", "2", "undo"], "1"],
  ["small moves of one slider are one", ["1", "2 size 0", "3 size 500", "4 size 1300", "undo"], "1"],
  ["a pause begins another", ["1 size 0", "2 size 900", "undo"], "1"],
  ["and so does another slider", ["1 size 0", "2 turn 10", "undo"], "1"],
  ["or a change in between", ["1 size 0", "2", "3 size 20", "undo"], "2"],
  ["the same slider after an undo can be undone too", ["1 size 0", "undo", "2 size 100", "undo"], "0"],
  ["and after a redo", ["1 size 0", "undo", "redo", "2 size 100", "undo"], "1"],
  ["undone steps come back in order", ["1", "2", "undo", "undo", "redo", "redo", "redo"], "2"],
  ["until something else is done", ["1", "2", "undo", "3", "redo"], "3"],
  ["a change that changes nothing takes no step", ["1", "1", "undo"], "0"],
])("%s", (_rule, acts, data) => {
  expect(play(...acts)).toBe(data);
});

test("goes back a hundred steps, and sees no change in a drawing that says the same", () => {
  let history: EditHistory<{ marks: number[] }> = NO_HISTORY;
  // One change more than the history holds, so the oldest value, with mark 0, has fallen out.
  for (let i = 0; i <= MAX_STEPS; i++) {
    history = rememberEdit(history, { before: { marks: [i] }, after: { marks: [i + 1] }, at: i });
  }
  expect(history.past).toHaveLength(MAX_STEPS);
  expect(history.past[0]).toEqual({ marks: [1] });
  expect(rememberEdit(history, { before: { marks: [1, 2] }, after: { marks: [1, 2] }, at: 0 })).toBe(history);
});
