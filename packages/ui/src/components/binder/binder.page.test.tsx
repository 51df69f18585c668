/*
 * Runs the binder in a browser on a small novel and works it with keys and mouse as an author
 * would. openBinder opens the novel, unfolds some folders and shows the column; rows then reads
 * the drawn outline back as one line, which is compared with the order expected. What can't be
 * seen there, such as the open scene or a notice, is checked in the state of the controller. The
 * outlines build on the tree rows being drawn, so what lies in a closed folder is missing from
 * them.
 */
import { contentPlainText, EMPTY_DOCUMENT } from "@marlevo/core";
import { Columns, saveBoxes } from "@marlevo/kit";
import { show } from "@marlevo/kit/testing";
import { expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openWriting } from "../../editor/openWriting.fixture";
import type { Novel } from "../../host/novel";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { requestWriteFocus } from "../../state/writeFocus";
import { Binder } from "./Binder";

const NOVEL: Novel = { "I/a": ["Uno."], "I/b": ["Dos."], "II/c": ["Tres."], "Notas/n": ["Nota."] };

/**
 * Manuscrito shows its folders without being named here. Notas stays closed, which is why n is in
 * none of the outlines until it is thrown away.
 */
async function openBinder(novel = NOVEL, open = ["I", "II"]) {
  const opened = await openNovel(novel);
  for (const title of open) opened.controller.expand(opened.idOf(title));
  show(
    <ProjectContext value={opened.controller}>
      <div style={{ display: "flex", height: 600 }}>
        <Columns>
          <Binder />
        </Columns>
      </div>
    </ProjectContext>,
  );
  return opened;
}

/**
 * Exact, or "a" would also find "La llegada" and "Manuscrito".
 */
const row = (name: string) => page.getByRole("treeitem", { name, exact: true });

/** The rows as one line, with a dot for each level: "Manuscrito .I ..a" */
function rows(): string {
  const items = [...document.querySelectorAll('[role="treeitem"]')];
  // Levels count from 1, so a scene in a folder of Manuscrito has level 3 and gets two dots.
  return items.map((item) => ".".repeat(Number(item.ariaLevel) - 1) + item.ariaLabel).join(" ");
}

/**
 * The closed sections that end an outline. Papelera comes last, so whatever an open trash holds
 * can be written after it.
 */
const SECTIONS = "Biblia Notas Investigación Papelera";

test("with the keyboard alone: open, rename, move, throw away and bring back", async () => {
  const { getState, idOf } = await openBinder();
  await userEvent.keyboard("{Tab}{Tab}{Tab}{Tab}{ArrowUp}{ArrowDown}{ArrowDown}{Enter}");
  await expect.element(row("a")).toHaveFocus();
  expect(getState().editing?.nodeId).toBe(idOf("a"));

  // The spaces typed around the name are not kept.
  await userEvent.keyboard("{F2} La llegada {Enter}");
  await expect.element(row("La llegada")).toHaveFocus();
  // Escape drops "Otra". The first step down then takes the scene below b, and the second out of
  // I, to stand between the two folders.
  await userEvent.keyboard("{F2}Otra{Escape}{Alt>}{ArrowDown}{ArrowDown}{/Alt}");
  expect(rows()).toBe(`Manuscrito .I ..b .La llegada .II ..c ${SECTIONS}`);
  expect(getState().manifest?.binder.find(({ id }) => id === idOf("La llegada"))?.rev).toBe(4); // renamed once, moved twice

  await userEvent.keyboard("{Delete>3/}"); // a heavy finger throws away one scene, not three
  await expect.element(row("II")).toHaveFocus();
  // The scene that was open is the one thrown away.
  expect(getState().editing).toBeNull();
  // Closes II, goes to the trash, opens it and steps onto the scene. F2, Delete and Enter do
  // nothing to it there; Tab reaches its button, and Enter on that brings it back to where it was.
  // II stays closed, so c is missing below.
  await userEvent.keyboard("{ArrowLeft}{End}{ArrowRight}{ArrowDown}{F2}{Delete}{Enter}{Tab}{Enter}");
  expect(rows()).toBe(`Manuscrito .I ..b .La llegada .II ${SECTIONS}`);
});

test("a scene thrown away by mistake is told about, and opens again with the keys that take back everything else", async () => {
  const { controller, getState, idOf } = await openBinder();
  await controller.select(idOf("a"));
  row("a").element().focus();
  await userEvent.keyboard("{Delete}");
  expect(getState()).toMatchObject({ selectedId: null, notice: { key: "notice.trashed", values: { title: "a" } } });
  // Taking back the deletion also selects the scene again, and its text has to be read first,
  // hence the poll.
  await userEvent.keyboard("{Control>}z{/Control}");
  await expect.poll(() => getState().editing?.nodeId).toBe(idOf("a"));
  expect(getState().notice).toBeNull();
  expect(rows()).toBe(`Manuscrito .I ..a ..b .II ..c ${SECTIONS}`);
});

test("the outline has a way back of its own, which ends once there is writing again", async () => {
  const { controller, getState, idOf } = await openBinder();
  await controller.select(idOf("a"));
  row("a").element().focus();
  const before = rows();
  // Four steps in all: one name, two moves, one deletion.
  await userEvent.keyboard("{F2}La llegada{Enter}{Alt>}{ArrowDown}{ArrowDown}{/Alt}{Delete}");
  const after = rows();
  // Takes back the deletion and both moves, and leaves the name.
  await userEvent.keyboard("{Control>}zzz{/Control}");
  expect(rows()).toBe(`Manuscrito .I ..La llegada ..b .II ..c ${SECTIONS}`);
  // The first takes back the name, and the second finds nothing more. In the same way the five
  // below redo four steps.
  await userEvent.keyboard("{Control>}zz{/Control}");
  expect(rows()).toBe(before);
  await userEvent.keyboard("{Control>}yyyyy{/Control}");
  expect(rows()).toBe(after);

  await controller.select(idOf("b"));
  // Stands for typing in b, told with the loadKey of the document that is open. From then on
  // Ctrl+Z does not reach back into the outline, so the rows stay as they were.
  controller.documentChanged(getState().editing?.loadKey ?? 0, () => EMPTY_DOCUMENT, 1);
  await userEvent.keyboard("{Control>}z{/Control}");
  expect(rows()).toBe(after);
});

test("with the trash open too, the keyboard stays where things are thrown away and brought back", async () => {
  const { controller, idOf } = await openBinder();
  controller.trash(idOf("n"));
  controller.expand(idOf("Papelera"));
  row("a").element().focus();
  // After the first Delete the keyboard is on b, so the second throws that away and goes on to II,
  // not into the trash.
  await userEvent.keyboard("{Delete}{Delete}");
  await expect.element(row("II")).toHaveFocus();
  // The trash lists what was thrown away last first.
  expect(rows()).toBe(`Manuscrito .I .II ..c ${SECTIONS} .b .a .n`);
  // The last row is n. Brought back, it vanishes into the closed Notas, and the keyboard goes to
  // the row above it.
  await userEvent.keyboard("{End}{Tab}{Enter}");
  await expect.element(row("a")).toHaveFocus();
});

// The number is the height of the drop in a row of 40 px. 12 and 28 are shares of 0.3 and 0.7,
// before and after for a scene; 20 is the middle of a folder. 5 is 0.125, before the folder, and
// 36 is 0.9, which would be after it but turns into before its first scene. The section takes
// things inside even at 2.
test.each([
  ["the upper half of a scene: before it", "a", "c", 12, "Manuscrito .I ..b .II ..a ..c"],
  ["its lower half: after it", "a", "c", 28, "Manuscrito .I ..b .II ..c ..a"],
  ["the middle of a folder: inside, at the end", "a", "II", 20, "Manuscrito .I ..b .II ..c ..a"],
  ["the edge of a folder: beside it", "a", "II", 5, "Manuscrito .I ..b .a .II ..c"],
  ["the lower edge of an open folder: first in it", "c", "I", 36, "Manuscrito .I ..c ..a ..b .II"],
  ["a section: inside, at the end", "a", "Manuscrito", 2, "Manuscrito .I ..b .II ..c .a"],
  ["a folder takes its scenes along", "II", "I", 5, "Manuscrito .II ..c .I ..a ..b"],
])("dropped on %s", async (_rule, dragged, target, y, outline) => {
  await openBinder();
  await userEvent.click(row("b")); // so that the keyboard goes from row to row
  await userEvent.dragAndDrop(row(dragged), row(target), { targetPosition: { x: 100, y } });
  expect(rows()).toBe(`${outline} ${SECTIONS}`);
});

test("a row says how many lie beside it and in which state its scene is, though not all are drawn", async () => {
  const { controller, idOf } = await openBinder();
  controller.setNodeInfo(idOf("b"), { status: "borrador" });
  await expect.element(row("b")).toHaveAccessibleDescription("borrador");
  const { ariaPosInSet, ariaSetSize } = row("b").element();
  expect([ariaPosInSet, ariaSetSize]).toEqual(["2", "2"]);
});

test("what is dropped on the trash can only be brought back", async () => {
  const { getState } = await openBinder();
  await userEvent.dragAndDrop(row("I"), row("Papelera"));
  // The drop leaves the trash open. The folder stands in it as one row, without its scenes.
  expect(rows()).toBe(`Manuscrito .II ..c ${SECTIONS} .I`);
  // Neither of the two clicks selects it, and the double click does not start a new name.
  await userEvent.dblClick(row("I"));
  expect(getState()).toMatchObject({ selectedId: null, renamingId: null });
  await page.getByRole("button", { name: "Restaurar: I" }).click();
  expect(rows()).toBe(`Manuscrito .I ..a ..b .II ..c ${SECTIONS}`);
});

test("a new scene is named where it stands, also when its folder was closed", async () => {
  const { controller, getState, idOf } = await openBinder();
  await controller.select(idOf("b"));
  // Closes the folder and makes it the row at hand.
  await userEvent.click(row("I"));
  // Two clicks, but one scene: the second must neither add another nor take the keyboard out of
  // the name.
  await page.getByRole("button", { name: "+ Nueva escena" }).dblClick(); // as many do everywhere
  await userEvent.keyboard("El faro");
  // Leaving the field keeps the name. The same click closes II, so c is missing below, and as II
  // is a folder the new scene stays the open one.
  await userEvent.click(row("II"));
  expect(rows()).toBe(`Manuscrito .I ..a ..b ..El faro .II ${SECTIONS}`);
  expect(getState().editing?.nodeId).toBe(idOf("El faro"));
});

test("a name that is left for another row is kept, and the keyboard goes to that row", async () => {
  const { controller, idOf } = await openBinder();
  controller.startRename(idOf("a"));
  await userEvent.keyboard("El faro");
  await userEvent.click(row("b"));
  await expect.element(row("b")).toHaveFocus();
  // Strikes b, which has the keyboard, and not the scene just named.
  await userEvent.keyboard("{Delete}");
  expect(rows()).toBe(`Manuscrito .I ..El faro .II ..c ${SECTIONS}`);
});

test("a name that is saved half written can be written on, and Escape still refuses all of it", async () => {
  await openBinder();
  row("a").element().focus();
  await userEvent.keyboard("{F2}La lle");
  // Saves what stands in the field and leaves it open for more typing.
  saveBoxes({ isClosing: false });
  await expect.element(row("La lle")).toBeVisible();
  await userEvent.keyboard("gada");
  await expect.element(page.getByRole("textbox", { name: "Nuevo nombre" })).toHaveValue("La llegada");
  // The half name is already saved, so Escape has to rename the scene back to "a", the title from
  // when the field opened.
  await userEvent.keyboard("{Escape}");
  await expect.element(row("a")).toHaveFocus();
});

test("what is new goes where the author is: into the folder at hand, or beside the open scene", async () => {
  const { controller, idOf } = await openBinder(NOVEL, ["I"]);
  const add = async (button: string, title: string) => {
    await page.getByRole("button", { name: button }).click();
    await userEvent.keyboard(title);
  };
  await controller.select(idOf("a"));
  await userEvent.click(row("Manuscrito"));
  await add("+ Nueva carpeta", "III{Enter}");
  // Without Enter: pressing the next button leaves the field, and the name is kept. IV comes to
  // stand beside III, not in it, whereas the scene d goes into IV.
  await add("+ Nueva carpeta", "IV");
  await add("+ Nueva escena", "d{Enter}");
  await add("+ Nueva escena", "e{Enter}");
  // The trash is no place for anything new, so f goes beside the open scene, which is e.
  await userEvent.click(row("Papelera"));
  await add("+ Nueva escena", "f{Enter}");
  expect(rows()).toBe(`Manuscrito .I ..a ..b .II .III .IV ..d ..e ..f ${SECTIONS}`);
});

test("after its name, what the author types is the text of a new scene, however long the disk takes to read", async () => {
  const { controller, getState, host, idOf } = await openWriting(NOVEL);
  show(
    <ProjectContext value={controller}>
      <Binder />
    </ProjectContext>,
  );
  // A promise that never settles: if the new scene waited for the disk, the typing below would be
  // lost.
  vi.spyOn(host, "loadDocument").mockReturnValue(new Promise(() => {}));
  requestWriteFocus(); // by a scene whose text never showed
  await page.getByRole("button", { name: "+ Nueva escena" }).click();
  // The request left over from before must not pull the keyboard out of the name.
  await expect.element(page.getByRole("treeitem").getByRole("textbox")).toHaveFocus();
  await userEvent.keyboard("El faro{Enter}Nadie subía.");
  expect(getState().editing?.nodeId).toBe(idOf("El faro"));
  expect(contentPlainText(controller.currentContent() ?? EMPTY_DOCUMENT)).toBe("Nadie subía.");

  row("El faro").element().focus();
  // The scene is open already, so Enter puts the keyboard in its text, and the typing goes on at
  // the end.
  await userEvent.keyboard("{Enter} Nunca.");
  expect(contentPlainText(controller.currentContent() ?? EMPTY_DOCUMENT)).toBe("Nadie subía. Nunca.");
});

test("in a book of thousands of scenes only those in sight are drawn, and the keyboard reaches them all", async () => {
  const scenes = Array.from({ length: 3000 }, (_, number) => [`I/${number}`, [""]] as const);
  const { controller, idOf } = await openBinder(Object.fromEntries(scenes), ["I"]);
  await controller.select(idOf("2000"));
  await expect.element(row("2000")).toBeInViewport();
  row("2000").element().focus();
  // Moved from far down to the top of the folder. The undo and redo below take it there and back
  // across thousands of rows, and the view has to follow.
  controller.move(idOf("2000"), idOf("I"), 0);
  await userEvent.keyboard("{Control>}zy{/Control}");
  await expect.element(row("2000")).toBeInViewport(); // wherever a step has taken it
  await userEvent.keyboard("{Home}");
  await expect.element(row("Manuscrito")).toBeInViewport();
  // Hides the outline, and Escape brings it back. The selection has not changed meanwhile, so
  // nothing is scrolled to.
  await page.getByRole("searchbox").fill("x");
  await userEvent.keyboard("{Escape}");
  await expect.element(row("Manuscrito")).toBeInViewport(); // and not the open scene again
  row("Manuscrito").element().focus();
  // From Papelera two rows up, past Investigación.
  await userEvent.keyboard("{End}{ArrowUp}{ArrowUp}");
  await expect.element(row("Notas")).toHaveFocus();
  // A height of 600 px holds about 15 rows of 40, with 10 spare ones on either side and the few
  // that are held.
  expect(document.querySelectorAll('[role="treeitem"]').length).toBeLessThan(60);
});

test("what is searched takes the place of the outline, and Enter opens the first scene found", async () => {
  const { getState, idOf } = await openBinder({ ...NOVEL, "II/d": ["La <b>campana</b> de la campana."] });
  const search = page.getByRole("searchbox");
  await search.fill("campana");
  // The name is made of the title, the path and the number of hits; the word stands in the text
  // twice.
  const result = page.getByRole("button", { name: /^d Manuscrito › II · 2 coincidencias/ });
  // The tags are part of what was written and have to show as plain text.
  await expect.element(result).toHaveTextContent("La <b>campana</b> de");
  // The tree is still mounted, but what is hidden has no role to be found by.
  await expect.element(page.getByRole("tree")).not.toBeInTheDocument();

  await userEvent.keyboard("{Enter}");
  await expect.poll(() => getState().find).toMatchObject({ nodeId: idOf("d"), query: "campana" });
  await expect.element(result).toHaveAttribute("aria-current");
  await userEvent.keyboard("{Escape}");
  await expect.element(search).toHaveValue("");
  expect(rows()).toBe(`Manuscrito .I ..a ..b .II ..c ..d ${SECTIONS}`);
});
