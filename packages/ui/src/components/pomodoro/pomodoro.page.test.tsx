/*
 * Tests the alert and the settings against the real store, with real key presses and real time.
 * The store is shared by the whole page, so it is reset before each test.
 */
import { show } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { POMODORO_DEFAULTS, usePomodoro } from "../../state/pomodoro";
import { PomodoroAlert } from "./PomodoroAlert";
import { PomodoroControl } from "./PomodoroControl";

/**
 * Asks the store again at each call, since a state object once read does not change.
 */
const state = () => usePomodoro.getState();

beforeEach(() => usePomodoro.setState({ ...usePomodoro.getInitialState(), settings: POMODORO_DEFAULTS }));

/**
 * Ends a turn without waiting for it: it starts at time 0 and then ticks at the very moment it is
 * due to end.
 */
function endTurn(): void {
  state().start(0);
  state().tick(state().endsAt ?? 0);
}

test("the alert lets a phrase be finished, and starts the next turn once", async () => {
  show(
    <>
      <textarea aria-label="Texto" />
      <PomodoroAlert />
    </>,
  );
  const text = page.getByRole("textbox", { name: "Texto" });
  await text.click();
  endTurn();
  // Five words with 300 ms after each take at least 1500 ms, longer than the one second of rest
  // the alert needs, yet no gap comes near that second. An alert that did not wait for the hands
  // would take the focus and swallow letters.
  for (const word of ["Nadie ", "subía ", "ya ", "al ", "faro "]) {
    await userEvent.keyboard(word);
    await new Promise((resolve) => setTimeout(resolve, 300));
  }
  await expect.element(text).toHaveValue("Nadie subía ya al faro ");
  await expect.element(page.getByRole("button", { name: "Empezar descanso" })).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("alertdialog")).not.toBeInTheDocument();
  expect(state()).toMatchObject({ phase: "short", done: 1, alerting: null });
  expect(state().endsAt).toBeGreaterThan(Date.now());
});

test("a number out of bounds is put right when its field is left", async () => {
  show(<PomodoroControl />);
  await page.getByRole("button", { name: "Pomodoro" }).click();
  const minutes = page.getByRole("spinbutton", { name: "Minutos de trabajo" });
  await minutes.fill("0");
  expect(state().settings.work).toBe(1);
  // The store already holds 1, but the field must not change under the author's fingers before it
  // is left.
  await expect.element(minutes).toHaveValue(0);
  await userEvent.tab();
  await expect.element(minutes).toHaveValue(1);
});
