import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { currentWriteEditor, requestWriteFocus } from "../state/writeFocus";
import { rememberCaret } from "../state/writingPositions";
import { openWriting } from "./openWriting.fixture";

const text = () => page.getByRole("textbox", { name: "Texto de la escena" });
const UNDO = "{Control>}z{/Control}";

test("what is typed reaches the disk, and all counts of its words agree", async () => {
  const { controller, getState, idOf, savedTextOf } = await openWriting({ Faro: ["Uno"], Mar: ["Olas"] });
  requestWriteFocus();
  await controller.select(idOf("Faro"));
  await expect.element(text()).toHaveFocus();
  expect(text().element().getBoundingClientRect().height).toBe(700); // a click anywhere on the page is in the text
  await userEvent.keyboard("{Control>}{End}{/Control}{Shift>}{Enter}{/Shift}dos{Enter}tres");
  await userEvent.keyboard("{Shift>}{Home}{ArrowUp}{/Shift}");
  expect(getState()).toMatchObject({ words: 3, selectionWords: 1 });
  expect(await controller.settle()).toBe(true);
  expect(await savedTextOf("Faro")).toBe("Uno dos\ntres");
  expect(getState().manifest?.binder.find(({ title }) => title === "Faro")?.words).toBe(3);

  await controller.select(idOf("Mar"));
  await text().click();
  await userEvent.keyboard(`!${UNDO}${UNDO}`);
  await expect.element(text()).toHaveTextContent("Olas");
  expect(await savedTextOf("Faro")).toBe("Uno dos\ntres");
});

test("a scene opens where the author left it, with the keyboard if it is wanted there", async () => {
  const lines = Array.from({ length: 900 }, (_, i) => `—Línea ${i} —dijo alguien que pasaba por allí—. Y siguió.`);
  const { controller, getState, idOf, carets } = await openWriting({ Faro: lines });
  rememberCaret(getState().manifest?.id ?? "", idOf("Faro"), { block: 800, offset: 6 }, true);
  requestWriteFocus();
  await controller.select(idOf("Faro"));
  await expect.element(text()).toHaveFocus();
  await userEvent.keyboard("x");
  const line = page.getByText("Líneax 800");
  await expect.element(line).toBeInViewport();
  expect(carets.at(-1)).toMatchObject({ block: 800, offset: 7 });
  const { top } = line.element().getBoundingClientRect();
  expect(Math.abs(top - 350)).toBeLessThan(60);
});

test("a scene opens at the line that was written last, however long its paragraph is", async () => {
  const { controller, getState, idOf } = await openWriting({ Faro: ["Nadie subía ya al faro. ".repeat(600), "Fin."] });
  rememberCaret(getState().manifest?.id ?? "", idOf("Faro"), { block: 0, offset: 14_000 }, true);
  requestWriteFocus();
  await controller.select(idOf("Faro"));
  await expect.element(text()).toHaveFocus();
  const caret = () => getSelection()?.getRangeAt(0).getBoundingClientRect().top ?? 0;
  await expect.poll(() => Math.abs(caret() - 350)).toBeLessThan(30);
});

test("a text that shows late has the keyboard too, unless the author has gone on to something else", async () => {
  const { controller, idOf } = await openWriting({ Faro: ["Uno"], Mar: ["Olas"] });
  const itsTimeIsOver = 0;
  requestWriteFocus(itsTimeIsOver);
  await controller.select(idOf("Faro"));
  await expect.element(text()).toHaveFocus();

  requestWriteFocus(itsTimeIsOver);
  const search = document.body.appendChild(document.createElement("input"));
  search.focus();
  await controller.select(idOf("Mar"));
  await expect.element(text()).toHaveTextContent("Olas");
  await expect.element(search).toHaveFocus();
  search.remove();
});

test("the caret is known by the letters around it, also when only those behind it have changed, or none", async () => {
  const { controller, idOf, carets } = await openWriting({ Faro: ["Nadie subía. Nadie bajaba."] });
  requestWriteFocus();
  await controller.select(idOf("Faro"));
  await expect.element(text()).toHaveFocus();
  await userEvent.keyboard("{Home}{Delete}{Delete}{Delete}{Delete}{Delete}{Delete}");
  await expect.element(text()).toHaveTextContent("subía. Nadie bajaba.");
  expect(carets.at(-1)).toMatchObject({ offset: 0, after: expect.stringMatching(/^subía/) });
  await userEvent.keyboard("{ArrowRight>5/}{Shift>}{Home}{/Shift}");
  await expect.poll(() => currentWriteEditor()?.state.selection.empty).toBe(false);
  currentWriteEditor()?.view.pasteText("subía");
  expect(carets.at(-1)).toMatchObject({ offset: 5 });
});

test("while the window closes the editor takes no typing, and keeps the caret in case it stays open", async () => {
  const { controller, outside, getState, idOf } = await openWriting({ Faro: ["Uno"] });
  requestWriteFocus();
  await controller.select(idOf("Faro"));
  await expect.element(text()).toHaveFocus();
  await userEvent.keyboard("{End}");
  const letGo = outside.holding("documentVersion");
  const closing = outside.closeWindow();
  await expect.poll(() => getState().editing?.isLocked).toBe(true);
  await userEvent.keyboard("x{Enter}{Backspace}");
  await expect.element(text()).toHaveTextContent(/^Uno$/);
  letGo();
  expect(await closing).toBe("saved");
  outside.staysOpen();
  await userEvent.keyboard("!");
  await expect.element(text()).toHaveTextContent(/^Uno!$/);
});
