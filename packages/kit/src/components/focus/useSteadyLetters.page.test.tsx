import { useState } from "react";
import { expect, test, vi } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { show } from "../../testing/show";
import { useSteadyLetters } from "./useSteadyLetters";

function Note() {
  useSteadyLetters();
  const [text, setText] = useState("");
  return <textarea value={text} onChange={({ target }) => setText(target.value)} />;
}

const keyboard = cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
const press = (key: string, timestamp?: number) =>
  keyboard.send("Input.dispatchKeyEvent", { type: "rawKeyDown", key, code: "Quote", timestamp });

/** "´" is left there by the engine, "'" was never seen there. */
test.each([
  ["´el s´i ´Erase", "él sí Érase"],
  ["'el 'el 'él 'el", "él él él el"], // once a letter came whole, the engine knows
  ["ping¨uino", "pingüino"],
  ["´5 ´{Enter}el", "´5 ´\nel"],
  ["´{Control>}a{/Control}el", "él"],
])("an accent meets its letter also when the keyboard came between the two: %s", async (keys, text) => {
  await write(keys, text);
});

test("an accent that is told of too early leaves the letter before it alone", async () => {
  show(<Note />);
  const note = page.getByRole("textbox");
  await note.click();
  await press("Dead", Date.now() / 1000 + 60);
  await userEvent.keyboard("y");
  await expect.element(note).toHaveValue("y");
});

test("on a computer that is too busy to draw, also when a letter came whole before", async () => {
  vi.spyOn(window, "requestAnimationFrame").mockReturnValue(0);
  await write("'él 'el", "él él");
});

async function write(keys: string, text: string): Promise<void> {
  show(<Note />);
  const note = page.getByRole("textbox");
  await note.click();
  for (const [part] of `${keys}´`.matchAll(/[´¨']|[^´¨']+/g)) {
    if (part === "'") await press("Dead");
    else if (part === "´" || part === "¨") {
      await press("Process");
      await keyboard.send("Input.imeSetComposition", { text: part, selectionStart: 1, selectionEnd: 1 });
    } else await userEvent.keyboard(part);
  }
  await keyboard.send("Input.insertText", { text: "á" });
  await expect.element(note).toHaveValue(`${text}á`);
}
