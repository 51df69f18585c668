/*
 * Checks the spelling help in the title of the project: the corrections in the context menu, the
 * underlining, and copying and pasting from the same menu. Marks are read from the browser's
 * highlight registry, as they leave no trace in the text. Results that arrive a moment later are
 * polled for.
 */
import { expect } from "vitest";
import type { BridgeApi } from "../src/shared/bridgeApi";
import { story } from "./story";

/**
 * Exists in the page and not in the test process, so it may be used only inside evaluate.
 */
declare const marlevo: BridgeApi;

story("a right click on a misspelt word offers its correction and replaces it", async ({ author }) => {
  const title = author.page.getByLabel("Título del proyecto");
  await title.fill("Murcielgo de plata");
  await author.rightClicks("Título del proyecto");
  await author.chooses("Murciélago");
  await expect.poll(() => title.inputValue()).toBe("Murciélago de plata");

  await author.presses("Control+z");
  expect(await title.inputValue()).toBe("Murcielgo de plata");
});

story("an invented name is underlined until it belongs to the project", async ({ author }) => {
  // Gives the marked words joined by commas, and an empty string while nothing is marked.
  const underlined = () =>
    author.page.evaluate(() => [...(CSS.highlights.get("marlevo-spelling") ?? [])].map(String).join());
  await author.page.getByLabel("Título del proyecto").fill("Aldáren y Quell ");
  await expect.poll(underlined).toBe("Aldáren,Quell");
  await author.page.evaluate(() => marlevo.setSpellWords(["Aldáren"]));
  await expect.poll(underlined).toBe("Quell");
});

story("the menu copies and pastes, and opens from the keyboard too", async ({ author }) => {
  const title = author.page.getByLabel("Título del proyecto");
  await title.fill("Faro ");
  // Each choice takes effect a moment later, and no author is as quick as this one.
  for (const [command, effect] of [
    ["Seleccionar todo", "select"],
    ["Copiar", "copy"],
  ] as const) {
    // Not awaited here: the listener has to be in place before the menu is used, or the event
    // could pass unheard.
    const done = title.evaluate(
      (field, event) => new Promise<void>((resolve) => field.addEventListener(event, () => resolve(), { once: true })),
      effect,
    );
    await author.rightClicks("Título del proyecto");
    await author.chooses(command);
    await done;
  }
  // Drops the selection and goes to the end. Otherwise pasting would replace the selected text and
  // leave a single "Faro ".
  await author.presses("End");
  await author.presses("Shift+F10");
  await author.chooses("Pegar");
  await expect.poll(() => title.inputValue()).toBe("Faro Faro ");
});
