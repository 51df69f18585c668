/*
 * Drives notes in a real browser: made by key or menu, written in their card, resolved, pinned
 * again and deleted. The tests check three things against each other, namely the note in the
 * project state, its marker in the text and its entry in the panel, since each can change without
 * the others. They also cover a save that fails or hangs, and the caret behind a marker.
 */
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { createInitialWorkspace, useWorkspace } from "../../../state/workspace";
import { focusWriteEditor } from "../../../state/writeFocus";
import { openText, startWriting, written } from "../startWriting.fixture";

beforeEach(() => useWorkspace.setState({ ...createInitialWorkspace(), inspectorOpen: true }));

/**
 * Faro and Mar share the folder "I" and Puerto stands outside it, so the views by scene and by
 * chapter differ.
 */
const NOVEL = { "I/Faro": ["Nadie subía ya."], "I/Mar": ["Olas."], Puerto: ["Barcas."] };

const card = () => page.getByRole("textbox", { name: "Texto de la nota" });
const panel = () => page.getByRole("region", { name: "Notas" });
const button = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * The text of an entry's parts runs together without blanks: note, then scene title, then the
 * remark that its place is gone, as in "¿Quién? ¿Inés?Farosin ancla".
 */
const listed = () => [...panel().element().querySelectorAll("li > button")].map(({ textContent }) => textContent);

test("a note is made by key, written, resolved and deleted, and the author writes on", async () => {
  const { getState } = await startWriting(NOVEL);
  await userEvent.keyboard("{Control>}{ArrowRight}{Alt>}n{/Alt}{/Control}");
  await expect.element(card()).toHaveFocus();
  const [note] = getState().notes;
  // The marker carries the id of the note already in the state, and the caret stands behind it.
  await expect.poll(written).toEqual([`Nadie{${note?.id}}| subía ya.`]);

  await userEvent.keyboard("¿Y{Enter}Tomás?{Escape}");
  await expect.element(openText()).toHaveFocus();
  await expect.element(panel()).toHaveTextContent("¿Y Tomás?");
  await userEvent.click(document.querySelector(".mlv-note-marker") as Element);
  await expect.element(card()).toHaveFocus();
  // No key moves the caret first: a card that opens puts it at the end, so " Sube" and later "
  // él." continue the note.
  await userEvent.keyboard(" Sube");
  focusWriteEditor(); // the card stays beside the text, until it is in the way there
  await expect.element(card()).toBeVisible();
  // The text has the keyboard here, and Escape closes the card from there too.
  await userEvent.keyboard("{Escape}");
  await expect.element(card()).not.toBeInTheDocument();
  // A focused marker opens its card with Enter, which must not reach the text as a new line.
  document.querySelector<HTMLElement>(".mlv-note-marker")?.focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(card()).toHaveFocus();
  await userEvent.keyboard(" él.");
  await page.getByRole("dialog").getByRole("button", { name: "Resolver" }).click();
  // A resolved note leaves the list, but its card stays open and can still delete it.
  await expect.element(panel()).toHaveTextContent("No hay notas aquí.");
  expect(getState().notes).toMatchObject([{ text: "¿Y Tomás? Sube él.", resolved: true }]);
  await button("Borrar nota").click();
  await expect.element(openText()).toHaveFocus();
  expect(written()).toEqual(["Nadie| subía ya."]);
});

test("a note jumps to its place, also from another scene, and tells when its place is gone", async () => {
  const { controller, getState, goTo, idOf } = await startWriting(NOVEL);
  await userEvent.keyboard("{Control>}{End}{Alt>}n{/Alt}{/Control}");
  await expect.element(card()).toHaveFocus();
  await userEvent.keyboard("¿Quién? ¿Inés?");
  await goTo("Mar"); // the card goes, and what was typed in it is that note's
  expect(card().query()).toBeNull();
  expect(getState().notes).toMatchObject([{ text: "¿Quién? ¿Inés?", anchor: { docId: idOf("Faro") } }]);
  // By itself the panel lists the notes of the open scene, and Mar has none.
  expect(listed()).toEqual([]);

  await page.getByRole("combobox", { name: "Qué notas ver" }).selectOptions("En este capítulo");
  expect(listed()).toEqual(["¿Quién? ¿Inés?Faro"]);
  // Two rounds: the first jumps from Mar to Faro, the second starts in Faro itself.
  for (const _ of "12") {
    await userEvent.click(panel().getByRole("button", { name: "¿Quién?" }));
    await expect.element(card()).toHaveFocus();
    expect(written()?.[0]).toMatch(/^Nadie subía ya.{.*}\|$/);
    await userEvent.keyboard("{Escape}");
  }

  // The caret stands right behind the marker, so this deletes the marker alone; the note stays and
  // is listed without a place.
  await userEvent.keyboard("{Backspace}");
  await expect.poll(listed).toEqual(["¿Quién? ¿Inés?Farosin ancla"]);
  await panel().getByRole("button", { name: "¿Quién?" }).click();
  await expect.element(card()).toHaveValue("¿Quién? ¿Inés?");
  // The caret is still at the end of the text, so the new marker lands where the old one was, and
  // the card closes.
  await button("Anclar en el cursor").click();
  await expect.element(openText()).toHaveFocus();
  expect(written()?.[0]).toMatch(/^Nadie subía ya.{.*}\|$/);
  await userEvent.keyboard("{Backspace}");
  await button("Borrar nota").click();
  expect(listed()).toEqual([]);
  await controller.settle();
  // A deleted note stays in the state with the time of its deletion; the list is what leaves it
  // out.
  expect(getState().notes).toMatchObject([{ deletedAt: expect.any(String) }]);
});

test("a note has its place at once, though the disk fails or is so slow that the author is in another scene by then", async () => {
  const { getState, goTo, outside } = await startWriting(NOVEL);
  const works = outside.failing("saveNote");
  await userEvent.keyboard("{Control>}{ArrowRight}{Alt>}n{/Alt}{/Control}¿Quién?");
  await expect.poll(() => getState().notice?.key).toBe("notice.noteSaveFailed");
  // The failed save takes back neither the marker nor what was typed in the card.
  expect(written()?.[0]).toMatch(/^Nadie{.*}\| subía ya.$/);
  await expect.element(card()).toHaveValue("¿Quién?");
  works();

  // From here the save of a note stays pending until release(), which comes only when Mar is open.
  // The second marker must be in Faro by then, as it cannot be put in afterwards.
  const release = outside.holding("saveNote");
  await userEvent.keyboard("{Escape}{Control>}{End}{/Control}");
  const menu = await outside.rightClick({ isEditable: true });
  menu.run(menu.items.find(({ label }) => label === "Agregar nota aquí")?.id ?? "");
  await userEvent.keyboard("¿Cuándo?");
  await goTo("Mar");
  release();
  await goTo("Faro");
  expect(written()?.[0]).toMatch(/^Nadie{.*} subía ya\.{.*}/);
  expect(listed()).toEqual(["¿Quién?", "¿Cuándo?"]);
});

test("behind a note the author writes on, also once words before it were marked", async () => {
  await startWriting({ Faro: [""] });
  // "cigüeña" stands twice, so both get marked as repeated, and the note is made behind the full
  // stop.
  await userEvent.keyboard("La cigüeña vio otra cigüeña.{Control>}{Alt>}n{/Alt}{/Control}");
  await expect.element(card()).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  // The marks are awaited while the text is without the keyboard. On its return the caret must
  // still be behind the marker, so that X follows it.
  (openText().element() as HTMLElement).blur();
  await expect.poll(() => document.querySelectorAll(".mlv-lang--repeated").length).toBe(2);
  (openText().element() as HTMLElement).focus();
  await userEvent.keyboard("X");
  expect(written()?.[0]).toMatch(/^La cigüeña vio otra cigüeña\.{.*}X\|$/);
});
