import { useSyncExternalStore } from "react";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { show } from "../testing/show";
import { TextArea } from "./base/TextInput";
import { useDraft } from "./useDraft";

const saved: string[] = [];
const changed: string[] = [];
let stored = "";
let tell = () => {};

function store(text: string): void {
  stored = text;
  tell();
}

function listen(listener: () => void): () => void {
  tell = listener;
  return () => {};
}

beforeEach(() => store("El faro"));

const tidy = (text: string) => text.trim().replace(/,(?=\S)/g, ", ");

function Synopsis() {
  const text = useSyncExternalStore(listen, () => stored);
  const draft = useDraft<HTMLTextAreaElement>(
    text,
    (typed, before) => {
      saved.push(typed);
      changed.push(before);
      store(tidy(typed));
    },
    50,
  );
  return <TextArea aria-label="Sinopsis" {...draft} />;
}

test("a box that the author rests in shows what was written elsewhere, but keeps what is being typed as it is", async () => {
  show(<Synopsis />);
  const box = page.getByLabelText("Sinopsis");
  await box.click();
  await userEvent.keyboard("{Control>}{End}{/Control} se apaga. ");
  await expect.poll(() => saved.at(-1)).toBe("El faro se apaga. ");
  await expect.element(box).toHaveValue("El faro se apaga. "); // the space is for the next word
  store("El faro se apaga, y nadie sube.");
  await expect.element(box).toHaveValue("El faro se apaga, y nadie sube.");
  await userEvent.keyboard(" del todo"); // the caret stands behind the same words
  await expect.poll(() => saved.at(-1)).toBe("El faro se apaga del todo, y nadie sube.");
  store("El faro se apaga");
  await expect.element(box).toHaveValue("El faro se apaga");
});

test.each([
  ["below them", "El faro se apaga.\n\nLlueve.", "El faro se apaga. Ya.\n\nLlueve."],
  ["before them", "Llueve. El faro se apaga.", "Llueve. El faro se apaga. Ya."],
  ["behind them", "El faro se apaga. Llueve.", "El faro se apaga. Ya. Llueve."],
])("who rests after a space goes on behind the same words when others come %s", async (_place, other, result) => {
  show(<Synopsis />);
  const box = page.getByLabelText("Sinopsis");
  await box.click();
  await userEvent.keyboard("{Control>}{End}{/Control} se apaga. ");
  await expect.poll(() => saved.at(-1)).toBe("El faro se apaga. ");
  store(other);
  await expect.element(page.getByText("Llueve.")).toBeVisible();
  await userEvent.keyboard("Ya.");
  await expect.element(box).toHaveValue(result);
});

test("each change is told with the text that is stored, however the typed one was tidied for it", async () => {
  const first = saved.length;
  show(<Synopsis />);
  await page.getByLabelText("Sinopsis").click();
  for (const [keys, result] of [
    ["{Control>}{End}{/Control} se apaga.", "El faro se apaga."],
    [" ", "El faro se apaga. "],
    ["{Home}Hoy ", "Hoy El faro se apaga. "],
    ["{End}Ana,Tomás", "Hoy El faro se apaga. Ana,Tomás"],
    [" e Inés", "Hoy El faro se apaga. Ana,Tomás e Inés"],
  ]) {
    await userEvent.keyboard(keys ?? "");
    await expect.poll(() => saved.at(-1)).toBe(result);
  }
  const stored = saved.slice(first, -1).map(tidy);
  expect(changed.slice(first)).toEqual(["El faro", ...stored]);
});
