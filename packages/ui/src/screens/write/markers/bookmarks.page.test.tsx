/*
 * Drives bookmarks in a real browser as an author would, with keys and clicks. One test follows a
 * bookmark from its making to its removal, through the name card, the panel and a second scene;
 * the other looks at the focus outline of a marker. Both compare what the page shows, and the
 * first also the text with its markers as written() gives it.
 */
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { createInitialWorkspace, useWorkspace } from "../../../state/workspace";
import { openText, startWriting, written } from "../startWriting.fixture";

// The workspace store outlives a test, so each one starts from a fresh state.
beforeEach(() => useWorkspace.setState({ ...createInitialWorkspace(), inspectorOpen: true }));

const name = () => page.getByRole("textbox", { name: "Nombre del señalador" });
const panel = () => page.getByRole("region", { name: "Señaladores" });

test("a bookmark is named after the words behind it, renamed, found again from another scene, and taken out", async () => {
  const { goTo } = await startWriting({ Faro: ["Nadie subía ya al viejo faro de noche."], Mar: ["Olas."] });
  // The caret now stands behind "Nadie", so the suggested name begins with "subía".
  await userEvent.keyboard("{Control>}{ArrowRight}{/Control}");
  await page.getByRole("button", { name: "Señalador" }).click();
  await expect.element(name()).toHaveFocus();
  await expect.element(name()).toHaveValue("subía ya al viejo faro de…");
  // Typing replaces the suggested name, and the blanks around and between the words are tidied:
  // "Retomar aquí" is what the panel lists.
  await userEvent.keyboard("  Retomar   aquí {Enter}");
  await expect.element(openText()).toHaveFocus();

  await goTo("Mar");
  await panel().getByRole("button", { name: "Retomar aquí" }).click();
  await expect.element(openText()).toHaveFocus();
  // In written() the caret is "|" and a marker is its note id in braces, so a bookmark reads
  // {undefined}.
  expect(written()).toEqual(["Nadie{undefined}| subía ya al viejo faro de noche."]);
  expect(name().query()).toBeNull();

  await userEvent.click(document.querySelector(".mlv-bookmark-marker") as Element);
  await page.getByRole("button", { name: "Quitar señalador" }).click();
  expect(written()).toEqual(["Nadie| subía ya al viejo faro de noche."]);
  await expect.element(panel()).toHaveTextContent("Aún no hay señaladores.");
});

test("a marker that has the keyboard shows it", async () => {
  await startWriting({ Faro: ["Nadie subía ya al viejo faro."] });
  await userEvent.keyboard("{Control>}{ArrowRight}{/Control}");
  await page.getByRole("button", { name: "Señalador" }).click();
  // Enter leaves the card, Home and the arrow put the caret behind the first letter, and Tab moves
  // on to the marker.
  await userEvent.keyboard("{Enter}{Home}{ArrowRight}{Tab}");
  const marker = document.activeElement as Element;
  expect(marker.className).toBe("mlv-bookmark-marker");
  expect(getComputedStyle(marker).outlineStyle).toBe("solid");
});
