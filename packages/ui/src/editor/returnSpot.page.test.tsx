import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { useWorkspace } from "../state/workspace";
import { currentWriteEditor } from "../state/writeFocus";
import { sceneOf } from "./openScene.fixture";
import { openWriting } from "./openWriting.fixture";
import { clearReturnSpot, markReturnSpot, useReturnSpot } from "./returnSpot";

const back = () => page.getByRole("button", { name: "↩ Volver a donde estaba" });
const MINUTE_MS = 60_000;

beforeEach(clearReturnSpot);

test("from a search in another scene the author comes back to the sentence before it", async () => {
  const { controller, idOf } = await openWriting({ Faro: ["Uno", "Dos"], Mar: ["Olas"] });
  await controller.select(idOf("Faro"));
  await page.getByText("Dos").click();
  await userEvent.keyboard("{Home}{ArrowRight}");
  markReturnSpot(controller);
  await controller.select(idOf("Mar"));
  useWorkspace.getState().setMode("corkboard");
  await back().click();
  await userEvent.keyboard("x");
  const editor = currentWriteEditor();
  expect(editor && sceneOf(editor)).toEqual(["Uno", "Dx|os"]);
  expect(useWorkspace.getState().mode).toBe("write");
  await expect.element(back()).not.toBeInTheDocument();

  markReturnSpot(controller);
  await userEvent.keyboard("{Control>}{Home}{Shift>}l{/Shift}{/Control}y");
  expect(editor && sceneOf(editor)).toEqual(["Uno", "Dxy|os"]);
});

test("the place before a run of searches stays, unless it belongs to another project", async () => {
  const { controller, outside, idOf, getState } = await openWriting({ Faro: ["Uno", "Dos"] });
  const caretOf = () => useReturnSpot.getState().spot?.caret.block;
  await controller.select(idOf("Faro"));
  markReturnSpot(controller, currentWriteEditor(), 0);
  await page.getByText("Dos").click();
  markReturnSpot(controller, currentWriteEditor(), 14 * MINUTE_MS);
  expect(caretOf()).toBe(0);
  markReturnSpot(controller, currentWriteEditor(), 15 * MINUTE_MS);
  expect(caretOf()).toBe(1);

  await expect.element(back()).toBeVisible();
  controller.trash(idOf("Faro"));
  await expect.element(back()).not.toBeInTheDocument();

  await controller.openRecent(await outside.addNovel("Otra", { Mar: ["Olas"] }));
  await controller.select(idOf("Mar"));
  markReturnSpot(controller, currentWriteEditor(), 16 * MINUTE_MS);
  expect(useReturnSpot.getState().spot?.projectId).toBe(getState().manifest?.id);
});
