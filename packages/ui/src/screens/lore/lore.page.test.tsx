import { Frame } from "@marlevo/kit";
import { show } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Novel } from "../../host/novel";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { createInitialWorkspace, useWorkspace } from "../../state/workspace";
import { LoreScreen } from "./LoreScreen";

beforeEach(() => {
  localStorage.clear();
  useWorkspace.setState({ ...createInitialWorkspace(), mode: "lore" });
});

const NOVEL: Novel = {
  "El pozo": ["Dragón, dragón, dragón."],
  "Biblia/Ángel": ["Guarda el faro."],
  "Biblia/Inés": ["Teme a un dragón."],
  "Biblia/Dragón rojo": ["Un dragón."],
};

async function openLore(section = "all") {
  const novel = await openNovel(NOVEL);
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
const entry = (name: string) => page.getByRole("navigation").getByRole("button", { name, exact: true });
const fichas = () => [...document.querySelectorAll("article")].map(({ ariaLabel }) => ariaLabel).join(", ");
const hits = () => [...document.querySelectorAll("strong")].map(({ parentElement }) => parentElement?.textContent);

test("fichas without a kind are sorted by keyboard, one after the other, until none is left", async () => {
  const { getState } = await openLore("unsorted");
  await expect.element(entry("Sin clasificar (3)")).toHaveAttribute("aria-current", "page");
  expect(fichas()).toBe("Ángel, Inés, Dragón rojo");
  await page.getByRole("combobox", { name: "Tipo de Ángel" }).selectOptions("Personaje");
  await expect.element(page.getByRole("combobox", { name: "Tipo de Inés" })).toHaveFocus();
  expect(fichas()).toBe("Inés, Dragón rojo");
  await page.getByRole("combobox", { name: "Tipo de Inés" }).selectOptions("Personaje");
  await page.getByRole("combobox", { name: "Tipo de Dragón rojo" }).selectOptions("Criatura");
  await expect.element(page.getByRole("heading", { level: 1 })).toHaveTextContent("Lore");
  await expect.element(button("Personajes 2")).toBeVisible();
  expect(getState().manifest?.binder.find(({ title }) => title === "Inés")?.loreKind).toBe("character");
});

test("a hidden or removed section shows the overview, and comes back by itself", async () => {
  const { controller } = await openLore("trees");
  const title = page.getByRole("heading", { level: 1 });
  await expect.element(title).toHaveTextContent("Árboles genealógicos");
  controller.lore.setHidden("trees", true);
  await expect.element(title).toHaveTextContent("Lore");
  controller.lore.showAll();
  await expect.element(title).toHaveTextContent("Árboles genealógicos");
});

test("the menu folds into a bar and stays so for the next project", async () => {
  await openLore();
  await button("« Ocultar el menú").click();
  expect(createInitialWorkspace().loreNavCollapsed).toBe(true);
  await button("Menú del Lore").click();
  await entry("Lugares").click();
  await expect.element(button("Menú del Lore")).toHaveFocus();
  await expect.element(page.getByRole("heading", { level: 1 })).toHaveTextContent("Lugares");
  await button("Mostrar el menú a la izquierda").click();
  await expect.element(entry("Lugares")).toHaveAttribute("aria-current", "page");
});

test("a kind is filtered without accents, exported whole, and gets new fichas", async () => {
  const { controller, getState, idOf } = await openLore("characters");
  for (const title of ["Ángel", "Inés"]) controller.setNodeInfo(idOf(title), { loreKind: "character" });
  await page.getByRole("searchbox").fill("angel ");
  expect(fichas()).toBe("Ángel");
  await button("Exportar a Word…").click();
  const sceneIds = [idOf("Ángel"), idOf("Inés")];
  expect(useWorkspace.getState().exportScope).toEqual({ label: "Personajes", title: "Personajes", sceneIds });
  await page.getByRole("searchbox").fill("x");
  await expect.element(page.getByText("Ninguna ficha coincide.")).toBeVisible();

  await button("+ Nueva ficha de personaje").click();
  await userEvent.keyboard("Tomás{Enter}");
  await expect.poll(() => useWorkspace.getState().mode).toBe("write");
  expect(getState().editing?.nodeId).toBe(idOf("Tomás"));
});

test("the search finds a name everywhere, and says that there is nothing only once it knows", async () => {
  const { controller, outside, getState, idOf } = await openLore();
  await controller.glossary.sendTerm("Dragones");
  const box = page.getByRole("searchbox");
  await expect.element(box).toHaveFocus();
  const answer = outside.holding("search");
  await userEvent.keyboard(" dragon");
  await expect.poll(hits).toEqual(["Dragón rojo ", "Dragones "]);
  answer();
  await expect.poll(hits).toEqual(["Dragón rojo ", "Inés aparece en el texto", "Dragones "]);
  expect(outside.callsOf("search")).toEqual([["dragon"]]);

  const release = outside.holding("search");
  await box.fill("unicornio");
  const nothing = page.getByText("No hay nada con eso en el Lore.");
  await expect.poll(() => outside.callsOf("search").length).toBe(2);
  expect(nothing.query()).toBeNull();
  release();
  await expect.element(nothing).toBeVisible();
  const works = outside.failing("search");
  await box.fill("sirena");
  await expect.element(page.getByText("No se pudo buscar.")).toBeVisible();
  works();

  await box.fill("dragon");
  await button("Inés aparece en el texto").click();
  await expect.poll(() => useWorkspace.getState().mode).toBe("write");
  expect(getState().editing?.nodeId).toBe(idOf("Inés"));
});

test("the author's own categories are made, refused, changed, ordered and removed", async () => {
  const { controller, getState, idOf } = await openLore("categories");
  const own = () => getState().manifest?.lore?.custom;
  const name = page.getByRole("textbox", { name: "Nombre (en plural)" });
  await name.fill(" Barcos ");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByText("Creada «Barcos»: ya está en el menú.")).toBeVisible();
  await name.fill("barcos");
  await button("Crear categoría").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Ya existe una categoría con ese nombre.");
  await expect.element(name).toHaveValue("barcos");
  expect(page.getByText("Creada «").query()).toBeNull();

  await button("Editar Barcos").click();
  await userEvent.keyboard("Naves{Enter}");
  await expect.element(button("Abrir BarcosNaves")).toBeVisible();
  await button("Subir BarcosNaves").click();
  await expect.element(page.getByRole("listitem").filter({ hasText: "Eventos" }).last()).toBeVisible();
  expect(getState().manifest?.lore?.order?.slice(-2)).toEqual([own()?.[0]?.id, "event"]);

  controller.setNodeInfo(idOf("Inés"), { loreKind: own()?.[0]?.id ?? "" });
  await page.getByRole("checkbox", { name: "Mostrar BarcosNaves en el menú" }).click();
  await expect.element(page.getByText("Está oculta, pero su ficha sigue")).toBeVisible();
  await button("Borrar BarcosNaves").click();
  await button("Sí, borrar la categoría").click();
  await expect.poll(own).toEqual([]);
  await expect.element(page.getByRole("region", { name: "Categorías" })).toHaveFocus();
});

test("categories go to another project as a text, also when the clipboard refuses it", async () => {
  const { controller, getState } = await openLore("categories");
  controller.lore.addCategory({ name: "Dioses" });
  const refuse = () => Promise.reject(new Error("No"));
  Object.defineProperty(navigator, "clipboard", { configurable: true, value: { writeText: refuse } });
  await button("Copiar mis categorías").click();
  const copy = page.getByRole("textbox", { name: "Texto de las categorías" });
  await expect.element(copy).toHaveFocus();
  await expect.element(page.getByText("Copia este texto (Ctrl+C)")).toBeVisible();
  Reflect.deleteProperty(navigator, "clipboard");

  const shared = (copy.element() as HTMLTextAreaElement).value;
  const paste = page.getByRole("textbox", { name: "Pega aquí" });
  await paste.fill("hola");
  await button("Traer categorías").click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Ese texto no es de categorías del Lore.");
  await expect.element(paste).toHaveValue("hola");
  await paste.fill(shared);
  await button("Traer categorías").click();
  await expect.element(page.getByText("Ya existían y no se repitieron: Dioses.")).toBeVisible();
  await expect.element(paste).toHaveValue("");
  expect(getState().manifest?.lore?.custom).toHaveLength(1);
});
