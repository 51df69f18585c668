import type { Board } from "@marlevo/core";
import { resizeWindow, show } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { StoreApi } from "zustand";
import type { Novel } from "../../host/novel";
import { useNavigation } from "../../state/navigation";
import { openNovel } from "../../state/openNovel.fixture";
import type { ProjectState } from "../../state/projectState";
import { DEFAULT_BINDINGS, useShortcuts } from "../../state/shortcuts";
import { ProjectContext } from "../../state/useProject";
import { createInitialWorkspace, useWorkspace } from "../../state/workspace";
import { ProjectScreens } from "./ProjectScreens";

beforeEach(() => {
  localStorage.clear();
  useWorkspace.setState(createInitialWorkspace());
  useShortcuts.setState({ bindings: DEFAULT_BINDINGS, helpOpen: false });
});

async function openProject(texts?: Novel) {
  const novel = await openNovel(texts);
  show(
    <ProjectContext value={novel.controller}>
      <ProjectScreens />
    </ProjectContext>,
  );
  return novel;
}

/** "AltGr+KeyE €" is the key E of the keyboard, held with AltGr, writing a euro sign. Some systems report AltGr as Ctrl with Alt. */
function press(keys: string): void {
  const [held = "", key = ""] = keys.split(" ");
  const [code = "", ...modifiers] = held.split("+").reverse();
  const holds = (name: string) => modifiers.includes(name);
  document.body.dispatchEvent(
    new KeyboardEvent("keydown", {
      code,
      key,
      altKey: holds("Alt") || holds("AltGr"),
      ctrlKey: holds("Ctrl") || holds("AltGr"),
      shiftKey: holds("Shift"),
      modifierAltGraph: holds("AltGr"),
      bubbles: true,
      cancelable: true,
    }),
  );
}

test.each([
  ["Alt+Digit1 1", { mode: "lore", loreSection: "characters" }],
  ["Alt+Shift+Digit9 )", { mode: "lore", loreSection: "all" }],
  ["Ctrl+Alt+KeyJ j", { ideaOpen: true }],
  ["Ctrl+Alt+KeyM µ", { mapSwitcherOpen: true }],
  ["Ctrl+Alt+KeyI i", { inspectorOpen: true }],
  ["Alt+Numpad1 1", {}],
  ["AltGr+Digit1 |", {}],
  ["AltGr+KeyM µ", {}],
  ["Ctrl+Alt+Digit1 1", {}],
  ["Alt+Digit0 0", {}],
])("%s changes %j and nothing else", async (keys, changes) => {
  await openProject();
  const before = useWorkspace.getState();
  press(keys);
  expect(useWorkspace.getState()).toEqual({ ...before, ...changes });
});

test("a screen that cannot show something of the project leaves all the others, and the way home", async () => {
  const { controller } = await openProject();
  const { setState } = controller.store as StoreApi<ProjectState>;
  setState({ boards: [null as unknown as Board] });
  await page.getByRole("button", { name: "Mapas" }).click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("Esta pantalla no se puede mostrar");
  await page.getByRole("button", { name: "Escribir" }).click();
  await expect.element(page.getByRole("tree")).toBeVisible();

  await page.getByRole("button", { name: "Mapas" }).click();
  setState({ boards: [] });
  await page.getByRole("button", { name: "Volver a mostrarla" }).click();
  await expect.element(page.getByRole("alert")).not.toBeInTheDocument();
});

test("Escape does one thing at a time: closes what is open, then leads back to writing", async () => {
  await openProject();
  await userEvent.keyboard("{Alt>}1+{/Alt}");
  await expect.element(page.getByRole("dialog", { name: "Atajos de teclado" })).toBeVisible();

  await userEvent.keyboard("{Escape}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(useWorkspace.getState().mode).toBe("lore");

  await userEvent.keyboard("{Control>}{Alt>}p{/Alt}{/Control}");
  await expect.element(page.getByRole("banner")).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");
  expect(useWorkspace.getState()).toMatchObject({ immersive: false, mode: "lore" });

  await userEvent.keyboard("{Escape}");
  expect(useWorkspace.getState().mode).toBe("write");
});

test("the button of a screen leads the keyboard there, pressed by the mouse or by a key", async () => {
  const { controller, idOf } = await openProject({ "I/Ida": ["uno"] });
  await controller.select(idOf("Ida"));
  const presses = [
    (button: HTMLElement) => userEvent.click(button),
    (button: HTMLElement) => {
      button.focus();
      return userEvent.keyboard("{Enter}");
    },
  ];
  for (const press of presses) {
    for (const [name, place] of [
      ["Corcho", "Corcho"],
      ["Maquetar", "Libros para maquetar"],
      ["Escribir", "Texto de la escena"],
    ] as const) {
      await press(page.getByRole("button", { name, exact: true }).element() as HTMLElement);
      await expect.poll(() => document.activeElement?.ariaLabel).toBe(place);
    }
  }
});

test("in a narrow window the name of a screen, typed on the closed list, doesn't end up in the text", async () => {
  await resizeWindow(480, 600);
  const { controller, idOf } = await openProject({ "I/Ida": ["uno"] });
  await controller.select(idOf("Ida"));
  useWorkspace.setState({ mode: "corkboard" });
  const modes = page.getByRole("combobox", { name: "Modos de trabajo" });
  (modes.element() as HTMLElement).focus();
  await userEvent.keyboard("escribir");
  await expect.element(modes).toHaveFocus();
  await expect.element(modes).toHaveValue("corkboard");
});

test("no key leads to another screen behind a dialog that belongs to this one", async () => {
  await openProject();
  await userEvent.keyboard("{Alt>}1{/Alt}");
  await page.getByRole("button", { name: "+ Nueva ficha de personaje" }).click();
  await userEvent.keyboard("Inés{Alt>}4{ArrowLeft}{/Alt}");
  await expect.element(page.getByRole("textbox", { name: "Nombre" })).toHaveValue("Inés");
  expect(useWorkspace.getState()).toMatchObject({ mode: "lore", loreSection: "characters" });
});

test("only a box that has the keyboard keeps Escape from leading back to writing", async () => {
  const { controller, idOf, getState } = await openProject({ Faro: ["Nadie."], "Biblia/Inés": ["## Miedos", "Caer."] });
  const text = page.getByRole("textbox", { name: "Texto de la escena" });
  await controller.select(idOf("Faro"));
  await text.click();
  await userEvent.keyboard("Hoy ");
  const fields = { 2: "Buscar en el glosario", 9: "Buscar en todo el Lore" };
  for (const [key, field] of Object.entries(fields)) {
    await userEvent.keyboard(`{Alt>}${key}{/Alt}`);
    await expect.element(page.getByRole("searchbox", { name: field })).toHaveFocus();
    await userEvent.keyboard("{Escape}");
    await expect.element(text).toHaveFocus();
  }
  controller.setNodeInfo(idOf("Inés"), { loreKind: "character" });
  await controller.select(idOf("Inés"));
  await page.getByRole("textbox", { name: "Miedos" }).click();
  await userEvent.keyboard("{Escape}");
  await expect.element(text).toHaveFocus();

  await userEvent.keyboard("{Control>}{Alt>}n{/Alt}{/Control}");
  await expect.element(page.getByRole("textbox", { name: "Texto de la nota" })).toHaveFocus();
  await text.click();
  await userEvent.keyboard("{Control>}{Alt>}p{/Alt}{/Control}{Escape}");
  expect(useWorkspace.getState().immersive).toBe(false);
  expect(getState().openNoteId).not.toBeNull();
  page.getByRole("textbox", { name: "Texto de la nota" }).element().focus();
  await userEvent.keyboard("{Escape}");
  expect(getState().openNoteId).toBeNull();
});

test("the header names as many of the folders above the scene as it has room for", async () => {
  const { controller, idOf } = await openProject();
  await controller.select(idOf("La libreta"));
  await expect.element(page.getByRole("navigation", { name: "Ubicación" })).toHaveTextContent("La libreta");
  const path = document.querySelector<HTMLElement>('[aria-label="Ubicación"]');
  const titlesIn = (width: number) => {
    path?.style.setProperty("flex", `0 0 ${width}px`);
    const { bottom = 0 } = path?.getBoundingClientRect() ?? {};
    const titles = [...(path?.querySelectorAll("li") ?? [])];
    return titles.filter((title) => title.getBoundingClientRect().top < bottom).map(({ textContent }) => textContent);
  };
  expect(titlesIn(400)).toEqual(["El faro", "Manuscrito", "La llegada", "La libreta"]);
  expect(titlesIn(310)).toEqual(["Manuscrito", "La llegada", "La libreta"]);
  expect(titlesIn(60)).toEqual(["La libreta"]);
});

test("the text takes the keyboard from a panel that is hidden, and from a notice that is closed", async () => {
  const { controller, idOf } = await openProject();
  await controller.select(idOf("La libreta"));
  const text = page.getByRole("textbox", { name: "Texto de la escena" });
  await page.getByRole("treeitem", { name: "Manuscrito" }).click();
  await userEvent.keyboard("{Control>}{Alt>}p{/Alt}{/Control}");
  await expect.element(text).toHaveFocus();
  await page.getByRole("button", { name: "Salir del modo inmersivo" }).click();
  await expect.element(text).toHaveFocus();

  await userEvent.keyboard("{Control>}{Alt>}i{/Alt}{/Control}");
  page.getByRole("textbox", { name: "Palabras por día" }).element().focus();
  await userEvent.keyboard("{Control>}{Alt>}i{/Alt}{/Control}");
  await expect.element(text).toHaveFocus();

  controller.requestSplit();
  await expect.element(page.getByRole("button", { name: "Cerrar aviso" })).toBeVisible();
  page.getByRole("button", { name: "Cerrar aviso" }).element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.element(text).toHaveFocus();

  await controller.trash(idOf("La libreta"));
  page.getByRole("button", { name: "Cerrar aviso" }).element().focus();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => document.activeElement?.role).toBe("treeitem"); // where the next text is chosen
});

test("with room for one column, the outline and the scene's panel cover the text only while they are used", async () => {
  await resizeWindow(480, 300);
  await openProject({ Faro: ["Nadie subía."], Puerto: ["Olía a sal."] });
  const text = page.getByRole("textbox", { name: "Texto de la escena" });
  const outline = page.getByRole("tree");
  const panel = page.getByRole("complementary", { name: "Escena" });
  const columns = document.querySelector("main");
  await userEvent.click(page.getByRole("treeitem", { name: "Faro" }));
  await expect.element(text).toHaveFocus();
  await expect.element(outline).not.toBeInTheDocument();
  expect(columns?.scrollWidth).toBe(480);

  press("Ctrl+Alt+KeyI i");
  await expect.element(panel).toHaveFocus(); // and not the text below it
  await userEvent.keyboard("{Escape}");
  await expect.element(text).toHaveFocus();
  await expect.element(panel).not.toBeInTheDocument();

  await userEvent.click(page.getByRole("button", { name: "Estructura de la saga" }));
  await expect.element(page.getByRole("treeitem", { name: "Faro" })).toHaveFocus();
  await userEvent.keyboard("{ArrowDown}{Enter}");
  await expect.element(text).toHaveFocus();
  await expect.element(text).toHaveTextContent("Olía a sal.");

  await userEvent.click(page.getByRole("button", { name: "Estructura de la saga" }));
  await userEvent.click(page.getByRole("button", { name: "+ Nueva escena" }));
  await userEvent.keyboard("Isla{Enter}");
  await expect.element(text).toHaveFocus();
  await expect.element(text).toHaveTextContent("");
});

test("what comes in the place of a text takes the keyboard, and «Escribir» leads back", async () => {
  const { controller, idOf } = await openProject();
  await controller.select(idOf("La libreta"));
  const text = page.getByRole("textbox", { name: "Texto de la escena" });
  await userEvent.click(text);
  await userEvent.keyboard("{Alt>}2{/Alt}");
  await expect.element(page.getByRole("searchbox", { name: "Buscar en el glosario" })).toHaveFocus();
  await userEvent.keyboard("{Alt>}1{/Alt}");
  await expect.element(page.getByRole("region", { name: "Personajes" })).toHaveFocus();
  await userEvent.keyboard("{Alt>}2{/Alt}");
  await page.getByRole("button", { name: "Volver al texto" }).click();
  await expect.element(text).toHaveFocus();
  await userEvent.keyboard("{Alt>}2{/Alt}");
  await page.getByRole("button", { name: "Escribir" }).click();
  await expect.element(text).toHaveFocus();
  await page.getByRole("button", { name: "Corcho" }).click();
  await userEvent.keyboard("{Alt>}{ArrowLeft}{/Alt}");
  await expect.element(text).toHaveFocus();
  await userEvent.keyboard("{Alt>}9{/Alt}");
  await expect.element(page.getByRole("searchbox", { name: "Buscar en todo el Lore" })).toHaveFocus();
});

test("back and forward lead through the places, also while a scene loads slowly", async () => {
  const { controller, outside, idOf } = await openProject();
  const places = () => useNavigation.getState().history.places.map(({ view, id }) => id ?? view);
  const crumbs = page.getByRole("navigation", { name: "Ubicación" });
  const [first, second] = [idOf("La libreta"), idOf("Marea baja")];

  await controller.select(first);
  await expect.poll(places).toEqual([first]);
  await controller.select(second);
  await expect.poll(places).toEqual([first, second]);
  await page.getByRole("button", { name: "Mapas" }).click();
  await expect.poll(places).toEqual([first, second, "maps"]);

  const release = outside.holding("loadDocument");
  await userEvent.keyboard("{Alt>}{ArrowLeft}{ArrowLeft}{/Alt}");
  await expect.element(crumbs).toHaveTextContent(/La libreta$/);
  await new Promise((resolve) => setTimeout(resolve, 150));
  release();
  await page.getByRole("button", { name: "Adelante" }).click();
  await expect.element(crumbs).toHaveTextContent(/Marea baja$/);
  expect(places()).toEqual([first, second, "maps"]);

  await page.getByRole("treeitem", { name: "La libreta" }).click(); // which leaves the keyboard there
  await expect.element(crumbs).toHaveTextContent(/La libreta$/);
  await userEvent.keyboard("{Alt>}{ArrowLeft}{/Alt}");
  await expect.element(crumbs).toHaveTextContent(/Marea baja$/);
});

test("an idea is filed without leaving the place, and stays in its box while it cannot be saved", async () => {
  const { controller, outside, idOf } = await openProject();
  const box = page.getByRole("dialog", { name: "Capturar una idea" });
  const opener = page.getByRole("button", { name: "Atajos" });
  opener.element().focus();
  const ideaKey = "{Control>}{Alt>}j{/Alt}{/Control}";
  await userEvent.keyboard(`${ideaKey}La campana la fundió{Escape}`);
  await expect.element(box).not.toBeInTheDocument();
  await userEvent.keyboard(`${ideaKey} su madre.`);

  const mend = outside.failing("saveDocument");
  await userEvent.keyboard("{Control>}{Enter}{/Control}");
  await expect.element(box.getByRole("alert")).toHaveTextContent("No se pudo guardar la idea.");
  expect(await outside.closeWindow()).toBe("unsaved");
  mend();
  expect(await outside.closeWindow()).toBe("saved"); // in the middle of an idea
  await expect.element(box).not.toBeInTheDocument();
  expect(await controller.loadIdeas()).toEqual([expect.stringContaining("La campana la fundió su madre.")]);
  await expect.element(opener).toHaveFocus();

  outside.staysOpen();
  await controller.select(idOf("Bandeja de ideas"));
  const text = page.getByRole("textbox", { name: "Texto de la escena" });
  text.element().focus();
  const letGo = outside.holding("saveDocument");
  await userEvent.keyboard("{Control>}{Alt>}j{/Alt}{/Control}Y la oyó sonar.{Control>}{Enter}{/Control}");
  await expect.element(text).toHaveFocus(); // before the disk has it
  letGo();
  await expect.element(text).toHaveTextContent("Y la oyó sonar.");
  await expect.element(text).toHaveFocus(); // in another editor than before: the open scene got a new text
});

test("what is taken back in one field leaves the scene and the other fields alone", async () => {
  const { controller, idOf } = await openProject();
  useWorkspace.setState({ inspectorOpen: true });
  await controller.select(idOf("La libreta"));
  const text = page.getByRole("textbox", { name: "Texto de la escena" });
  const synopsis = page.getByRole("textbox", { name: "Sinopsis" });
  const search = page.getByRole("searchbox", { name: "Buscar en toda la saga" });
  await expect.element(text).toBeVisible();
  text.element().focus();
  await userEvent.keyboard("Nadie subía ya.");
  search.element().focus();
  await userEvent.keyboard("{Control>}zz{/Control}");
  await expect.element(text).toHaveTextContent("Nadie subía ya.");

  synopsis.element().focus();
  await userEvent.keyboard("Inés llega.");
  search.element().focus();
  await userEvent.keyboard("faro{Control>}zzzzzz{/Control}");
  await expect.element(search).toHaveValue("");
  await expect.element(search).toHaveFocus();
  page.getByRole("button", { name: "Corcho" }).element().focus();
  await userEvent.keyboard("{Control>}z{/Control}");
  await expect.element(synopsis).toHaveValue("Inés llega.");
});

test("files dropped on the text or on the scenes find no place, and the author hears where they come in", async () => {
  const { controller, getState, idOf } = await openProject();
  await controller.select(idOf("La libreta"));
  const text = page.getByRole("textbox", { name: "Texto de la escena" });
  await expect.element(text).toBeVisible();
  const dataTransfer = new DataTransfer();
  dataTransfer.items.add(new File(["Nadie subía."], "novela.txt"));
  for (const place of [text, page.getByRole("treeitem", { name: "La libreta" })]) {
    controller.dismissNotice();
    for (const type of ["dragenter", "dragover", "drop"]) {
      const { x, y } = place.element().getBoundingClientRect();
      const event = new DragEvent(type, {
        dataTransfer,
        bubbles: true,
        cancelable: true,
        clientX: x + 9,
        clientY: y + 9,
      });
      (place.element().firstElementChild ?? place.element()).dispatchEvent(event);
      expect(document.querySelector(".mlv-drop-line")).toBeNull();
    }
    expect(getState().notice).toMatchObject({ key: "notice.strayFiles" });
  }
});

test("pictures pasted into a text stay out, and the author hears where they come in", async () => {
  const { controller, getState, idOf } = await openProject();
  await controller.select(idOf("La libreta"));
  const text = page.getByRole("textbox", { name: "Texto de la escena" });
  await expect.element(text).toBeVisible();
  const paste = (html: string) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData("text/html", html);
    text.element().dispatchEvent(new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true }));
  };
  paste("<p>Nadie subía.</p>");
  expect(getState().notice).toBeNull();
  paste('<p>Al faro.<img src="faro.png"></p>');
  expect(getState().notice).toMatchObject({ key: "notice.strayPictures" });
  await expect.element(text).toHaveTextContent("Al faro.");
});

test("a name half typed when the window closes is kept", async () => {
  const { controller, outside, idOf } = await openProject();
  const id = idOf("La libreta");
  controller.expand(idOf("La llegada"));
  controller.startRename(id);
  await expect.element(page.getByRole("treeitem").getByRole("textbox")).toHaveFocus();
  await userEvent.keyboard("La libreta de m");
  expect(await outside.closeWindow()).toBe("saved");
  expect((await outside.otherDevice().getManifest()).binder.find((node) => node.id === id)?.title).toBe(
    "La libreta de m",
  );
});

test("a name and a goal half typed when a key leads to another screen are kept", async () => {
  const { controller, getState, idOf } = await openProject();
  const id = idOf("La llegada");
  controller.startRename(id);
  await expect.element(page.getByRole("treeitem").getByRole("textbox")).toHaveFocus();
  await userEvent.keyboard("La partida{Alt>}1{/Alt}");
  expect(getState().manifest?.binder.find((node) => node.id === id)?.title).toBe("La partida");

  useWorkspace.setState({ mode: "write", inspectorOpen: true });
  await page.getByRole("textbox", { name: "Palabras por día" }).fill("1.500");
  await userEvent.keyboard("{Alt>}1{/Alt}");
  expect(getState().manifest?.goals?.dailyWords).toBe(1500);
});

test("a key given to another place leaves its old one, and the keyboard stays in the row", async () => {
  await openProject();
  await page.getByRole("button", { name: "Atajos" }).click();
  await page.getByRole("textbox", { name: "Tecla de «Objetos»" }).fill("1");
  const assigned = page.getByRole("list", { name: "Atajos asignados" });
  await expect.element(assigned.getByRole("textbox", { name: "Tecla de «Objetos»" })).toHaveFocus();
  await expect.element(assigned.getByRole("textbox", { name: "Tecla de «Personajes»" })).not.toBeInTheDocument();
});

test("the map switcher finds maps without accents, the latest first", async () => {
  const { controller } = await openProject();
  for (const name of ["Ávila", "Avellaneda", "Ur"]) await controller.boards.create("sketch", name, {});
  const open = () => userEvent.keyboard("{Control>}{Alt>}m{/Alt}{/Control}");
  await open();
  await userEvent.keyboard("ÁV{Enter}");
  expect(useWorkspace.getState().mode).toBe("maps");
  await open();
  await expect.element(page.getByRole("list", { name: "En los que trabajo" })).toHaveTextContent(/^Avellaneda/);
  await expect.element(page.getByRole("list", { name: "Todos los mapas" })).toHaveTextContent(/^Ávila.*Ur/);
  await userEvent.keyboard("{Control>}{Alt>}e{/Alt}{/Control}");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  expect(useWorkspace.getState().mode).toBe("write");
});
