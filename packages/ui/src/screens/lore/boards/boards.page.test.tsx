import { addMark, newSketchForLevel } from "@marlevo/core";
import { Frame } from "@marlevo/kit";
import { show } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../../state/openNovel.fixture";
import { ProjectContext } from "../../../state/useProject";
import { createInitialWorkspace, useWorkspace } from "../../../state/workspace";
import { LoreScreen } from "../LoreScreen";

beforeEach(() => {
  localStorage.clear();
  useWorkspace.setState({ ...createInitialWorkspace(), mode: "lore" });
});

async function openBoards(section: string) {
  const novel = await openNovel();
  useWorkspace.setState({ loreSection: section });
  show(
    <ProjectContext value={novel.controller}>
      <Frame>
        <LoreScreen />
      </Frame>
    </ProjectContext>,
  );
  return novel;
}

const button = (name: string) => page.getByRole("button", { name, exact: true });
const names = () => [...document.querySelectorAll("article h3")].map(({ textContent }) => textContent).join(", ");

test("a board is named, made, renamed and taken away by keyboard", async () => {
  const { controller, getState, outside } = await openBoards("trees");
  await button("+ Nuevo árbol genealógico").click();
  await userEvent.keyboard("Casa{Escape}");
  await button("+ Nuevo árbol genealógico").click();
  await expect.element(page.getByRole("textbox", { name: "Nombre" })).toHaveValue("Casa");
  const letDiskAnswer = outside.holding("saveBoard");
  await userEvent.keyboard(" Solvane{Enter}Iria{Enter}");
  letDiskAnswer();
  const name = page.getByRole("textbox", { name: "Nombre del tablero" });
  await expect.element(name).toHaveValue("Casa Solvane");
  await expect.element(page.getByRole("textbox", { name: "Nombre nuevo" })).toHaveFocus();

  await name.fill("  ");
  await userEvent.keyboard("{Enter}");
  await expect.element(name).toHaveValue("Casa Solvane");
  await name.fill("Los Solvane");
  await button("← Volver a la lista").click();
  expect(names()).toBe("Los Solvane");
  await expect.element(page.getByText("1 persona")).toBeVisible();
  await button("Quitar Los Solvane").click();
  await userEvent.keyboard("{Enter}"); // pressed twice, it changes nothing
  await button("Quitar Los Solvane").click();
  await page.getByRole("group", { name: "¿Quitar «Los Solvane»" }).getByRole("button", { name: "Quitar" }).click();
  await expect.element(page.getByText("Aún no hay árboles genealógicos.")).toBeVisible();
  await expect.element(page.getByRole("region", { name: "Árboles genealógicos" })).toHaveFocus();
  await controller.settle();
  expect(getState().boards).toMatchObject([{ name: "Los Solvane", deletedAt: expect.any(String) }]);
  await controller.boards.restore(getState().boards[0]?.id ?? "");
  await expect.element(button("Quitar Los Solvane")).toBeVisible(); // not the question again
});

test("a name leads to the boards on which it stands, but not into a hidden section", async () => {
  const { controller } = await openBoards("all");
  const events = [{ id: "1", title: "Iria oye la campana", date: "", note: "" }];
  await controller.boards.create("timeline", "Historia", { events });
  await page.getByRole("searchbox").fill("iria");
  await button("Historia Cronología · Iria oye la campana").click();
  await expect.element(button("Hecho Iria oye la campana")).toHaveAttribute("aria-current", "true");
  await button("Todo el Lore").click();

  const world = addMark(newSketchForLevel("world"), { kind: "town", x: 300, y: 400, label: "Vado Hondo" });
  await controller.boards.create("sketch", "Ardemar", world);
  await page.getByRole("searchbox").fill("vado");
  await button("Ardemar Mapas dibujados · Vado Hondo").click();
  await expect.element(button("Pueblo: Vado Hondo")).toHaveAttribute("aria-current", "true");
  await button("Menú del Lore").click();
  await button("Todo el Lore").click();

  controller.lore.setHidden("timeline", true);
  await page.getByRole("searchbox").fill("iria");
  await expect.element(page.getByText("No hay nada con eso en el Lore.")).toBeVisible();
});

test("a drawn map stays open while the author is elsewhere, and is among the recent ones", async () => {
  const { controller } = await openBoards("sketches");
  for (const name of ["Norte", "Sur"]) await controller.boards.create("sketch", name);
  await button("Abrir Norte").click();
  await expect.element(button("← Volver a la lista")).toBeVisible();
  await button("Menú del Lore").click();
  await button("Lugares").click();
  await button("Mapas dibujados").click();
  await expect.element(button("← Volver a la lista")).toBeVisible();
  await button("← Volver a la lista").click();
  await button("Abrir Sur").click();
  await button("← Volver a la lista").click();
  const recent = page.getByRole("region", { name: "Recientes" });
  await expect.element(recent).toHaveTextContent("RecientesSurNorte");
  await button("Quitar Sur").click();
  await page.getByRole("group", { name: "¿Quitar «Sur»" }).getByRole("button", { name: "Quitar" }).click();
  await expect.element(recent).toHaveTextContent("RecientesNorte");
});
