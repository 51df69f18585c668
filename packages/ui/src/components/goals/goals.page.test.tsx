/*
 * Types a run of goals into one GoalInput, each confirmed with Enter, and after each checks the
 * goal kept, the text in the field, the focus and the alert.
 */
import { show } from "@marlevo/kit/testing";
import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { GoalInput } from "./GoalInput";

function Goal() {
  const [goal, setGoal] = useState<number>();
  // Zero and an emptied field both end as undefined, which is shown as "ninguna".
  return (
    <GoalInput label="Meta" value={goal} onCommit={(text) => setGoal(Number(text) || undefined)}>
      <output>{goal ?? "ninguna"}</output>
    </GoalInput>
  );
}

test("only a number changes the goal, what the field shows is what counts, and the keyboard stays in it", async () => {
  await show(<Goal />);
  const field = page.getByRole("textbox", { name: "Meta" });
  const goal = page.getByRole("status");
  await userEvent.click(field);
  // The order counts, since the rows share one field: "mil" must leave the 1500 before it
  // standing, and the second "0" meets a field already empty.
  for (const [typed, counts, shown, isRefused] of [
    ["1.500", "1500", "1500", false],
    ["mil", "1500", "mil", true],
    ["800", "800", "800", false],
    ["0", "ninguna", "", false],
    ["0", "ninguna", "", false],
  ] as const) {
    await userEvent.keyboard(`{Control>}a{/Control}${typed}{Enter}`);
    await expect.element(goal).toHaveTextContent(counts);
    await expect.element(field).toHaveValue(shown);
    await expect.element(field).toHaveFocus();
    expect(page.getByRole("alert").elements()).toHaveLength(isRefused ? 1 : 0);
  }
});
