import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { createInitialWorkspace, useWorkspace } from "../../../state/workspace";
import { startWriting } from "../startWriting.fixture";

beforeEach(() => useWorkspace.setState({ ...createInitialWorkspace(), inspectorOpen: true }));

const NOVEL = {
  "I/La llegada/Faro": ["Nadie subía ya."],
  "I/La llegada/Mar": ["Olas."],
  "Biblia/Inés": ["Cartógrafa."],
};

const field = (name: string) =>
  page.getByRole("complementary", { name: "Escena" }).getByLabelText(name, { exact: true });
const counts = () => [...document.querySelectorAll("dl > div")].map(({ textContent }) => textContent);

test("what is typed about a scene is stored clean, stays with that scene, and follows what changes elsewhere", async () => {
  const { controller, getState, goTo, idOf } = await startWriting(NOVEL);
  const infoOf = (title: string) => getState().manifest?.binder.find(({ id }) => id === idOf(title));
  await userEvent.click(field("Sinopsis"));
  await userEvent.keyboard("Inés  llega.{Enter}{Enter}{Enter}Sube.");
  await goTo("Mar"); // before any pause, and without leaving the field
  expect(infoOf("Faro")?.synopsis).toBe("Inés llega.\n\nSube.");
  expect(infoOf("Mar")?.synopsis).toBeUndefined();
  await expect.element(field("Sinopsis")).toHaveValue("");

  controller.setNodeInfo(idOf("Mar"), { synopsis: "Desde el corcho." });
  await expect.element(field("Sinopsis")).toHaveValue("Desde el corcho.");
  const { rev } = infoOf("Mar") ?? {};
  for (const name of ["Sinopsis", "Estado", "Objetivo de palabras"]) await userEvent.click(field(name));
  expect(infoOf("Mar")?.rev).toBe(rev);

  await userEvent.click(field("Estado"));
  await userEvent.keyboard(" en  revisión {Enter}");
  await userEvent.click(field("Objetivo de palabras"));
  await userEvent.keyboard("1.500{Enter}");
  expect(infoOf("Mar")).toMatchObject({ status: "en revisión", goal: 1500 });
  await expect.element(page.getByText("1 de 1.500 palabras (0 %)")).toBeVisible();
});

test("tags are added by key and by leaving the field, each once, and taken away", async () => {
  const { getState, idOf } = await startWriting(NOVEL);
  const tags = () => getState().manifest?.binder.find(({ id }) => id === idOf("Faro"))?.tags;
  const tagField = page.getByPlaceholder("Escribe una y pulsa Enter");
  await userEvent.click(tagField);
  await userEvent.keyboard(",dragon,Viaje{Enter}viaje, Noche");
  await userEvent.click(field("Estado"));
  expect(tags()).toEqual(["dragon", "Viaje", "Noche"]);
  await expect.element(tagField).toHaveValue("");
  await page.getByRole("button", { name: "Quitar la etiqueta Viaje" }).click();
  expect(tags()).toEqual(["dragon", "Noche"]);
  await expect.element(page.getByRole("button", { name: "Quitar la etiqueta Noche" })).toHaveFocus();
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.element(tagField).toHaveFocus();
});

test("the counts of the scene, its chapter and the manuscript follow the typing", async () => {
  const { controller, idOf } = await startWriting(NOVEL);
  expect(counts()).toEqual([
    "Esta escena3 palabras · ≈ 1 página",
    "Carpeta «La llegada»4 palabras · ≈ 1 página",
    "Manuscrito4 palabras · ≈ 1 página",
  ]);
  await userEvent.keyboard("Ay. ");
  await expect
    .poll(counts)
    .toEqual([
      "Esta escena4 palabras · ≈ 1 página",
      "Carpeta «La llegada»5 palabras · ≈ 1 página",
      "Manuscrito5 palabras · ≈ 1 página",
    ]);
  await controller.select(idOf("Inés"));
  await expect.poll(counts).toEqual(["Esta escena1 palabra · ≈ 1 página", "Biblia1 palabra · ≈ 1 página"]);
  await field("Tipo").selectOptions("Personaje");
  await controller.select(idOf("La llegada"));
  await expect.element(page.getByText("Selecciona una escena para ver sus datos.")).toBeVisible();
  expect(counts()).toEqual(["Manuscrito5 palabras · ≈ 1 página"]);
});
