/*
 * Runs the creative screen in a real browser against an opened novel, and checks what reaches the
 * project as well as what is on screen. Each test begins in one tool through openTool and often
 * visits "Retos" in between, since changing the tool unmounts the one before. The names looked for
 * are the Spanish texts of the interface, so a change in the translations can break the tests.
 */
import { childrenOf, docFrom, findRoot } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../state/openNovel.fixture";
import { takeOffer } from "../../state/takeOffer";
import { ProjectContext } from "../../state/useProject";
import { CreativeScreen } from "./CreativeScreen";

const button = (name: string) => page.getByRole("button", { name, exact: true });
const sprint = page.getByRole("textbox", { name: "Texto de la escritura libre" });

// Nothing a test leaves in the storage reaches the next one.
beforeEach(() => localStorage.clear());
// Brings back the real Date.now after the test that replaces it.
afterEach(() => {
  vi.restoreAllMocks();
});

/**
 * Opens a novel, shows the screen and goes to the tool by its navigation entry. The result
 * includes the novel's own helpers, so tests can read the state behind the screen.
 */
async function openTool(name: string) {
  const novel = await openNovel();
  const view = show(
    <ProjectContext value={novel.controller}>
      <CreativeScreen />
    </ProjectContext>,
  );
  await button(name).click();
  /** The titles of what lies in a folder of the research. */
  function researchIn(folder: string): readonly string[] {
    const binder = novel.getState().manifest?.binder ?? [];
    const found = childrenOf(binder, findRoot(binder, "research").id).find(({ title }) => title === folder);
    // A folder that does not exist yet gives the same empty list as an empty one.
    return found ? childrenOf(binder, found.id).map(({ title }) => title) : [];
  }
  return { ...novel, view, researchIn };
}

test("nothing that was written in a sprint can be taken back, and leaving it keeps it as one text that the author is led to", async () => {
  const { controller, getState, researchIn } = await openTool("Escritura libre");
  await button("Empezar").click();
  await userEvent.keyboard("el horno no se apaga");
  // Tries deleting a character, deleting a word and undoing; all three must leave the text as it
  // is.
  await userEvent.keyboard("{Backspace}{Control>}{Backspace}z{/Control}");
  await expect.element(sprint).toHaveValue("el horno no se apaga");
  await controller.settle(); // as an export in the middle of it does
  // Typing over a full selection would normally replace it; here the new word has to land at the
  // end.
  await userEvent.keyboard("{Control>}a{/Control} nunca");
  await expect.element(sprint).toHaveValue("el horno no se apaga nunca");
  await button("Retos").click();
  await controller.settle();
  // Both the save in the middle and the one on leaving went to the same page, so there must be one
  // title and no others.
  const [title = "", ...others] = researchIn("Sprints");
  expect(others).toEqual([]);
  await expect.poll(() => getState().notice).toMatchObject({ key: "notice.sprintKept", values: { title } });
  takeOffer(controller);
  // Taking the offer of the notice has to open the text with everything written, also what came
  // after the first save.
  await expect.poll(() => controller.currentContent()).toEqual(docFrom("el horno no se apaga nunca"));
});

test("when the time is over the page is full, and what is discarded lies in the trash", async () => {
  const { researchIn } = await openTool("Escritura libre");
  await button("Empezar").click();
  await userEvent.keyboard("una frase");
  const now = Date.now();
  // Moves the time on by the default duration of 10 minutes. The interval itself is real, so its
  // next tick finds nothing left and closes the page.
  vi.spyOn(Date, "now").mockReturnValue(now + 10 * 60_000);
  await expect.element(sprint).toHaveAttribute("readonly");
  await button("Guardar en Sprints").click();
  await expect.element(page.getByText("Guardado como «Sprint")).toBeVisible();
  expect(researchIn("Sprints")).toHaveLength(1);
  await button("Descartar").click();
  await button("Sí, descartar").click();
  await expect.element(button("Empezar")).toBeVisible();
  // The text was saved before, so this shows that discarding also takes a stored page out of the
  // folder.
  expect(researchIn("Sprints")).toEqual([]);
});

test("answers that find no room in the synopsis stay where they are, also while the author looks something up", async () => {
  const { controller, getState, idOf } = await openTool("Escena atascada");
  await expect.element(page.getByText("Abre una escena en «Escribir»")).toBeVisible();
  const id = idOf("La libreta");
  const synopsis = () => getState().manifest?.binder.find((node) => node.id === id)?.synopsis;
  // Until here no scene was at hand, which is why the notice came first; now the form takes its
  // place.
  await controller.select(id);
  controller.setNodeInfo(id, { synopsis: "a".repeat(990) });
  const answer = page.getByRole("textbox", { name: "¿Qué pierde si fracasa?" });
  await answer.fill("La voz.");
  await button("Agregar a la sinopsis").click();
  // 990 characters, one space and the 17 of "Arriesga: La voz." make 1008, which is 8 above a
  // limit of 1000.
  await expect.element(page.getByRole("alert")).toHaveTextContent("sobran 8 caracteres");
  expect(synopsis()).toHaveLength(990);

  await button("Retos").click();
  await button("Escena atascada").click();
  await expect.element(answer).toHaveValue("La voz.");
  // A shorter synopsis makes room, so the same answer now goes through without being typed again.
  controller.setNodeInfo(id, { synopsis: "Una libreta." });
  await button("Agregar a la sinopsis").click();
  expect(synopsis()).toBe("Una libreta. Arriesga: La voz.");
  await expect.element(answer).toHaveValue("");
});

test("what the author chose for a character is still there after a look elsewhere, until it becomes a ficha", async () => {
  const { controller, getState, idOf } = await openTool("Crear personaje");
  await controller.select(idOf("La libreta"));
  const value = (name: string) => page.getByRole("textbox", { name, exact: true });
  await value("Nombre").fill("Nerea Valdivieso");
  // Fixes a drawn value without typing, the other way for a slot to become chosen.
  await page.getByRole("checkbox", { name: "Fijar miedo" }).click();
  // The fear is drawn at random, so the test has to read it from the input to compare it later.
  const { value: fear } = value("Miedo").element() as HTMLInputElement;
  const lookElsewhere = async () => {
    await button("Retos").click();
    await button("Crear personaje").click();
  };
  await lookElsewhere();
  // Checks that the locks came back with the values: without them this draw would replace both.
  await button("Tirar lo que no está fijado").click();
  await expect.element(value("Nombre")).toHaveValue("Nerea Valdivieso");
  await expect.element(value("Miedo")).toHaveValue(fear);
  // The navigation entry has the same name, so the last match is the button of the tool.
  const create = page.getByRole("button", { name: "Crear personaje" }).last();
  await create.click();
  await expect.element(page.getByText("Listo: «Nerea Valdivieso»")).toBeVisible();
  // The button is disabled while the ficha is made, and the keyboard must not be lost over it.
  await expect.element(create).toHaveFocus();
  expect(getState().selectedId).toBe(idOf("La libreta")); // the scene that the author left to think of somebody
  await lookElsewhere();
  // The name stays on screen after creating, so it takes another mount to see that it is no longer
  // kept.
  await expect.element(value("Nombre")).not.toHaveValue("Nerea Valdivieso");
});

test("an idea that was kept shows above the older ones", async () => {
  const { controller } = await openTool("Retos");
  // Added before the inbox is opened, so it arrives by the load at mount, while the second one
  // comes through the form.
  await controller.addIdea("La primera");
  await button("Bandeja de ideas").click();
  await page.getByRole("textbox", { name: "Nueva idea" }).fill("La segunda,\ncon dos líneas");
  await button("Guardar idea").click();
  // The line break has become a space: an idea is stored as one line.
  await expect.element(page.getByText("La segunda, con dos líneas")).toBeVisible();
  // Narrowed by text, since other list items may be on the page. The order of the matches is their
  // order on screen.
  const ideas = page.getByRole("listitem").filter({ hasText: /La (primera|segunda)/ });
  expect(ideas.elements().map((item) => item.querySelector("p")?.textContent)).toEqual([
    "La segunda, con dos líneas",
    "La primera",
  ]);
});
