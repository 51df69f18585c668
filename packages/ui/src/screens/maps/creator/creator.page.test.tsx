/*
 * Runs the dialog in a real browser page against an opened novel and finds its controls by role
 * and Spanish label. A shared list collects what the two callbacks report, so a test can tell a
 * created map from a closed dialog. The tests cover making a map, pressing a card while its
 * picture is out of date, and starting over with other proposals or another building type.
 */
import { boardSketch } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../../state/openNovel.fixture";
import { ProjectContext } from "../../../state/useProject";
import { MagicCreator } from "./MagicCreator";

const button = (name: string) => page.getByRole("button", { name, exact: true });
const slider = (name: string) => page.getByRole("slider", { name });
const nameField = page.getByRole("textbox", { name: "Nombre del mapa" });
/**
 * Copies the markup as strings, which stay as they were when the cards are drawn again.
 */
const pictures = () => [...document.querySelectorAll(".mlv-creator__thumb")].map((thumb) => thumb.innerHTML);

async function openCreator() {
  const novel = await openNovel();
  const heard: string[] = [];
  show(
    <ProjectContext value={novel.controller}>
      <MagicCreator onClose={() => heard.push("closed")} onCreated={(id) => heard.push(id)} />
    </ProjectContext>,
  );
  // The last card is waited for, so that all six are there before a test begins.
  await expect.element(button("Opción 6")).toBeVisible();
  return { ...novel, heard };
}

test("a chosen proposal becomes a map with the name the author gives it", async () => {
  const { getState, heard } = await openCreator();
  await expect.element(button("Crear con la elegida")).toBeDisabled();
  await button("Continente").click();
  await button("Opción 3").click();
  await expect.element(nameField).toHaveValue(expect.stringMatching(/^Continente de /));
  await slider("Cantidad de islas").fill("5");
  // A slider changes the map behind the card but leaves it chosen.
  await expect.element(button("Opción 3")).toHaveAttribute("aria-pressed", "true");
  await expect.element(button("Opción 3")).toHaveTextContent("5 islas");
  await nameField.fill("Ardemar");
  // Enter in the name field creates the map without the button.
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => heard).toHaveLength(1);
  const board = getState().boards.find(({ id }) => id === heard[0]);
  expect(board).toMatchObject({ kind: "sketch", name: "Ardemar" });
  // Five islands and the mainland make six pieces of land.
  expect(board && boardSketch(board).shapes.filter(({ kind }) => kind === "land")).toHaveLength(6);
});

test("a card pressed before its new picture is there gives the name of what will be made", async () => {
  await openCreator();
  // The element is taken beforehand and clicked directly. A locator's click waits on the page,
  // which would give the pictures time to catch up.
  const card = button("Opción 1").element() as HTMLElement;
  (button("Continente").element() as HTMLElement).click();
  await Promise.resolve(); // the buttons know of it by now, and the pictures are still being drawn
  card.click();
  await expect.element(nameField).toHaveValue(expect.stringMatching(/^Continente de /));
});

test("six others take the place of the six, and what can't be wished is not asked", async () => {
  const { heard } = await openCreator();
  const before = pictures();
  await button("Opción 1").click();
  await expect.element(nameField).toHaveValue("Casa de campo");
  await button("Otras seis").click();
  // Six old and six new pictures add up to twelve only if no two of them are alike.
  expect(new Set([...before, ...pictures()]).size).toBe(12);
  await expect.element(nameField).toHaveValue("");
  await expect.element(button("Crear con la elegida")).toBeDisabled();

  await page.getByRole("combobox", { name: "Qué edificio" }).selectOptions("Torre de mago");
  // Two is the lowest number of floors for this type, set when the type was chosen.
  await expect.element(page.getByText("Pisos de la torre: 2")).toBeVisible();
  await expect.element(slider("Cantidad de habitaciones")).not.toBeInTheDocument();
  await expect.element(page.getByRole("checkbox", { name: "Con jardín alrededor" })).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");
  // The whole list is compared, so this also shows that no map was created along the way.
  expect(heard).toEqual(["closed"]);
});
