/*
 * Runs the whole corkboard in a real browser over an opened novel and checks both what is on the
 * screen and what the project holds. Changes are made by mouse and keyboard, or through the
 * controller where they are to come from outside the screen. The last two tests also save from a
 * second device and look at how its changes meet the text being typed. Texts are looked up in
 * Spanish, as the screen shows them.
 */
import { findNode, setNodeInfo, trashNode } from "@marlevo/core";
import { Frame } from "@marlevo/kit";
import { resizeWindow, show } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { Novel } from "../../host/novel";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { createInitialWorkspace, useWorkspace } from "../../state/workspace";
import { CorkboardScreen } from "./CorkboardScreen";

// The workspace store outlives a test, so folder, view and mode would otherwise carry over into
// the next one.
beforeEach(() => useWorkspace.setState({ ...createInitialWorkspace(), mode: "corkboard" }));

const NOVEL: Novel = { "I/a": ["Uno."], b: ["Dos palabras."], c: ["Tres."], d: ["Cuatro."] };

/**
 * The screen and the test share one controller, so what a test changes through it shows up on the
 * cards.
 */
async function openCorkboard(novel = NOVEL) {
  const opened = await openNovel(novel);
  show(
    <ProjectContext value={opened.controller}>
      <Frame>
        <CorkboardScreen />
      </Frame>
    </ProjectContext>,
  );
  return {
    ...opened,
    // Looks into the current state at every call, so it can be polled and does not hold on to an
    // old node.
    infoOf: (title: string) => opened.getState().manifest?.binder.find((node) => node.title === title),
  };
}

const card = (title: string) => page.getByRole("article", { name: title, exact: true });
const button = (name: string) => page.getByRole("button", { name, exact: true });
/**
 * Takes the first paragraph of each card, which is the line with its kind and number.
 */
const kinds = () => [...document.querySelectorAll("article")].map((each) => each.querySelector("p")?.textContent);
/**
 * The titles in the order of the page, joined by spaces, so one comparison covers both which cards
 * are shown and how they are ordered.
 */
const cards = () => [...document.querySelectorAll("article")].map((each) => each.ariaLabel).join(" ");

test("cards are put in order by dragging, and by key also past hidden ones, with the keyboard on the card", async () => {
  const { controller, idOf } = await openCorkboard();
  // The folder takes up place 1, so the first scene is number 2.
  expect(kinds()).toEqual(["Carpeta", "Escena 2", "Escena 3", "Escena 4"]);
  await userEvent.dragAndDrop(card("d"), card("I"), { targetPosition: { x: 250, y: 60 } });
  expect(cards()).toBe("I d b c");
  await userEvent.dragAndDrop(card("I"), card("b"), { targetPosition: { x: 20, y: 60 } });
  expect(cards()).toBe("d I b c");

  card("I").element().focus();
  await userEvent.keyboard("{Alt>}{ArrowRight}{ArrowRight}{ArrowRight}{/Alt}");
  expect(cards()).toBe("d b c I");
  await expect.element(card("I")).toHaveFocus();
  // The first such button belongs to d, which leads the row, since the folder's button has another
  // text. The keys thus work from inside a card too: left does nothing at the start, then right
  // takes d past b.
  button("Abrir").first().element().focus();
  await userEvent.keyboard("{Alt>}{ArrowLeft}{ArrowRight}{/Alt}");
  expect(cards()).toBe("b d c I");

  controller.setNodeInfo(idOf("d"), { status: "Idea" });
  controller.setNodeInfo(idOf("I"), { status: "Idea" });
  await button("Idea").click();
  expect(cards()).toBe("d I");
  card("d").element().focus();
  // From "b d c I" the card d passes c, which the filter hides, so the visible order stays the
  // same. The move shows once the filter is lifted below.
  await userEvent.keyboard("{Alt>}{ArrowRight}{/Alt}");
  expect(cards()).toBe("d I");
  // A second press on the chosen status lifts the filter.
  await button("Idea").click();
  expect(cards()).toBe("b c d I");
});

test("what was chosen on the cards is taken back like what was moved, one by one, until something is written", async () => {
  const { controller, idOf, infoOf } = await openCorkboard();
  card("d").element().focus();
  await userEvent.keyboard("{Alt>}{ArrowLeft}{/Alt}");
  const status = card("b").getByRole("combobox");
  await status.selectOptions("Borrador");
  await status.selectOptions("Final");
  controller.setNodeInfo(idOf("I"), { goal: "500" });
  const taken = () => `${cards()} ${infoOf("b")?.status} ${infoOf("I")?.goal}`;
  expect(taken()).toBe("I b d c Final 500");
  // Takes back the goal and then "Final", one step each, and leaves the earlier "Borrador" and the
  // moved card alone. The next two steps undo those.
  await userEvent.keyboard("{Control>}zz{/Control}");
  expect(taken()).toBe("I b d c Borrador undefined");
  await userEvent.keyboard("{Control>}zz{/Control}");
  expect(taken()).toBe("I b c d undefined undefined");
  await userEvent.keyboard("{Control>}yyyy{/Control}");
  expect(taken()).toBe("I b d c Final 500");

  controller.setNodeInfo(idOf("c"), { synopsis: "Inés llega." });
  // The synopsis has ended the row of steps: this key brings back neither the text nor any of the
  // earlier choices.
  await userEvent.keyboard("{Control>}z{/Control}");
  expect(taken()).toBe("I b d c Final 500");
  expect(infoOf("c")?.synopsis).toBe("Inés llega.");
});

test("a synopsis is written on its card and saved meanwhile, Escape keeps it too, arrows stay in it", async () => {
  const { infoOf, controller, idOf } = await openCorkboard();
  const box = page.getByRole("textbox", { name: "Sinopsis de b" });
  await userEvent.click(card("b").getByText("Sin sinopsis todavía."));
  await userEvent.keyboard("Un");
  // The box is still open here, so this can come true only if the text is saved while it is being
  // written.
  await expect.poll(() => infoOf("b")?.synopsis).toBe("Un");
  await userEvent.keyboard("o.{Escape}");
  expect(infoOf("b")?.synopsis).toBe("Uno.");
  // Escape has left the keyboard on the synopsis, so the first Enter opens the box again and the
  // other two write the empty line. The arrow with Alt must not move the card from in here.
  await userEvent.keyboard("{Enter}{Enter}{Enter}Dos.{Alt>}{ArrowRight}{/Alt}{Tab}");
  expect(infoOf("b")?.synopsis).toBe("Uno.\n\nDos.");
  expect(cards()).toBe("I b c d");

  await userEvent.click(card("b").getByText("Uno."));
  // Here the box is already open, so the double click selects the word "Uno", which "Tres" then
  // replaces, and it must not reach the card and open the scene.
  await userEvent.dblClick(box, { position: { x: 20, y: 20 } });
  await userEvent.keyboard("Tres");
  useWorkspace.getState().setCorkFolder(infoOf("I")?.id ?? null); // the box goes away around the caret
  await expect.poll(cards).toBe("a");
  expect(infoOf("b")?.synopsis).toBe("Tres.\n\nDos.");
  expect(useWorkspace.getState().mode).toBe("corkboard");

  useWorkspace.getState().setCorkFolder(null);
  await userEvent.click(card("b").getByText("Tres."));
  // The text changes from outside while the box is open and nothing has been typed. Leaving it
  // must not write the old text back.
  controller.setNodeInfo(idOf("b"), { synopsis: "De otro equipo." });
  await userEvent.keyboard("{Tab}");
  expect(infoOf("b")?.synopsis).toBe("De otro equipo.");
});

test("folders are entered and scenes opened; new ones are added at the end", async () => {
  const { getState, idOf } = await openCorkboard();
  // The first press opens the synopsis box, and the double click that it belongs to must still get
  // through to the card and enter the folder.
  await userEvent.dblClick(card("I").getByText("Sin sinopsis todavía."));
  expect(cards()).toBe("a");
  await expect.element(page.getByRole("heading", { level: 1 })).toHaveTextContent("I");
  await button("+ Nueva escena").click();
  expect(cards()).toBe("a Escena nueva");
  expect(getState().renamingId).toBeNull();
  // The keyboard is still on the button, and the repeats of a held key add one scene, not four.
  await userEvent.keyboard("{Enter>4/}"); // held a moment too long
  expect(cards()).toBe("a Escena nueva Escena nueva");
  // A click on the card makes its scene the one being edited without leaving the board. The button
  // further down is what changes to writing.
  await userEvent.click(card("a").getByRole("heading"));
  await expect.poll(() => getState().editing?.nodeId).toBe(idOf("a"));
  expect(useWorkspace.getState().mode).toBe("corkboard");
  await card("a").getByRole("button", { name: "Abrir" }).click();
  await expect.poll(() => useWorkspace.getState().mode).toBe("write");
});

test("filters follow the author into another folder and stay in sight there", async () => {
  const { controller, idOf } = await openCorkboard();
  controller.setNodeInfo(idOf("b"), { status: "Borrador", tags: ["Dragón"] });
  // Spelled with a small letter, yet the one status button finds both scenes.
  controller.setNodeInfo(idOf("c"), { status: "borrador", synopsis: "Un dragon duerme." });
  await button("Borrador").click();
  // Finds b by its tag and c by its synopsis, where the accent is missing. Choosing the tag
  // afterwards leaves b alone.
  await page.getByRole("searchbox").fill("dragón");
  expect(cards()).toBe("b c");
  await page.getByRole("combobox", { name: "Filtrar por etiqueta" }).selectOptions("Dragón");
  expect(cards()).toBe("b");
  // Scene a in this folder has neither status, tag nor text, so nothing matches, while the chosen
  // tag is still offered. All three filters have to be lifted before a appears.
  await page.getByRole("combobox", { name: "Carpeta" }).selectOptions("Manuscrito / I");
  await expect.element(page.getByText("Ninguna ficha coincide con el filtro.")).toBeVisible();
  await expect.element(page.getByRole("combobox", { name: "Filtrar por etiqueta" })).toHaveValue("Dragón");
  await button("Borrador").click();
  await page.getByRole("combobox", { name: "Filtrar por etiqueta" }).selectOptions("Cualquier etiqueta");
  await page.getByRole("searchbox").fill("");
  expect(cards()).toBe("a");
});

test("the outline is a tree that becomes a list when it is sorted or filtered, and is written in like the cards", async () => {
  // The folder holds b10 before b2, so the binder's order differs from the sorted one, and each
  // scene has a different number of words.
  const { infoOf } = await openCorkboard({ "II/b10": ["Uno dos."], "II/b2": ["Tres."], a: ["Cuatro cinco seis."] });
  await button("Esquema").click();
  const rows = () =>
    [...document.querySelectorAll("tbody td:first-child")].map(({ textContent }) => textContent).join(" ");
  expect(rows()).toBe("II b10 b2 a");
  // Three presses on one column: upward with b2 before b10, as numbers go, then downward, then the
  // tree again with its folder.
  for (const sorted of ["a b2 b10", "b10 b2 a", "II b10 b2 a"]) {
    await button("Título").click();
    expect(rows()).toBe(sorted);
  }
  await button("Palabras").click();
  // One, two and three words. Folder II is gone, as the sorted list holds scenes alone.
  expect(rows()).toBe("b2 b10 a");
  await expect.element(page.getByRole("columnheader", { name: "Palabras" })).toHaveAttribute("aria-sort", "ascending");

  // The list is still sorted by words, so the first empty synopsis is that of b2.
  await page.getByText("Sin sinopsis todavía.").first().click();
  await userEvent.keyboard("Un dragón.{Tab}");
  expect(infoOf("b2")?.synopsis).toBe("Un dragón.");
  await page.getByRole("combobox", { name: "Estado de b2" }).selectOptions("Idea");
  await page.getByRole("searchbox").fill("dragon");
  expect(rows()).toBe("b2");
  await button("b2").click();
  await expect.poll(() => useWorkspace.getState().mode).toBe("write");
});

test("in a small window the button that hides the filters says that one is in use", async () => {
  // Narrow enough for the strip, where the search field is reached through the popover.
  await resizeWindow(700, 600);
  await openCorkboard();
  await button("Más").click();
  await page.getByRole("searchbox", { name: "Buscar en las fichas" }).fill("c");
  // The search text outlasts the closing, and the button has to tell of it by its name and its
  // pressed state.
  await userEvent.keyboard("{Escape}{Escape}");
  await expect.element(button("Más, hay un filtro puesto")).toHaveAttribute("aria-pressed", "true");
});

test("a scene whose synopsis is being written is not taken away by another computer", async () => {
  const { controller, outside, idOf } = await openCorkboard();
  const box = page.getByRole("textbox", { name: "Sinopsis de b" });
  await card("b").getByRole("button", { name: "Sin sinopsis" }).click();
  await userEvent.keyboard("Nadie");
  const elsewhere = outside.otherDevice();
  const outline = await elsewhere.getManifest();
  // The other device puts b in the trash while its synopsis is open here.
  await elsewhere.saveManifest({ ...outline, binder: trashNode(outline.binder, idOf("b")) }, outline.rev);
  controller.rename(idOf("c"), "C"); // its save comes back with what both hold
  await controller.settle();
  // Typed after the two versions have met, so the box must have stayed open with its caret and
  // text.
  await userEvent.keyboard(" sube.");
  await expect.element(box).toHaveValue("Nadie sube.");
  await userEvent.keyboard("{Escape}");
  await controller.settle();
  const node = (await elsewhere.getManifest()).binder.find(({ id }) => id === idOf("b"));
  // Checked on the other device: b is out of the trash there as well, with the whole sentence.
  expect(node).toMatchObject({ synopsis: "Nadie sube.", deletedAt: null });
});

test("what another computer writes of a synopsis stands beside the sentence that is being typed there", async () => {
  const { controller, outside, idOf } = await openCorkboard();
  const box = page.getByRole("textbox", { name: "Sinopsis de b" });
  // Fetches the manifest anew at every call, so polling it sees what has reached the other device.
  const synopsisThere = async () => findNode((await outside.otherDevice().getManifest()).binder, idOf("b")).synopsis;
  await card("b").getByRole("button", { name: "Sin sinopsis" }).click();
  await userEvent.keyboard("Nadie");
  await expect.poll(synopsisThere).toBe("Nadie");
  const outline = await outside.otherDevice().getManifest();
  // Written on top of the "Nadie" that both sides already have. While the other side adds a
  // paragraph, the first one goes on growing here, and both additions must survive.
  const binder = setNodeInfo(outline.binder, idOf("b"), { synopsis: "Nadie\n\nLlueve." });
  await outside.otherDevice().saveManifest({ ...outline, binder }, outline.rev);
  await userEvent.keyboard(" sube");
  controller.rename(idOf("c"), "C"); // its save comes back with what both hold
  await controller.settle();
  await expect.element(box).toHaveValue("Nadie sube\n\nLlueve.");
  // Lands after "sube" and not at the end of the text, so the caret has kept its place when the
  // other paragraph came in below it.
  await userEvent.keyboard(" ya.{Escape}");
  await expect.poll(synopsisThere).toBe("Nadie sube ya.\n\nLlueve.");
});
