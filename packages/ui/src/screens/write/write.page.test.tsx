import { contentPlainText, docFrom, type LocalFolderStore } from "@marlevo/core";
import { saveBoxes } from "@marlevo/kit";
import { resizeWindow, show } from "@marlevo/kit/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { ReplaceDialog } from "../../components/replace/ReplaceDialog";
import { useReturnSpot } from "../../editor/returnSpot";
import { typeAtOnce } from "../../editor/typeAtOnce";
import { createMemoryHost } from "../../host/memoryHost";
import { goToManuscript } from "../../state/goToManuscript";
import { ProjectContext } from "../../state/useProject";
import { createInitialWorkspace, useWorkspace } from "../../state/workspace";
import { currentWriteEditor, requestWriteFocus } from "../../state/writeFocus";
import { lastWritingScene } from "../../state/writingPositions";
import { openText, startWriting, written } from "./startWriting.fixture";

beforeEach(() => {
  localStorage.clear();
  useWorkspace.setState(createInitialWorkspace());
});

const findField = () => page.getByRole("searchbox", { name: "Buscar en esta escena" });
const button = (name: string) => page.getByRole("button", { name, exact: true });
const keyboard = () => cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
const beginAccent = () => keyboard().send("Input.imeSetComposition", { text: "´", selectionStart: 1, selectionEnd: 1 });
const endAccent = (letter: string) => keyboard().send("Input.insertText", { text: letter });
const status = () => document.querySelector("footer")?.textContent;

test("the toolbar follows the caret, and the author goes on writing after using it", async () => {
  await startWriting({ Faro: ["El faro", "Nadie subía ya."] });
  await expect.element(button("Dividir en capítulos")).toBeDisabled();
  for (const keys of ["{ArrowDown}{Enter}", "{Escape}"]) {
    await page.getByRole("combobox", { name: "Estilo del párrafo" }).click();
    await userEvent.keyboard(keys);
    await expect.element(openText()).toHaveFocus();
  }
  await button("Cursiva").click();
  await userEvent.keyboard("¡");
  await expect.element(button("Cursiva")).toHaveAttribute("aria-pressed", "true");
  await userEvent.keyboard("{Control>}{End}{/Control}");
  await expect.element(button("Cursiva")).toHaveAttribute("aria-pressed", "false");
  await button("Separador de escena").click();
  await button("Insertar raya de diálogo").click();
  await userEvent.keyboard("Sube.");
  expect(written()).toEqual(["# ¡El faro", "Nadie subía ya.", "***", "—Sube.|"]);

  await page.getByRole("combobox", { name: "Estilo del párrafo" }).selectOptions("Título");
  await expect.element(button("Dividir en capítulos")).toBeEnabled();
  await button("Quitar estilos").click();
  await expect.element(button("Dividir en capítulos")).toBeDisabled();
});

test("whoever presses a button beside the text, changes a name or chooses from a list there, writes on", async () => {
  useWorkspace.setState({ inspectorOpen: true });
  await startWriting({ Faro: ["Uno"], Mar: ["Olas"] });
  await userEvent.keyboard("{End}");
  await page.getByRole("treeitem", { name: "Mar" }).hover();
  await button("Mover a la papelera: Mar").click();
  await userEvent.keyboard(" y");
  await button("Renombrar: Faro").click();
  await userEvent.keyboard("Sol{Enter} dos");
  await page.getByRole("combobox", { name: "Qué notas ver" }).click();
  await userEvent.keyboard("{ArrowDown}{Enter} y tres");
  await button("Formato del texto").click();
  await userEvent.keyboard("{Escape} y más");
  expect(written()).toEqual(["Uno y dos y tres y más|"]);
});

test("a key press inside a word changes its paragraph and nothing else on the screen", async () => {
  await startWriting({ "I/Faro": ["El faro"], "I/Mar": ["Olas"] });
  const changed: Node[] = [];
  const observer = new MutationObserver((changes) => changed.push(...changes.map(({ target }) => target)));
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] }); // a save between two letters would show in the status line
  try {
    await userEvent.keyboard("{End}a");
    await expect.poll(status).toContain("Cambios sin guardar…");
    observer.observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true });
    await userEvent.keyboard("bcd");
  } finally {
    observer.disconnect();
    vi.useRealTimers();
  }
  expect(changed.length).toBeGreaterThan(0);
  expect(changed.filter((node) => !openText().element().contains(node))).toEqual([]);
});

test("the line being written stays where it is while bars and columns come and go around it", async () => {
  const { controller } = await startWriting({ Faro: Array(60).fill("Nadie subía ya al faro. ".repeat(8)) });
  const lineTop = () => currentWriteEditor()?.view.coordsAtPos(currentWriteEditor()?.state.selection.head ?? 0).top;
  await userEvent.keyboard("{PageDown}{PageDown}{ArrowDown>9/}");
  const top = lineTop();
  const { toggleInspector, toggleImmersive } = useWorkspace.getState();
  for (const change of [
    toggleInspector,
    toggleImmersive,
    toggleImmersive,
    () => userEvent.keyboard("{Control>}l{/Control}"),
    () => userEvent.keyboard("{Escape}"),
    () => resizeWindow(1000, 900),
    () => controller.setWriting({ paragraph: { sizePt: 16, lineHeight: 2 } }),
    () => page.viewport(1440, 900),
  ]) {
    await new Promise((resolve) => requestIdleCallback(resolve)); // nobody changes the window in the same instant as the line
    await change();
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(lineTop()).toBeCloseTo(top ?? 0, -1);
  }
});

test("a line pressed at the edge of the view stays under the mouse", async () => {
  await startWriting({ Faro: Array(60).fill("Nadie subía ya al faro.") });
  await userEvent.keyboard("{PageDown}{PageDown}");
  const view = document.querySelector(".mlv-write__page");
  const { top = 0, bottom = 0 } = view?.getBoundingClientRect() ?? {};
  const scrolled = view?.scrollTop;
  for (const clientY of [top + 30, bottom - 30]) {
    const line = document.elementFromPoint(700, clientY);
    for (const type of ["mousedown", "mouseup"]) {
      line?.dispatchEvent(new MouseEvent(type, { clientX: 700, clientY, bubbles: true, cancelable: true, detail: 1 }));
    }
    expect(view?.scrollTop).toBe(scrolled);
  }
});

test.each([
  ["Ctrl with the key of the L, whatever it writes", { code: "KeyL", key: "λ", ctrlKey: true }, true],
  ["Ctrl and F", { code: "KeyF", key: "f", ctrlKey: true }, true],
  ["not with Shift, which leads back from a search", { code: "KeyL", key: "L", ctrlKey: true, shiftKey: true }, false],
  ["not with Alt", { code: "KeyL", key: "l", ctrlKey: true, altKey: true }, false],
])("find bar: %s", async (_case, press, opens) => {
  await startWriting({ Faro: ["El faro"] });
  openText()
    .element()
    .dispatchEvent(new KeyboardEvent("keydown", { ...press, bubbles: true, cancelable: true }));
  await expect.poll(() => findField().elements().length).toBe(opens ? 1 : 0);
});

test("the find bar starts with a short selection, and offers it again in the next scene", async () => {
  const { goTo } = await startWriting({ Faro: ["El faro", "dormido"], Mar: [`Faro ${"y mar ".repeat(13)}`] });
  await userEvent.keyboard("{ArrowRight}{ArrowRight}{ArrowRight}{Shift>}{End}{ArrowRight}{ArrowRight}{/Shift}");
  await userEvent.keyboard("{Control>}l{/Control}");
  await expect.element(findField()).toHaveValue("faro d");
  await userEvent.keyboard("Mar{Control>}l{/Control}");
  await expect.element(findField()).toHaveValue("Mar");

  await goTo("Mar");
  await expect.element(findField()).not.toBeInTheDocument();
  await userEvent.keyboard("{Control>}al{/Control}");
  await expect.element(findField()).toHaveValue("Mar");
});

test("a search that finds nothing, or comes back with its text, takes neither caret nor keyboard", async () => {
  const { controller, getState, goTo, idOf } = await startWriting({ Faro: ["Una tapia y hacía frío."], Mar: ["Olas"] });
  await userEvent.keyboard("{End}{Control>}l{/Control}");
  await userEvent.keyboard("taxi{Escape} Nevó.");
  expect(written()).toEqual(["Una tapia y hacía frío. Nevó.|"]);
  expect(useReturnSpot.getState().spot).toBeNull(); // or the next search would lead back before "Nevó."
  await userEvent.keyboard("{Control>}l{/Control}{Control>}a{/Control}tapia{Escape}¡");
  expect(written()).toEqual(["Una ¡|tapia y hacía frío. Nevó."]);

  await userEvent.keyboard("{Control>}l{/Control}");
  await userEvent.click(openText());
  await userEvent.keyboard("{Control>}{End}{/Control}");
  controller.glossary.openView();
  await expect.element(openText()).not.toBeInTheDocument();
  controller.glossary.closeView();
  await expect.element(findField()).toBeVisible();
  currentWriteEditor()?.view.focus();
  await userEvent.keyboard(" Fin.");
  expect(written()).toEqual(["Una ¡tapia y hacía frío. Nevó. Fin.|"]);

  await goTo("Mar");
  await userEvent.keyboard("{Control>}l{/Control}{Control>}a{/Control}taxi{Escape}");
  expect(lastWritingScene(getState().manifest?.id ?? "")).toBe(idOf("Faro")); // where a key leads back to
});

test("after a look at another scene the author can still undo and do again", async () => {
  const { goTo } = await startWriting({ Faro: ["Nadie."], Mar: ["Olas."] });
  await typeAtOnce("{End} Nunca.");
  for (const [keys, after] of [
    ["{Control>}z{/Control}", "Nadie. |"],
    ["{Control>}{Shift>}z{/Shift}{/Control}", "Nadie. Nunca.|"],
  ] as const) {
    await goTo("Mar");
    await goTo("Faro");
    await userEvent.keyboard(keys);
    expect(written()).toEqual([after]);
  }
});

test("each scene keeps its caret, also when the author leaves it at once", async () => {
  const { goTo, controller } = await startWriting({ Faro: ["Uno", "Dos"], Mar: ["Olas"] });
  await userEvent.keyboard("{Control>}{End}{/Control}{ArrowLeft}");
  await goTo("Mar");
  await userEvent.keyboard("{ArrowRight}");
  await goTo("Faro");
  expect(written()).toEqual(["Uno", "Do|s"]);
  await userEvent.keyboard("{ArrowLeft}");
  await controller.settle(); // as closing the project or the window does
  expect(Object.values(localStorage).join()).toContain('{"block":1,"offset":1,');
  await goTo("Mar");
  expect(written()).toEqual(["O|las"]);
});

test("what is typed after another scene was chosen goes into that one, however long it takes to open", async () => {
  const { controller, idOf, outside, savedTextOf } = await startWriting({ Faro: ["Uno"], Mar: ["Olas"], Sol: ["Luz"] });
  await userEvent.keyboard("{End}");
  const letMarCome = outside.holding("loadDocument");
  void controller.select(idOf("Mar"));
  await userEvent.keyboard("Ni ");
  void controller.settle(); // as before a book is compiled
  await openText().click();
  await userEvent.keyboard("las ");
  await page.getByRole("treeitem", { name: "Mar" }).click();
  await userEvent.keyboard("{Enter}que s");
  await beginAccent();
  letMarCome();
  await new Promise((secondKey) => setTimeout(secondKey, 200));
  await endAccent("é ");
  await expect.poll(written).toEqual(["Ni las que sé |Olas"]);
  await userEvent.keyboard("de ");

  const letSolCome = outside.holding("loadDocument");
  void controller.select(idOf("Sol"));
  await userEvent.keyboard("Ya ");
  void controller.select(idOf("Faro")); // and goes on before the other one was there
  await userEvent.keyboard(" y dos");
  letSolCome();
  await expect.poll(written).toEqual(["Uno y dos|"]);
  await controller.settle();
  expect(await Promise.all(["Faro", "Mar", "Sol"].map(savedTextOf))).toEqual([
    "Uno y dos",
    "Ni las que sé de Olas",
    "Ya Luz",
  ]);
});

type Desk = Awaited<ReturnType<typeof startWriting>>;
const changeFaro = ({ controller, idOf }: Desk) => controller.changeScene(idOf("Faro"), () => docFrom("Dos"));

test.each<[string, (desk: Desk, letMarCome: () => void) => unknown]>([
  ["the scene before gets another text", changeFaro],
  ["that other text is pressed", (desk) => changeFaro(desk).then(() => openText().click())],
  [
    "the author comes back from the outline with a key",
    ({ controller }) => {
      document.querySelector<HTMLElement>("[role=treeitem][tabindex='0']")?.focus();
      goToManuscript(controller);
    },
  ],
  [
    "a dialog is opened and closed",
    async ({ controller }, letMarCome) => {
      show(
        <ProjectContext value={controller}>
          <ReplaceDialog />
        </ProjectContext>,
      );
      await button("Buscar y reemplazar…").click();
      letMarCome();
      await expect.poll(written).toEqual(["Ni |Olas"]);
      await button("Cancelar").click();
    },
  ],
])("a sentence begun before its scene has opened goes on there when %s", async (_what, happen) => {
  const desk = await startWriting({ Faro: ["Uno"], Mar: ["Olas"] });
  const { controller, idOf, outside } = desk;
  const { promise, resolve: letMarCome } = Promise.withResolvers<void>();
  outside.before("loadDocument", (id) => id === idOf("Mar") && promise);
  requestWriteFocus();
  void controller.select(idOf("Mar"));
  await userEvent.keyboard("Ni ");
  await happen(desk, letMarCome);
  await userEvent.keyboard("las ");
  letMarCome();
  await expect.poll(written).toEqual(["Ni las |Olas"]);
});

test("whoever goes to the end of a scene before it has opened writes on there", async () => {
  const { controller, idOf, outside } = await startWriting({ Faro: ["Uno"], Mar: ["Olas", "Luz"] });
  const letMarCome = outside.holding("loadDocument");
  void controller.select(idOf("Mar"));
  await userEvent.keyboard("{Control>}{End}{/Control} y");
  letMarCome();
  await expect.poll(written).toEqual(["Olas", "Luz y|"]);
  await userEvent.keyboard(" sal");
  await expect.poll(written).toEqual(["Olas", "Luz y sal|"]);
});

test.each(["loadDocument", "saveDocument"] as const)(
  "what is typed for a scene gets to its place, though the author goes on and the disk refuses %s",
  async (operation) => {
    const { controller, goTo, idOf, outside, savedTextOf } = await startWriting({
      Faro: ["Uno"],
      Mar: ["Olas", "Luz"],
    });
    const letMarCome = outside.holding("loadDocument");
    void controller.select(idOf("Mar"));
    await userEvent.keyboard("{Control>}{End}{/Control} y");
    const mend = outside.failing(operation);
    void controller.select(idOf("Faro"));
    letMarCome();
    expect(await controller.settle()).toBe(false);
    mend();
    expect(await controller.settle()).toBe(true);
    expect(await savedTextOf("Mar")).toBe("Olas\nLuz y");
    await goTo("Mar");
    await userEvent.keyboard(" sal");
    await expect.poll(written).toEqual(["Olas", "Luz y sal|"]);
  },
);

test("what is typed for a scene that the disk does not give at once is there when it does", async () => {
  const { controller, idOf, outside } = await startWriting({ Faro: ["Uno"], Mar: ["Olas"] });
  const letFail = outside.holding("loadDocument");
  const mend = outside.failing("loadDocument");
  const keptFromCrash = () =>
    outside
      .callsOf("keepUnsaved")
      .at(-1)?.[0]
      .texts.map(({ written }) => contentPlainText(written));
  void controller.select(idOf("Mar"));
  await userEvent.keyboard("Ni las ");
  await expect.poll(keptFromCrash).toEqual(["Ni las "]);
  letFail();
  await expect.element(button("Volver a intentar")).toBeVisible();
  mend();
  await button("Volver a intentar").click();
  await expect.poll(written).toEqual(["Ni las |Olas"]);
  await controller.settle();
  expect(keptFromCrash()).toEqual([]);
});

test.each([
  ['-¿Quién? -dijo "ella".', ["—¿Quién? —dijo «ella».|Olas"]],
  ["Luz{Enter}{Enter}Sol{Enter}", ["Luz", "", "Sol", "|Olas"]],
  ["La uz {ArrowLeft}{ArrowLeft}{ArrowLeft}l", ["La l|uz Olas"]],
])("%s is the same before a scene has opened", async (keys, text) => {
  const { controller, idOf, outside } = await startWriting({ Faro: ["Uno"], Mar: ["Olas"] });
  const letMarCome = outside.holding("loadDocument");
  void controller.select(idOf("Mar"));
  await userEvent.keyboard(keys);
  letMarCome();
  await expect.poll(written).toEqual(text);
  await userEvent.keyboard("y");
  expect(written()?.join("\n")).toBe(text.join("\n").replace("|", "y|"));
});

test("whoever comes back before the other scene has opened writes on at once", async () => {
  const { controller, idOf, outside } = await startWriting({ Faro: ["Uno"], Mar: ["Olas"] });
  await userEvent.keyboard("{End}");
  const letThemCome = outside.holding("loadDocument");
  void controller.select(idOf("Mar"));
  await userEvent.keyboard("Ni las ");
  void controller.select(idOf("Faro"));
  await userEvent.keyboard(" y dos");
  expect(written()).toEqual(["Uno y dos|"]);
  letThemCome();
  await controller.settle();
  await userEvent.keyboard(" y tres");
  await expect.poll(written).toEqual(["Uno y dos y tres|"]);
});

test("a scene opened for the first time begins at its start", async () => {
  const long = Array(60).fill("Nadie subía ya al faro. ".repeat(8));
  const { controller, idOf } = await startWriting({ Faro: long, Mar: ["Olas", ...long] });
  await userEvent.keyboard("{Control>}{End}{/Control}");
  await controller.select(idOf("Mar"));
  await expect.element(page.getByText("Olas")).toBeInViewport();
});

test("a scene that this version cannot show, or the disk not give, says so and stays as it is", async () => {
  const { controller, outside, idOf, getState, savedTextOf } = await startWriting({ Uno: ["Uno"], Dos: ["Dos"] });
  const newer = { type: "doc", content: [{ type: "hologram", content: [{ type: "text", text: "Dos" }] }] } as const;
  const device = outside.otherDevice();
  await device.saveDocument({ ...(await device.loadDocument(idOf("Dos"))), content: newer }, 1);
  await controller.select(idOf("Dos"));
  await expect.element(page.getByText("no sabe mostrar")).toBeVisible();
  await expect.element(button("Negrita")).toBeDisabled();
  await userEvent.keyboard("x");
  await controller.settle();
  expect(await savedTextOf("Dos")).toBe("Dos");

  const mend = outside.failing("loadDocument");
  await controller.select(idOf("Uno"));
  mend();
  await button("Volver a intentar").click();
  await expect.element(openText()).toHaveTextContent("Uno");
  expect(getState().editing?.nodeId).toBe(idOf("Uno"));
});

test("a search result shows its place, and the keyboard stays in the search", async () => {
  const { controller, idOf } = await startWriting({ Faro: ["Uno"], Mar: ["Olas", "Una sirena"] });
  const search = page.getByRole("searchbox", { name: "Buscar en toda la saga" });
  await search.click();
  await controller.openOccurrence(idOf("Mar"), "SIRENA");
  await expect.element(page.getByText("sirena", { exact: true })).toHaveClass("mlv-find");
  expect(written()).toEqual(["Olas", "Una |sirena"]);
  await expect.element(search).toHaveFocus();
});

test("lines that look like titles get their styles in one step", async () => {
  const long = "Era una noche muy larga ".repeat(6);
  await startWriting({ Novela: ["Segunda parte", "Capítulo 1", "El faro", long, "Prólogo", long] });
  await button("Buscar títulos").click();
  await page.getByRole("combobox", { name: "Prólogo" }).selectOptions("No marcar");
  await button("Marcar 3 líneas").click();
  expect(written()).toMatchObject(["# |Segunda parte", "# Capítulo 1", "## El faro", long, "Prólogo", long]);
  openText().element().focus();
  await userEvent.keyboard("{Control>}z{/Control}");
  expect(written()).toMatchObject(["|Segunda parte", "Capítulo 1", "El faro", long, "Prólogo", long]);
});

test("a split says what it will do, and the author goes on in the chapter with the caret", async () => {
  const { controller, getState, outside, savedTextOf } = await startWriting({
    "Libro/Novela": ["Antes.", "# Uno", "a b", "# Dos"],
  });
  await userEvent.keyboard("{Control>}{End}{/Control}{ArrowUp}{End}");
  await button("Dividir en capítulos").click();
  const items = () =>
    page
      .getByRole("listitem")
      .elements()
      .map(({ textContent }) => textContent);
  expect(items()).toEqual(["Inicio (el texto antes del primer Título)1 palabra", "Uno3 palabras", "Dos1 palabra"]);

  const letGo = outside.holding("createSnapshot");
  await userEvent.keyboard("{Enter}");
  await expect.element(openText()).toHaveFocus();
  await userEvent.keyboard(" c");
  await beginAccent();
  letGo();
  await expect.poll(() => savedTextOf("Novela")).toBe("Antes.");
  await endAccent("ó");
  await expect.poll(written).toEqual(["# Uno", "a b có|"]);
  await userEvent.keyboard(" d");
  await controller.settle();
  expect(
    getState()
      .manifest?.binder.filter(({ kind }) => kind === "text")
      .map(({ title }) => title),
  ).toEqual(["Novela", "Uno", "Dos"]);
  expect(await savedTextOf("Uno")).toBe("Uno\na b có d");
});

test("work marks are set and taken away with the same colour", async () => {
  await startWriting({ Faro: ["El faro"] });
  await button("Marcar").click();
  await expect.element(button("Quitar marcas")).toBeDisabled();
  await button("Resaltar en verde").click();
  expect(currentWriteEditor()?.getHTML()).not.toContain("mark");
  openText().element().focus();
  await userEvent.keyboard("{Control>}a{/Control}");
  await button("Resaltar en amarillo").click();
  await button("Resaltar en verde").click();
  await expect.element(button("Resaltar en verde")).toHaveAttribute("aria-pressed", "true");
  expect(currentWriteEditor()?.getHTML()).toContain("mlv-work-hl--green");
  await button("Resaltar en verde").click();
  expect(currentWriteEditor()?.getHTML()).not.toContain("mark");
});

test("today's words count towards the goal, and start anew at midnight though nobody types", async () => {
  vi.useFakeTimers({ toFake: ["Date", "setInterval", "clearInterval"], now: new Date(2026, 2, 1, 23, 58) });
  try {
    const { controller } = await startWriting({ Faro: ["Uno"] });
    useWorkspace.getState().toggleInspector();
    const goal = page.getByRole("textbox", { name: "Palabras por día" });
    await goal.fill("1.500");
    await userEvent.keyboard("{Enter}");
    await expect.element(goal).toHaveValue("1500");
    await openText().click();
    await userEvent.keyboard("{End} dos tres");
    await expect.poll(status).toContain("Hoy 2 de 1.500");
    await expect.element(page.getByText("2 de 1.500 palabras (0 %)")).toBeVisible();
    vi.advanceTimersByTime(180_000);
    await expect.poll(status).toContain("Hoy 0 de 1.500");
    await userEvent.keyboard(" cuatro");
    await expect.poll(status).toContain("Hoy 1 de 1.500");
    await controller.settle();
  } finally {
    vi.useRealTimers();
  }
});

test("the author's settings change how the text looks", async () => {
  const { controller } = await startWriting({ Faro: ["Uno"] });
  controller.setWriting({ wordsPerPage: 275 });
  await button("Formato del texto").click();
  await page.getByRole("combobox", { name: "Tamaño" }).selectOptions("16 pt");
  await page.getByRole("combobox", { name: "Alineación" }).selectOptions("Izquierda");
  await expect.poll(() => getComputedStyle(openText().element()).fontSize).toBe("21.3333px");
  expect(getComputedStyle(openText().element()).textAlign).toBe("left");
  await expect.element(page.getByRole("combobox", { name: "Palabras por página" })).toHaveValue("275");
});

test.each([
  ["a note", "Texto de la nota", "{Control>}{Alt>}n{/Alt}{/Control}"],
  ["a bookmark", "Nombre del señalador", "{Control>}{Alt>}b{/Alt}{/Control}"],
  ["a word of the glossary", "Definición", ""],
])("%s that another computer deletes in mid-sentence is written on, and stays", async (_what, name, keys) => {
  let tell: (relPaths: readonly string[]) => void = () => {};
  const onTakenIn = (listener: typeof tell) => {
    tell = listener;
    return () => {};
  };
  const { controller, outside, getState } = await startWriting(
    { Faro: ["Nadie."] },
    { ...createMemoryHost(), onTakenIn },
  );
  const box = page.getByRole("textbox", { name, exact: true });
  if (keys) await userEvent.keyboard(keys);
  else {
    const sent = await controller.glossary.sendTerm("faro");
    controller.glossary.openView(sent?.entry.id);
    await box.click();
  }
  await expect.element(box).toHaveFocus();
  await userEvent.keyboard("{Control>}a{/Control}Sube");
  saveBoxes({ isClosing: false });
  await controller.settle();
  await deleteAll(outside.otherDevice());
  tell(["notes/", "bookmarks/", "glossary/"]);
  await controller.settle();
  await userEvent.keyboard(" Inés.");
  saveBoxes({ isClosing: false });
  await controller.settle();
  const { notes, bookmarks, glossary } = getState();
  const [left] = [...notes, ...bookmarks, ...glossary];
  expect(left?.deletedAt).toBeNull();
  expect(JSON.stringify(left)).toContain('"Sube Inés."');
});

async function deleteAll(disk: LocalFolderStore): Promise<void> {
  const deletedAt = new Date().toISOString();
  for (const note of await disk.listNotes()) await disk.saveNote({ ...note, deletedAt }, note.rev);
  for (const bookmark of await disk.listBookmarks()) await disk.saveBookmark({ ...bookmark, deletedAt }, bookmark.rev);
  for (const word of await disk.listGlossary()) await disk.saveGlossaryEntry({ ...word, deletedAt }, word.rev);
}
