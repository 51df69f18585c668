/*
 * Drives the whole LayoutWorkspace in a real browser, with pointer and keyboard, and checks both
 * what is on screen and what is stored. layOut draws a Host around a Desk, waits for the first
 * page count and returns that Desk. Changes from the workspace pass through Host into the same
 * object, where the tests read bundles, undo steps and counts. Page indexes count from 0, but the
 * names of the drawn pages count from 1.
 */
import { type LayoutBundle, type LayoutFrame, newId } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { createLayoutBundle, insertPage, type ManuscriptSource, reconcilePages } from "@marlevo/layout-engine";
import { useState } from "react";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { LayoutWorkspace } from "./LayoutWorkspace";
import type { LayoutLabels } from "./labels";

/** Every text is its own name. */
const labels = new Proxy({} as LayoutLabels, {
  // The listed names become functions that join their arguments, so pages(12) reads "pages 12";
  // any other name is returned as it is. Buttons can thus be found by the key of their label.
  get: (_, name: string) =>
    ["pages", "pageOf", "spread", "masterEditing", "overlapWarn", "goToPage"].includes(name)
      ? (...values: unknown[]) => [name, ...values].join(" ")
      : name,
});

/**
 * Has the same 4 to 3 ratio as the size that IMAGES.sizeOf reports.
 */
const PICTURE = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"/>')}`;

/**
 * The index gives each paragraph its own id and its own beginning; the number of paragraphs sets
 * how long the book gets.
 */
const text = (paragraphs: number): ManuscriptSource => ({
  schemaVersion: 1,
  storyId: "s",
  blocks: Array.from({ length: paragraphs }, (_, index) => ({
    id: `a#${index}`,
    type: "paragraph",
    text: [{ text: `${index} Los molinos giraban despacio y nadie los miraba. `.repeat(20) }],
  })),
});

interface Desk {
  /**
   * Replaced by each stored change, so read it from the desk again after an action.
   */
  bundle: LayoutBundle;
  /**
   * The bundles from before each counted change, newest last. An undo takes one off, so the length
   * falls again.
   */
  readonly undo: LayoutBundle[];
  readonly counts: number[];
}

/** Keeps what the author does, as the application would. */
function Host({ desk, initialPage, source }: { desk: Desk; initialPage: number; source: ManuscriptSource }) {
  // The desk is no React state, so raising this counter is what makes Host draw the new bundle.
  const [, draw] = useState(0);
  const put = (next: LayoutBundle) => {
    desk.bundle = next;
    draw((times) => times + 1);
  };
  return (
    <LayoutWorkspace
      title="El faro"
      bundle={desk.bundle}
      source={source}
      labels={labels}
      fonts={FONTS}
      images={IMAGES}
      onChange={(update, { history = true } = {}) => {
        // Works on the desk's present bundle, not on the one last drawn, so two changes before a
        // redraw build on each other.
        const next = update(desk.bundle);
        // An update that returns the same object counts as no change: no step and no redraw.
        if (next === desk.bundle) return;
        // With history set to anything but true the bundle is stored without a step of its own;
        // left out, it counts as true.
        if (history === true) desk.undo.push(desk.bundle);
        put(next);
      }}
      history={{
        canUndo: desk.undo.length > 0,
        canRedo: false,
        // With nothing to take back, pop gives undefined and the present bundle stays.
        onUndo: () => put(desk.undo.pop() ?? desk.bundle),
        onRedo: () => {},
      }}
      initialPage={initialPage}
      onPageCount={(count) => desk.counts.push(count)}
      onExportPdf={async () => null}
      sendPdfPages={async () => ""}
      renderStoryEditor={() => null}
      onFillPage={async () => false}
    />
  );
}

/** A book of some pages on the desk. */
async function layOut(bundle = createLayoutBundle({ id: newId() }), initialPage = 0, source = SOURCE): Promise<Desk> {
  const desk: Desk = { bundle, undo: [], counts: [] };
  show(
    <div style={{ display: "flex", height: "100vh" }}>
      <Host desk={desk} initialPage={initialPage} source={source} />
    </div>,
  );
  // A count arrives once text has been laid out; before that a test could act on a workspace that
  // has no pages to show.
  await expect.poll(() => desk.counts.length).toBeGreaterThan(0);
  return desk;
}

/**
 * Can stand below layOut, because a default argument is evaluated at the call. It has to stand
 * below text, which is called right here.
 */
const SOURCE = text(30);
const FONTS = {
  fonts: [],
  version: 0,
  preview: () => {},
  ensure: async () => {},
  add: async () => {},
  remove: async () => {},
};
const IMAGES = {
  assets: [{ id: "molinos", name: "molinos.png" }],
  urlOf: () => PICTURE,
  sizeOf: async () => ({ width: 400, height: 300 }),
  add: async () => [],
};

/**
 * A page that does not exist gives an empty list, so polls can wait for frames without failing on
 * undefined.
 */
const framesOf = ({ bundle }: Desk, index = 0): readonly LayoutFrame[] => bundle.pages[index]?.frames ?? [];
const button = (name: string) => page.getByRole("button", { name, exact: true });

/** As the host does: the stored pages follow the text. */
function withPages(count: number): LayoutBundle {
  const bundle = createLayoutBundle({ id: newId() });
  return reconcilePages(bundle, count);
}

test("the text is laid out on as many pages as it needs, and only those in sight are drawn", async () => {
  const desk = await layOut();
  const [count = 0] = desk.counts;
  expect(count).toBeGreaterThan(8);
  await expect.element(page.getByText(`pages ${count}`)).toBeVisible();
  // The book has more pages than are drawn at once, so the number of drawn elements must stay
  // below the count.
  expect(document.querySelectorAll("[data-page]").length).toBeLessThan(count);
  await page.getByRole("textbox", { name: "pageGo" }).fill(String(count));
  await expect.element(page.getByRole("img", { name: `Página ${count}` })).toBeInViewport();
  await button("viewPage").click();
  await expect.poll(() => document.querySelectorAll("[data-page]").length).toBe(1);
});

test("the rulers keep their numbers while the pages around a distant one change their size", async () => {
  // Index 80 is page 81 of 90, far from both ends, with pages before and after it that can change
  // size.
  await layOut(withPages(90), 80);
  for (const zoom of ["zoomIn", "zoomIn", "zoomOut", "fit"]) {
    await button(zoom).click();
    await expect.poll(() => document.querySelectorAll(".mlv-ruler svg").length).toBe(2);
  }
});

test("a book opens again where it was left, and its other pages are a turn of the wheel away", async () => {
  await layOut(withPages(11), 7);
  const canvas = page.getByRole("group", { name: "canvas", exact: true });
  await expect.element(page.getByRole("img", { name: "Página 8" })).toBeInViewport();
  // Setting the scroll position stands for the turn of the wheel.
  canvas.element().scrollTop = 0;
  // Without exact, "Página 1" would also match pages 10 and 11 of this book.
  await expect.element(page.getByRole("img", { name: "Página 1", exact: true })).toBeInViewport();
});

test("the page in view stays there in a window made smaller", async () => {
  await page.viewport(1300, 900);
  // Index 8 opens page 9, in a window that was made wide beforehand.
  await layOut(withPages(11), 8);
  const right = page.getByRole("img", { name: "Página 9" });
  await expect.element(right).toBeInViewport({ ratio: 0.8 });
  await page.viewport(720, 900);
  await expect.element(right).toBeInViewport({ ratio: 0.8 });
});

test("a long book is back where it was left as soon as its text reaches that page, and so is who types its number", async () => {
  // The bundle starts without the stored pages that withPages would give, so page 80 has to come
  // from laying out the 300 paragraphs.
  await layOut(undefined, 79, text(300));
  const left = page.getByRole("img", { name: "Página 80" });
  await expect.element(left).toBeInViewport();
  // Goes back to the start, so that page 80 in sight afterwards can only be due to the typed
  // number.
  page.getByRole("group", { name: "canvas", exact: true }).element().scrollTop = 0;
  await expect.element(page.getByRole("img", { name: "Página 1", exact: true })).toBeInViewport();
  await page.getByRole("textbox", { name: "pageGo" }).click();
  await userEvent.keyboard("80{Enter}");
  await expect.element(left).toBeInViewport();
});

test("a frame is drawn, moved and removed with the keyboard alone, and a key held down is one step back", async () => {
  const desk = await layOut(withPages(9));
  await button("toolShape").click();
  await userEvent.keyboard("{Enter}");
  await expect.poll(() => framesOf(desk)).toHaveLength(1);
  const x = framesOf(desk)[0]?.x ?? 0;
  // Holds the key for five repeats before letting go; 2.5 in all makes 0.5 for each.
  await userEvent.keyboard("{ArrowRight>5/}");
  await expect.poll(() => framesOf(desk)[0]?.x).toBeCloseTo(x + 2.5);
  // One step for drawing and one for the whole held move, so a single Ctrl+Z below brings back the
  // first x.
  expect(desk.undo).toHaveLength(2);
  await userEvent.keyboard("{Control>}z{/Control}");
  expect(framesOf(desk)[0]?.x).toBe(x);
  await userEvent.keyboard("{Delete}");
  expect(framesOf(desk)).toHaveLength(0);
});

test.each([
  ["with facing pages", true, 2],
  ["without them", false, 1],
])("what is put on the master lies on the side that the author comes from, %s", async (_how, facingPages, from) => {
  const bundle = withPages(9);
  // Only facingPages differs from the plain book. Index 2 opens page 3, and index 1 opens page 2.
  const desk = await layOut({ ...bundle, document: { ...bundle.document, facingPages } }, from);
  await page.getByRole("button", { name: "masterEdit" }).click();
  await button("toolShape").click();
  await userEvent.keyboard("{Enter}");
  // Looks in the master, not in the pages, since that is where the frame has to be stored.
  await expect.poll(() => desk.bundle.masters[0]?.frames.map(({ kind }) => kind)).toContain("shape");
});

test("after a choice from a list the pages have the keyboard, and Ctrl+Z works from any button or tick", async () => {
  const desk = await layOut(withPages(9));
  await button("toolText").click();
  await userEvent.keyboard("{Enter}Faro{Escape}");
  const tick = page.getByRole("checkbox", { name: "pageNumberFrame" });
  await tick.click();
  expect(framesOf(desk)[0]?.autoPageNumber).toBe(true);
  // The click gave the keyboard back to the pages, so the tick is focused by hand to try Ctrl+Z
  // from there.
  (tick.element() as HTMLElement).focus();
  await userEvent.keyboard("{Control>}z{/Control}");
  expect(framesOf(desk)[0]?.autoPageNumber).toBeFalsy();
  await tick.click();
  // Reaches the frame only if the click on the tick has returned the keyboard to the pages.
  await userEvent.keyboard("{Delete}");
  expect(framesOf(desk)).toHaveLength(0);
});

test("an empty page asks to be written on, until a frame is drawn there", async () => {
  // The new page goes in at index 0, before the three that hold the text.
  const desk = await layOut(insertPage(withPages(3), 0));
  await expect.element(button("pageWriteHere")).toBeVisible();
  await button("toolShape").click();
  await page.getByRole("img", { name: "Página 1", exact: true }).click();
  expect(framesOf(desk).map(({ kind }) => kind)).toContain("shape");
  expect(button("pageWriteHere").query()).toBeNull();
});

test.each([
  ["pressed", () => page.getByRole("img", { name: "Página 1", exact: true }).click()],
  ["asked for with the keyboard", () => userEvent.keyboard("{Enter}")],
])("a text frame is written in as soon as it is %s", async (_how, draw) => {
  const desk = await layOut(withPages(9));
  await button("toolText").click();
  await draw();
  // Escape ends the writing but leaves the frame chosen, so the arrow moves the frame and adds the
  // third step.
  await userEvent.keyboard("Hotel{Escape}{ArrowRight}");
  expect(framesOf(desk)).toMatchObject([{ kind: "text", text: "Hotel" }]);
  expect(desk.undo).toHaveLength(3); // drawn, written, moved
});

test("a frame's text is saved while it is written, and is one step back all the same", async () => {
  const desk = await layOut(withPages(9));
  await button("toolText").click();
  await userEvent.keyboard("{Enter}");
  for (const [typed, saved] of [
    ["Para", "Para"],
    [" Elena", "Para Elena"],
  ] as const) {
    // No Escape comes between the two rounds, so both texts must be saved while the writing still
    // goes on.
    await userEvent.keyboard(typed);
    await expect.poll(() => framesOf(desk)[0]?.text, { timeout: 3000 }).toBe(saved);
  }
  expect(desk.undo).toHaveLength(2); // drawn, written
});

test("a text frame grows with what is written in it, and tells when it is made too low", async () => {
  const desk = await layOut(withPages(9));
  await button("toolText").click();
  await userEvent.keyboard("{Enter}");
  await page.getByRole("textbox", { name: "toolText" }).fill("Para quien guarda la luz. ".repeat(40));
  // Read before Escape, as the measure that the stored height must more than double.
  const { height = 0 } = framesOf(desk)[0] ?? {};
  await userEvent.keyboard("{Escape}");
  expect(framesOf(desk)[0]?.height).toBeGreaterThan(2 * height);
  expect(page.getByRole("img", { name: "frameCutOff" }).query()).toBeNull();
  // Far too low for the forty sentences, so the sign for cut off text has to appear.
  await page.getByRole("textbox", { name: "frameHeight" }).fill("12");
  await userEvent.keyboard("{Enter}");
  await expect.element(page.getByRole("img", { name: "frameCutOff" })).toBeVisible();
});

test("what is stored of a dragged frame is what was shown last", async () => {
  const desk = await layOut(withPages(9));
  await button("toolImage").click();
  await page.getByRole("menuitem", { name: "molinos.png" }).click();
  await expect.poll(() => framesOf(desk)).toHaveLength(1);
  const picture = document.querySelector(".mlv-pframe--image") as HTMLElement;
  const { left, top } = picture.getBoundingClientRect();
  // Points are counted from the frame's corner before the drag. That corner stays fixed here, even
  // while the picture moves.
  const at = (x: number, y: number) => ({
    clientX: left + x,
    clientY: top + y,
    bubbles: true,
    pointerId: 1,
    buttons: 1,
  });
  picture.dispatchEvent(new PointerEvent("pointerdown", at(20, 20)));
  // From 20, 20 to 60, 83 is a drag of 40 pixels to the right and 63 down.
  window.dispatchEvent(new PointerEvent("pointermove", at(60, 83)));
  // Waits until the move is drawn; otherwise the place and the measure below could still be the
  // old ones.
  await expect.poll(() => picture.getBoundingClientRect().left).not.toBe(left);
  const shown = picture.getBoundingClientRect();
  const measure = page.getByRole("textbox", { name: "frameX" });
  const counted = (measure.element() as HTMLInputElement).value;
  window.dispatchEvent(new PointerEvent("pointerup", at(60, 83)));
  // The field writes a decimal comma, so "23,5" becomes 23.5 before it is compared with the stored
  // number.
  await expect.poll(() => framesOf(desk)[0]?.x).toBe(Number(counted.replace(",", ".")));
  expect(Math.abs(picture.getBoundingClientRect().left - shown.left)).toBeLessThan(0.2);
});

test("Escape drops what was chosen first, and only then belongs to the window", async () => {
  await layOut(withPages(9));
  await button("toolText").click();
  const heard: string[] = [];
  const listen = (press: KeyboardEvent) => heard.push(press.key);
  // Hears on the window just those keys that the workspace lets through.
  window.addEventListener("keydown", listen);
  await userEvent.keyboard("{Escape}");
  expect(heard).toEqual([]);
  await expect.element(button("toolSelect")).toHaveAttribute("aria-pressed", "true");
  await page.getByRole("button", { name: "masterEdit" }).click();
  await userEvent.keyboard("{Escape}");
  await expect.element(button("masterBack")).not.toBeInTheDocument();
  expect(heard).toEqual([]);
  // Tool and master are gone by now, so this third Escape is the first one to be heard.
  await userEvent.keyboard("{Escape}");
  expect(heard).toEqual(["Escape"]);
  window.removeEventListener("keydown", listen);
});

test("an emptied measure changes nothing, and a comma is read as the author means it", async () => {
  const desk = await layOut(withPages(9));
  await button("toolShape").click();
  await userEvent.keyboard("{Enter}");
  const width = page.getByRole("textbox", { name: "frameWidth" });
  await width.fill("");
  await userEvent.keyboard("{Enter}");
  // The frame keeps the width it was drawn with from the keyboard.
  expect(framesOf(desk)[0]?.width).toBe(40);
  await width.fill("15,5");
  // 15,5 is read as 15.5, and each arrow adds 0.1, which gives 15.7.
  await userEvent.keyboard("{ArrowUp}{ArrowUp}{Enter}");
  expect(framesOf(desk)[0]?.width).toBe(15.7);
});
