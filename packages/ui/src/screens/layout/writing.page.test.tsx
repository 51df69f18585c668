import { docFrom, findRoot } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { insertPage } from "@marlevo/layout-engine";
import { flushSync } from "react-dom";
import { beforeEach, expect, test, vi } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { typeAtOnce } from "../../editor/typeAtOnce";
import type { Novel } from "../../host/novel";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { LayoutScreen } from "./LayoutScreen";
import { storePage } from "./storedView";

const LONG = "Los molinos desafortunadamente giraban despacio y nadie los miraba desde el camino. ".repeat(9).trim();

// What the editor notes for its log file.
beforeEach(() => void vi.spyOn(console, "info").mockImplementation(() => {}));

/** A novel on its pages. */
async function openPages(novel: Novel, pageLeft = 0) {
  const opened = await openNovel(novel);
  const { controller, getState, idOf } = opened;
  const layout = await controller.layouts.bring(findRoot(getState().manifest?.binder ?? [], "manuscript").id);
  if (!layout) throw new Error("No hay maquetación.");
  storePage(layout.id, pageLeft);
  const screen = (
    <ProjectContext value={controller}>
      <div style={{ display: "flex", height: "100vh" }}>
        <LayoutScreen />
      </div>
    </ProjectContext>
  );
  const root = show(screen);
  const blockOf = (scene: string, index: number) =>
    document.querySelector<HTMLElement>(`[data-block="${idOf(scene)}#${index}"]`);
  return {
    ...opened,
    blockOf,
    /** The author has been on another screen. */
    comeBack(): void {
      flushSync(() => root.render(null));
      root.render(screen);
    },
    async insertSecondPage(): Promise<void> {
      await expect.poll(() => getState().layouts[0]?.bundle.pages.length).toBeGreaterThan(1);
      await controller.layouts.update(layout.id, (bundle) => insertPage(bundle, 1));
    },
    /** Before the first letter of a paragraph. */
    async press(scene: string, index: number): Promise<void> {
      await expect.poll(() => blockOf(scene, index)).not.toBeNull();
      const place = caretTop();
      await userEvent.click(blockOf(scene, index) as HTMLElement, { position: { x: 1, y: 4 } });
      await expect.poll(caretTop).not.toBe(place);
    },
  };
}

interface Keyboard {
  send(command: string, values: object): Promise<void>;
}

const caret = () => document.querySelector(".mlv-page-marks__caret:not([hidden])");
const caretTop = () => caret()?.getBoundingClientRect().top;
/** On the last word of a short paragraph. */
async function pressTwice(block: HTMLElement | null): Promise<void> {
  const text = document.createRange();
  text.selectNodeContents(block as HTMLElement);
  const x = text.getBoundingClientRect().right - (block?.getBoundingClientRect().left ?? 0) - 3;
  await userEvent.dblClick(block as HTMLElement, { position: { x, y: 4 } });
}

const plain = (block: HTMLElement | null) => block?.textContent?.replaceAll("\u00AD", "");

test("what is typed on a page is in its scene, which then is the open one, also over the end of a scene", async () => {
  const { controller, getState, savedTextOf, blockOf, press, idOf } = await openPages({
    "I/Ida": ["# Alba", LONG, "fin"],
    "I/Vuelta": ["dos"],
  });
  await press("Ida", 2);
  await userEvent.keyboard("Por ");
  await expect.poll(() => plain(blockOf("Ida", 2))).toBe("Por fin");
  await userEvent.keyboard("{End}.{ArrowRight}");
  await expect.poll(() => getState().editing?.nodeId).toBe(idOf("Vuelta"));
  await userEvent.keyboard("Y ");
  await expect.poll(() => plain(blockOf("Vuelta", 0))).toBe("Y dos");
  expect(await controller.settle()).toBe(true);
  expect(await savedTextOf("Ida")).toBe(`Alba\n${LONG}\nPor fin.`);
  expect(await savedTextOf("Vuelta")).toBe("Y dos");
});

test("the write screen goes on where the author turned to, and not at the page that was open last time", async () => {
  const { getState, idOf, blockOf } = await openPages({ "I/Ida": ["uno"], "I/Vuelta": ["# Fin", "dos"] }, 1);
  await expect.poll(() => blockOf("Vuelta", 1)).not.toBeNull();
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(getState().editing).toBeNull();
  await page.getByRole("button", { name: "Página anterior" }).click();
  await expect.poll(() => getState().editing?.nodeId).toBe(idOf("Ida"));
});

test("whoever leaves at the last letter goes on behind it, though the pages have not shown it yet", async () => {
  const { controller, press, idOf } = await openPages({ "I/Ida": ["uno"] });
  await press("Ida", 0);
  const pictures = vi.spyOn(window, "requestAnimationFrame").mockReturnValue(1);
  await userEvent.keyboard("Ni ");
  pictures.mockRestore();
  expect(controller.carets.spotIn(idOf("Ida"))?.offset).toBe(3);
});

test("the pages stay where they are when a far paragraph is pressed after another scene was written in", async () => {
  const { controller, savedTextOf, blockOf, press } = await openPages({
    "I/Ida": Array(9).fill(LONG),
    "I/Vuelta": ["# Vuelta", ...Array(18).fill(LONG), "Fin del viaje"],
  });
  await press("Ida", 0);
  await userEvent.keyboard("Ni ");
  page.getByRole("group", { name: "Páginas del libro" }).element().scrollTo(0, 99999);
  await expect.poll(() => blockOf("Vuelta", 19)).not.toBeNull();
  const place = blockOf("Vuelta", 19)?.getBoundingClientRect().top;
  await pressTwice(blockOf("Vuelta", 19));
  await expect.poll(() => caret()?.closest(".mlv-leaf")?.contains(blockOf("Vuelta", 19))).toBe(true);
  expect(blockOf("Vuelta", 19)?.getBoundingClientRect().top).toBe(place);
  await userEvent.keyboard("camino");
  await controller.settle();
  expect((await savedTextOf("Vuelta")).split("\n").at(-1)).toBe("Fin del camino");
});

test("what is typed over a word stands in its place, though the pages still show the scene's older text", async () => {
  const { controller, outside, idOf, savedTextOf, blockOf } = await openPages({
    "I/Ida": ["—Sí", "—¿Por mar?", "—Sí"],
  });
  await expect.poll(() => blockOf("Ida", 2)).not.toBeNull();
  const other = outside.otherDevice();
  const record = await other.loadDocument(idOf("Ida"));
  await other.saveDocument({ ...record, content: docFrom("Cero", "—Sí", "—¿Por mar?", "—Sí") }, record.rev);
  await pressTwice(blockOf("Ida", 2));
  await userEvent.keyboard("No");
  await controller.settle();
  expect(await savedTextOf("Ida")).toBe("Cero\n—Sí\n—¿Por mar?\n—No");
});

test("what is typed shows at once while the book is being read again, without the scenes thrown away since", async () => {
  const { controller, outside, idOf, blockOf, press, comeBack } = await openPages({
    "I/Ida": ["uno"],
    "I/Vuelta": ["dos"],
  });
  await press("Ida", 0);
  await userEvent.keyboard("Ni {Escape}");
  await expect.poll(caret).toBeNull();
  await controller.trash(idOf("Vuelta"));
  await expect.poll(() => blockOf("Vuelta", 0)).toBeNull();
  const letBookCome = outside.holding("loadDocument");
  comeBack();
  await press("Ida", 0);
  await userEvent.keyboard("Y ");
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("Y Ni uno");
  expect(page.getByText("Leyendo el libro…").elements()).toHaveLength(1);
  letBookCome();
  await expect.element(page.getByText("1 página")).toBeVisible();
  expect(plain(blockOf("Ida", 0))).toBe("Y Ni uno");
  controller.restore(idOf("Vuelta"));
  await expect.poll(() => plain(blockOf("Vuelta", 0))).toBe("dos");
});

test("the rest of a sentence stays with it when a title comes in above", async () => {
  const { controller, outside, idOf, savedTextOf, blockOf, press } = await openPages({ "I/Ida": ["uno", "dos"] });
  await press("Ida", 1);
  await userEvent.keyboard("Ni ");
  const [title] = docFrom("# Ida").content;
  const letSave = outside.holding("saveDocument");
  const changing = controller.changeScene(idOf("Ida"), (scene) => ({
    ...scene,
    content: [title as never, ...scene.content],
  }));
  await userEvent.keyboard("los ");
  letSave();
  await changing;
  await new Promise(requestAnimationFrame);
  expect(plain(blockOf("Ida", 2))).toBe("Ni los dos");
  await controller.settle();
  expect(await savedTextOf("Ida")).toBe("Ida\nuno\nNi los dos");
});

test("what is typed before its scene was read waits for it, and goes into no other", async () => {
  const { controller, outside, savedTextOf, blockOf, press } = await openPages({
    "I/Ida": ["uno"],
    "I/Vuelta": ["dos"],
  });
  const clickInto = (scene: string) => userEvent.click(blockOf(scene, 0) as HTMLElement, { position: { x: 1, y: 4 } });
  await press("Ida", 0);
  const letVueltaCome = outside.holding("loadDocument");
  await clickInto("Vuelta");
  await userEvent.keyboard("Ni ");
  letVueltaCome();
  await expect.poll(() => plain(blockOf("Vuelta", 0))).toBe("Ni dos");
  const letIdaCome = outside.holding("loadDocument");
  await clickInto("Ida");
  await clickInto("Vuelta");
  await userEvent.keyboard("Ya ");
  letIdaCome();
  await userEvent.keyboard("{Home}¿");
  await expect.poll(() => plain(blockOf("Vuelta", 0))).toBe("¿Ya Ni dos");
  await controller.settle();
  expect(await savedTextOf("Ida")).toBe("uno");
  expect(await savedTextOf("Vuelta")).toBe("¿Ya Ni dos");
});

test("End leads behind a word that was pressed twice, also before its scene was read", async () => {
  const { outside, blockOf, press } = await openPages({ "I/Ida": ["uno"], "I/Vuelta": ["dos"] });
  await press("Ida", 0);
  const letVueltaCome = outside.holding("loadDocument");
  await userEvent.dblClick(blockOf("Vuelta", 0) as HTMLElement, { position: { x: 5, y: 4 } });
  await userEvent.keyboard("{End} y tres");
  letVueltaCome();
  await expect.poll(() => plain(blockOf("Vuelta", 0))).toBe("dos y tres");
});

test("what is typed before its scene was read gets there, though the author has gone on or closes the window", async () => {
  const { controller, getState, outside, savedTextOf, blockOf, press, idOf } = await openPages({
    "I/Ida": ["uno"],
    "I/Vuelta": ["dos", "tres", "cuatro"],
  });
  const clickInto = (scene: string, index: number) =>
    userEvent.click(blockOf(scene, index) as HTMLElement, { position: { x: 1, y: 4 } });
  await press("Ida", 0);
  const ways = [
    () => clickInto("Ida", 0),
    () => void outside.closeWindow().then(outside.staysOpen),
    () => page.getByRole("button", { name: "Editar A-Maestra" }).click(),
  ];
  for (const [index, goOn] of ways.entries()) {
    await controller.select(idOf("Ida"));
    const letVueltaCome = outside.holding("loadDocument");
    await clickInto("Vuelta", index);
    await userEvent.keyboard("Ni ");
    await goOn();
    letVueltaCome();
    await expect.poll(async () => (await savedTextOf("Vuelta")).split("\n")[index]).toMatch(/^Ni /);
  }
  expect(await savedTextOf("Vuelta")).toBe("Ni dos\nNi tres\nNi cuatro");
  expect(await savedTextOf("Ida")).toBe("uno");
  await expect.poll(() => getState().notice).toBeNull();
});

test("whoever changes the zoom or turns a page types on, and nothing is typed once the master is open", async () => {
  const { controller, savedTextOf, blockOf, press } = await openPages({ "I/Ida": ["uno"] });
  await press("Ida", 0);
  for (const [button, letter] of [
    ["Alejar", "N"],
    ["Ir a la página 1", "i"],
  ] as const) {
    await page.getByRole("button", { name: button }).click();
    await userEvent.keyboard(letter);
  }
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("Niuno");
  await page.getByRole("button", { name: "Editar A-Maestra" }).click();
  await userEvent.keyboard("x");
  await controller.settle();
  expect(await savedTextOf("Ida")).toBe("Niuno");
});

test("pressed twice to the right of a verse, its last word is chosen and the next verse stays one", async () => {
  const { blockOf, press } = await openPages({ "I/Ida": ["mar"] });
  await press("Ida", 0);
  await userEvent.keyboard("la luz{Shift>}{Enter}{/Shift}el ");
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("la luz\nel mar");
  await userEvent.dblClick(blockOf("Ida", 0) as HTMLElement, { position: { x: 90, y: 4 } });
  await userEvent.keyboard("sal");
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("la sal\nel mar");
});

test("pressed twice by a hand that trembles, a word is chosen all the same", async () => {
  const { blockOf, press } = await openPages({ "I/Ida": ["mar"] });
  await press("Ida", 0);
  const { send } = cdp() as unknown as Keyboard;
  const { x: left, y: top } = frameElement?.getBoundingClientRect() ?? new DOMRect();
  const { x, y } = blockOf("Ida", 0)?.getBoundingClientRect() ?? new DOMRect();
  const mouse = (type: string, movedPx: number, clickCount: number) =>
    send("Input.dispatchMouseEvent", { type, x: left + x + 12 + movedPx, y: top + y + 6, button: "left", clickCount });
  for (const clickCount of [1, 2]) {
    await mouse("mousePressed", 0, clickCount);
    await mouse("mouseMoved", 4, 0);
    await mouse("mouseReleased", 4, clickCount);
  }
  await userEvent.keyboard("sal");
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("sal");
});

test("a press a little to the left of a line puts the caret before its first letter", async () => {
  const { blockOf } = await openPages({ "I/Ida": ["uno", "dos"] });
  await expect.poll(() => blockOf("Ida", 1)).not.toBeNull();
  await userEvent.click(blockOf("Ida", 1) as HTMLElement, { position: { x: -3, y: 4 }, force: true });
  await userEvent.keyboard("Y ");
  await expect.poll(() => plain(blockOf("Ida", 1))).toBe("Y dos");
});

test("a page larger than the window follows the caret, also onto the next one", async () => {
  const { press } = await openPages({ "I/Ida": Array(9).fill(LONG) });
  await page.getByRole("button", { name: "Una página", exact: true }).click();
  await press("Ida", 3);
  for (let i = 0; i < 9; i++) await page.getByRole("button", { name: "Acercar" }).click();
  const isInSight = () => {
    const { top = 0, bottom = 0 } = caret()?.getBoundingClientRect() ?? {};
    const canvas = page.getByRole("group", { name: "Páginas del libro" }).element().getBoundingClientRect();
    return top > canvas.top - 1 && bottom < canvas.bottom + 1;
  };
  while (!caret()?.closest('[data-page="2"]')) {
    await userEvent.keyboard("{ArrowDown}");
    await expect.poll(isInSight).toBe(true);
  }
});

test("whoever reads on elsewhere stays there when a page comes in before the one that is written on", async () => {
  const { blockOf, press, insertSecondPage } = await openPages({ "I/Ida": Array(29).fill(LONG) });
  const canvas = page.getByRole("group", { name: "Páginas del libro" }).element();
  await expect.poll(() => blockOf("Ida", 0)).not.toBeNull();
  canvas.scrollTo(0, 99999);
  await press("Ida", 28);
  canvas.scrollTo(0, 0);
  await expect.poll(caret).toBeNull();
  await insertSecondPage();
  await expect.element(page.getByRole("button", { name: "Página vacía" })).toBeEnabled();
  expect(canvas.scrollTop).toBe(0);
});

test("Enter begins to write on the page that the keyboard has turned to, and Escape ends it", async () => {
  const { controller, savedTextOf, blockOf } = await openPages({ "I/Ida": ["uno"], "II/Vuelta": ["# Vuelta", "dos"] });
  await expect.poll(() => blockOf("Vuelta", 1)).not.toBeNull();
  (page.getByRole("group", { name: "Páginas del libro" }).element() as HTMLElement).focus();
  for (const [keys, letters] of [
    ["{Enter}", "Ni "],
    ["{PageDown}{Enter}", "La "],
  ] as const) {
    await userEvent.keyboard(keys);
    await expect.poll(caret).not.toBeNull();
    await userEvent.keyboard(`${letters}{Escape}`);
    await expect.poll(caret).toBeNull();
  }
  await controller.settle();
  expect([await savedTextOf("Ida"), await savedTextOf("Vuelta")]).toEqual(["Ni uno", "La Vuelta\ndos"]);
});

test("Tab leads past the notes of a scene, which nobody sees on its pages", async () => {
  const { controller, idOf, blockOf, press } = await openPages({ "I/Ida": ["uno"] });
  await expect.poll(() => blockOf("Ida", 0)).not.toBeNull();
  const note = { type: "noteMarker", attrs: { noteId: "nota" } };
  const letters = (text: string) => ({ type: "text", text });
  const paragraph = { type: "paragraph", content: [letters("un"), note, letters("o"), note] };
  await controller.changeScene(idOf("Ida"), (scene) => ({ ...scene, content: [paragraph] }));
  await press("Ida", 0);
  await userEvent.keyboard("{ArrowRight>4/}s");
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("unos");
  await userEvent.tab();
  expect(document.activeElement?.closest(".mlv-hidden-editor")).toBeNull();
});

test("an accent typed with a dead key falls on its letter, and shows before it", async () => {
  const { blockOf, press } = await openPages({ "I/Ida": ["rbol"] });
  await press("Ida", 0);
  const keyboard = cdp() as unknown as Keyboard;
  await keyboard.send("Input.imeSetComposition", { text: "´", selectionStart: 1, selectionEnd: 1 });
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("´rbol");
  await keyboard.send("Input.insertText", { text: "á" });
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("árbol");
});

test("a text that can't be saved stays open, and Escape tries again", async () => {
  const { outside, savedTextOf, blockOf, press } = await openPages({ "I/Ida": ["uno"] });
  await press("Ida", 0);
  const works = outside.failing("saveDocument");
  await userEvent.keyboard("Ni ");
  await userEvent.keyboard("{Escape}");
  await userEvent.keyboard("ya ");
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("Ni ya uno");
  works();
  await userEvent.keyboard("{Escape}");
  await expect.poll(caret).toBeNull();
  expect(await savedTextOf("Ida")).toBe("Ni ya uno");
});

test("«Cancelar» brings the text back as it was, and what was written stays among the versions", async () => {
  const { controller, savedTextOf, blockOf, press, host, idOf } = await openPages({ "I/Ida": ["uno", "dos"] });
  await press("Ida", 0);
  await userEvent.keyboard("Ni {Enter}");
  await expect.poll(() => plain(blockOf("Ida", 1))).toBe("uno");
  await controller.settle();
  await userEvent.keyboard("ya ");
  await page.getByRole("button", { name: "Cancelar" }).click();
  await expect.poll(() => plain(blockOf("Ida", 1))).toBe("dos");
  await controller.settle();
  expect(await savedTextOf("Ida")).toBe("uno\ndos");
  const kept = (await host.listSnapshots(idOf("Ida"))).find(({ label }) => label?.startsWith("Antes de cancelar"));
  expect(JSON.stringify(kept && (await host.loadSnapshot(idOf("Ida"), kept.id)))).toContain("ya uno");
});

test("what another device wrote in the scene stays, and what was typed here stands beside it", async () => {
  const { controller, getState, outside, idOf, savedTextOf, blockOf, press } = await openPages({ "I/Ida": ["uno"] });
  await press("Ida", 0);
  const other = outside.otherDevice();
  const record = await other.loadDocument(idOf("Ida"));
  const [block] = record.content.content;
  await other.saveDocument({ ...record, content: { ...record.content, content: [block, block] as never } }, record.rev);
  await userEvent.keyboard("Ni ");
  await controller.settle();
  expect(await savedTextOf("Ida")).toBe("uno\nuno");
  const copy = getState().manifest?.binder.find(({ title }) => title.includes("conflicto"));
  expect(await savedTextOf(copy?.title ?? "")).toBe("Ni uno");
  await expect.poll(() => plain(blockOf("Ida", 1))).toBe("uno");
});

const isSecondPageOwn = () => {
  const blocks = [...document.querySelectorAll('[data-page="2"] [data-block]')];
  return blocks.length === 1 && blocks[0]?.textContent?.startsWith("Solo");
};

test("an empty page is written on without parting a sentence, and one step back takes text and page", async () => {
  const paragraphs = Array(9).fill(LONG);
  const { controller, outside, savedTextOf, insertSecondPage } = await openPages({ "I/Ida": paragraphs });
  await insertSecondPage();
  const invitation = page.getByRole("button", { name: "Página vacía" });
  const letPageCome = outside.holding("saveDocument");
  await invitation.click();
  await userEvent.keyboard("So");
  letPageCome();
  await userEvent.keyboard("l");
  await expect.poll(caret).not.toBeNull();
  await userEvent.keyboard("o{Enter}tú{Escape}");
  await expect.poll(isSecondPageOwn).toBe(true);
  await expect.poll(caret).toBeNull();
  const written = await savedTextOf("Ida");
  expect(written.replace(/Solo\stú\n/, "")).toBe(paragraphs.join("\n"));

  await userEvent.keyboard("{Control>}z{/Control}");
  await expect.element(invitation).toBeEnabled();
  await expect.poll(() => savedTextOf("Ida")).toBe(paragraphs.join("\n"));
  await userEvent.keyboard("{Control>}{Shift>}z{/Shift}{/Control}");
  await expect.poll(() => savedTextOf("Ida")).toBe(written);
  await expect.poll(isSecondPageOwn).toBe(true);
  await userEvent.keyboard("{Control>}zz{/Control}");
  await expect.poll(() => document.querySelectorAll('[data-page="2"] [data-block]').length).toBeGreaterThan(1);
  await controller.settle();
  expect(await savedTextOf("Ida")).toBe(paragraphs.join("\n"));
});

test("an empty page is empty again after «Cancelar», when more is taken back than was typed, and when nothing was", async () => {
  const paragraphs = Array(9).fill(LONG);
  const { controller, savedTextOf, insertSecondPage } = await openPages({ "I/Ida": paragraphs });
  await insertSecondPage();
  const invitation = page.getByRole("button", { name: "Página vacía" });
  for (const [typed, takeBack] of [
    ["Solo", () => page.getByRole("button", { name: "Cancelar" }).click()],
    ["Solo", () => userEvent.keyboard("{Control>}zz{/Control}")],
    ["S{Backspace}", () => userEvent.keyboard("{Escape}")],
  ] as const) {
    await invitation.click();
    await expect.poll(caret).not.toBeNull();
    await typeAtOnce(typed);
    await expect.poll(isSecondPageOwn).toBe(typed === "Solo");
    await takeBack();
    await expect.element(invitation).toBeEnabled();
    expect(caret()).toBeNull();
    await controller.settle();
    expect(await savedTextOf("Ida")).toBe(paragraphs.join("\n"));
  }
});

test("a book without titles takes the names of its scenes for them, and one step back gives it its text again", async () => {
  const { savedTextOf, blockOf } = await openPages({ "I/Ida": ["uno"], "I/Vuelta": ["dos"] });
  await expect.poll(() => blockOf("Vuelta", 0)).not.toBeNull();
  await page.getByRole("tab", { name: "Libro" }).click();
  const offer = page.getByRole("button", { name: "Escribirlos en las páginas" });
  await offer.click();
  await expect.poll(() => plain(blockOf("Vuelta", 0))).toBe("Vuelta");
  await expect.element(offer).not.toBeInTheDocument();
  expect([await savedTextOf("Ida"), await savedTextOf("Vuelta")]).toEqual(["Ida\nuno", "Vuelta\ndos"]);
  await page.getByRole("button", { name: "Deshacer" }).click();
  await expect.element(offer).toBeVisible();
  expect([await savedTextOf("Ida"), await savedTextOf("Vuelta")]).toEqual(["uno", "dos"]);
});

test("a finished piece of writing is one step back among the others, and comes into sight", async () => {
  const paragraphs = ["uno", ...Array(19).fill(LONG)];
  const { controller, getState, savedTextOf, blockOf, press } = await openPages({ "I/Ida": paragraphs });
  await press("Ida", 0);
  await userEvent.keyboard("N");
  await page.getByRole("button", { name: "Deshacer" }).click(); // of the text, while it is open
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("uno");
  await userEvent.keyboard("Ya ");
  await userEvent.keyboard("{Escape}");
  await expect.poll(caret).toBeNull();
  await userEvent.keyboard("t{Enter}"); // a text frame
  await userEvent.keyboard("{Escape}{Escape}");
  const frames = () => getState().layouts[0]?.bundle.pages[0]?.frames.length;
  expect(frames()).toBe(1);
  await userEvent.keyboard("{Control>}z{/Control}");
  expect([frames(), plain(blockOf("Ida", 0))]).toEqual([0, "Ya uno"]);
  const isInSight = () => (blockOf("Ida", 0)?.getBoundingClientRect().top ?? -1) > 0;
  await userEvent.keyboard("{PageDown>5/}");
  await expect.poll(isInSight).toBe(false);
  await userEvent.keyboard("{Control>}z{/Control}");
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("uno");
  await expect.poll(isInSight).toBe(true);
  await userEvent.keyboard("{Control>}y{/Control}");
  await expect.poll(() => plain(blockOf("Ida", 0))).toBe("Ya uno");
  await controller.settle();
  expect(await savedTextOf("Ida")).toBe(["Ya uno", ...paragraphs.slice(1)].join("\n"));
});
