import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { createInitialWorkspace, useWorkspace } from "../../../state/workspace";
import { openText, startWriting, written } from "../startWriting.fixture";

beforeEach(() => useWorkspace.setState({ ...createInitialWorkspace(), inspectorOpen: true }));

const panel = page.getByRole("region", { name: "Versiones" });
const snapshots = panel.getByRole("region", { name: "Instantáneas" });
const button = (name: string | RegExp) => panel.getByRole("button", { name });

test("a kept version shows what changed since, as prose, and comes back without losing today's text", async () => {
  const { controller, goTo, type, savedTextOf } = await startWriting({
    Faro: ["Nadie subía ya al faro.", "Partió el pan en dos y se sentó en el muelle.", "La campana no dijo nada."],
    Mar: ["Olas."],
  });
  await expect.element(snapshots).toHaveTextContent("Aún no hay instantáneas de esta escena.");
  await panel.getByRole("textbox").fill(" Antes del final ");
  await button("Guardar instantánea").click();
  await expect.element(snapshots.getByText("Antes del final")).toBeVisible();
  await expect.element(panel.getByRole("textbox")).toHaveValue("");

  type("Nadie subía ya al faro.\nPartió el pan sin prisa alguna y se sentó en el muelle.\n—Cuatro días."); // not saved yet
  await button(/^Ver cambios — Antes del final/).click();
  await expect.element(snapshots).toHaveTextContent("… 1 párrafo igual …");
  const marked = [...snapshots.element().querySelectorAll("ins, del")].map(
    (mark) => `${mark.localName} ${mark.textContent}`,
  );
  expect(marked).toEqual(["del en dos", "ins sin prisa alguna", "del La campana no dijo nada.", "ins —Cuatro días."]);

  await button(/^Restaurar — Antes del final/).click();
  await panel.getByRole("button", { name: "Sí, restaurar" }).click();
  await expect.element(openText()).toHaveFocus();
  await expect.element(panel.getByText("Escena restaurada.")).toBeVisible();
  await expect.element(openText()).toHaveTextContent("La campana no dijo nada.");
  await expect.element(snapshots.getByRole("listitem").first()).toHaveTextContent(/^Antes de restaurar \(/);
  expect(await savedTextOf("Faro")).toContain("en dos");
  await expect.element(snapshots).toHaveTextContent("Esta versión es igual al texto actual.");

  await goTo("Mar");
  await expect.element(snapshots).toHaveTextContent("Aún no hay instantáneas de esta escena.");
  expect(controller.store.getState().notice).toBeNull();
});

test("a paragraph copied from an older version comes back as it was, whether it went or was written anew", async () => {
  await startWriting({ Faro: ["Ana subía al faro.", "La campana no dijo nada."] });
  await button("Guardar instantánea").click();
  await openText().fill("Inés subía al faro.");
  await button(/^Ver cambios — Instantánea/).click();
  for (const words of ["subía al faro.", "La campana no dijo nada."]) {
    await snapshots.getByText(words).tripleClick();
    await userEvent.copy();
    await openText().click();
    await userEvent.keyboard("{Control>}{End}{/Control}{Enter}");
    await userEvent.paste();
  }
  expect(written()).toEqual(["Inés subía al faro.", "Ana subía al faro.", "La campana no dijo nada.|"]);
});

test("a version that cannot be read says so, and leaves the text alone", async () => {
  const { outside, savedTextOf } = await startWriting({ Faro: ["Hoy."] });
  await button("Guardar instantánea").click();
  outside.failing("loadSnapshot");
  await button(/^Restaurar — Instantánea/).click();
  await panel.getByRole("button", { name: "Sí, restaurar" }).click();
  await expect.element(panel.getByRole("alert")).toHaveTextContent("No se pudo leer esa versión.");
  expect(await savedTextOf("Faro")).toBe("Hoy.");
});

test("the text from before a replacement in the whole book is listed beside the scene at once", async () => {
  const { controller } = await startWriting({ Faro: ["Ana subía al faro."] });
  await expect.element(snapshots).toHaveTextContent("Aún no hay instantáneas de esta escena.");
  controller.replacer.open({ find: "Ana", replaceWith: "Inés" });
  await expect.poll(() => controller.store.getState().replacer?.preview?.scenes).toHaveLength(1);
  await controller.replacer.apply();
  await expect.element(snapshots.getByRole("listitem")).toBeVisible();
});
