import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { expect, test } from "vitest";
import type { Flow } from "../flow/flow";
import { flowPlan } from "../flow/flowPlan";
import { prepareBlocks } from "../flow/prepareBlocks";
import { applyFormatToBook } from "../format/applyFormatToBook";
import { currentMargins } from "../format/currentMargins";
import { effectiveFrames } from "../frames/effectiveFrames";
import { addFrame, removeFrame, updateFrame } from "../frames/frameEdits";
import { framesOnMaster, framesOnPage } from "../frames/framesOnPage";
import { bookOf, picture, withFrames } from "../pages/book.fixture";
import type { ManuscriptBlock } from "../source/manuscriptSource";
import { deleteParagraphStyle } from "../styles/deleteStyle";
import { STYLE_IDS } from "../styles/styleIds";
import type { FlowOffset } from "../text/textOffset";
import { applyMasterToPages } from "./applyMasterToPages";
import { masterOptionsOf, setMasterOptions } from "./masterOptions";
import { mirrorFrame } from "./masterSides";

const book = bookOf(3);
const masterId = book.masters[0]?.id ?? "";
const optionsOf = (bundle: LayoutBundle) => masterOptionsOf(bundle, masterId);
const frameOn = (bundle: LayoutBundle, page: number, id: string) =>
  effectiveFrames(bundle, page).find(({ frame }) => frame.id === id)?.frame;

test("each side of a master has its page number and its header", () => {
  expect(optionsOf(book)).toEqual({
    folio: { right: "bottom-center", left: "bottom-center" },
    header: { right: "", left: "" },
  });
  const changed = setMasterOptions(book, masterId, {
    folio: { right: "top-outside", left: "bottom-outside" },
    header: { right: " El faro ", left: "  " },
  });
  expect(optionsOf(changed)).toEqual({
    folio: { right: "top-outside", left: "bottom-outside" },
    header: { right: " El faro ", left: "" },
  });
  expect(frameOn(changed, 0, "encabezado")).toMatchObject({ x: 35, y: 8, width: 89.4, text: " El faro " });
  expect(frameOn(changed, 0, "numero")).toMatchObject({ y: 8, align: "right" });
  expect(frameOn(changed, 1, "numero")).toMatchObject({ x: 16, y: 212.6, align: "left" });
  expect(optionsOf(setMasterOptions(changed, masterId, { folio: { left: "none" } })).folio.left).toBe("none");
  expect(setMasterOptions(book, "otra", {})).toBe(book);
});

test("the author's own frames on a master survive, and a book without a style for headers gets one", () => {
  const styles = { ...book.styles, paragraphStyles: book.styles.paragraphStyles.slice(0, 1) };
  const adorned = addFrame(
    { ...book, styles },
    { kind: "master", masterId, side: "right" },
    picture("orla", 10, 5, 20, 8),
  );
  const changed = setMasterOptions(adorned.bundle, masterId, { header: { right: "x".repeat(130) } });
  expect(frameOn(changed, 0, "orla")?.x).toBe(10);
  expect(frameOn(changed, 1, "orla")?.x).toBe(122.4);
  expect(frameOn(changed, 0, "encabezado")?.text).toHaveLength(120);
  expect(changed.styles.paragraphStyles).toMatchObject([{ id: "estilo-cuerpo" }, { id: "estilo-encabezado" }]);
});

test("another format keeps headers and numbers in place on all pages", () => {
  const before = setMasterOptions(book, masterId, { folio: { left: "top-outside" }, header: { right: "El faro" } });
  const changed = applyFormatToBook(before, { size: { width: 150 }, margins: { top: 12, bottom: 500 } });
  expect(optionsOf(changed)).toEqual(optionsOf(before));
  expect(currentMargins(changed)).toEqual({ inside: 23, outside: 16, top: 12, bottom: 109.3 });
  expect(frameOn(changed, 1, "principal")).toMatchObject({ x: 16, width: 111 });
  expect(frameOn(changed, 0, "encabezado")?.y).toBe(2);
  const tiny = applyFormatToBook(book, { size: { width: 5, height: Number.NaN }, bleed: 25, facingPages: false });
  expect(tiny.document).toMatchObject({
    defaultPageSize: { width: 20, height: 20 },
    bleed: { top: 20, inside: 20 },
    facingPages: false,
  });
});

test("margins follow the text frame that the author moved on the master", () => {
  const target = { kind: "master", masterId, side: "right" } as const;
  const moved = setMasterOptions(updateFrame(book, target, "principal", { x: -4, width: 100.37 }), masterId, {});
  expect(currentMargins(moved)).toMatchObject({ inside: 0, outside: 56.03 });
  expect(frameOn(moved, 1, "principal")).toMatchObject({ x: 56.03, width: 96.37 });
});

test("a master gets its frames back where they fit, in a style that there is", () => {
  const small = applyFormatToBook(book, { size: { width: 30, height: 30 } });
  const bare = removeFrame(small, { kind: "master", masterId, side: "right" }, "principal");
  const again = setMasterOptions(bare, masterId, {});
  expect(frameOn(again, 0, "principal")).toMatchObject({ width: 10, height: 10 });

  const plain = deleteParagraphStyle(book, STYLE_IDS.pageNumber);
  const numbered = setMasterOptions(plain, masterId, {});
  const number = framesOnMaster(numbered, "right", nothingOn(numbered)).find(({ id }) => id === "numero");
  expect(number?.content).toMatchObject({ css: { fontFamily: expect.any(String) } });
});

test("a page without text shows nothing of its master, and one on which a chapter or credits open has no running head", () => {
  const headed = setMasterOptions(book, masterId, { header: { left: "El faro", right: "El faro" } });
  const adorned = addFrame(headed, { kind: "master", masterId, side: "right" }, picture("viñeta", 0, 0, 9, 9)).bundle;
  const text = [{ text: "a" }];
  const blocks: readonly ManuscriptBlock[] = [
    { id: "título", type: "chapterTitle", text },
    { id: "texto", type: "paragraph", text },
    { id: "créditos", type: "paragraph", text, opensPage: true },
  ];
  const slots = prepareBlocks({ schemaVersion: 1, storyId: "s", blocks }, book.styles).map((block) => [
    { block, start: 0 as FlowOffset, end: 1 as FlowOffset },
  ]);
  const shown = [0, 1, 2, 3].map((page) =>
    framesOnPage(adorned, page, { ...nothingOn(adorned), slots }).map(({ id }) => id),
  );
  expect(shown).toEqual([
    ["principal", "numero", "viñeta"],
    ["principal", "encabezado", "numero"],
    ["principal", "numero", "viñeta"],
    ["principal"],
  ]);
  const own = updateFrame(adorned, { kind: "page", index: 2 }, "numero", { y: 9 });
  expect(framesOnPage(own, 2, nothingOn(own)).map(({ id }) => id)).toEqual(["principal", "numero"]);
});

const nothingOn = (bundle: LayoutBundle): Flow => ({ blocks: [], plan: flowPlan(bundle), slots: [] });

test("a mirrored frame keeps its distance to the spine", () => {
  const frame: LayoutFrame = { id: "a", kind: "text", x: 20, y: 0, width: 100, height: 9, align: "left" };
  expect(mirrorFrame(frame, 152.4)).toEqual({ ...frame, x: 32.4, align: "right" });
});

test("a page gets back what was taken off it when it is given its own master again, the text last", () => {
  let bare = ["principal", "numero"].reduce((it, id) => removeFrame(it, { kind: "page", index: 1 }, id), book);
  for (const shown of [["numero"], ["principal", "numero"]]) {
    bare = applyMasterToPages(bare, [book.pages[1]?.id ?? ""], masterId);
    expect(effectiveFrames(bare, 1).map(({ frame }) => frame.id)).toEqual(shown);
  }
});

test("a page without a master keeps its text, under its own pictures", () => {
  const illustrated = withFrames(book, 1, [picture("mar", 0, 0, 9, 9)]);
  const left = applyMasterToPages(illustrated, [book.pages[1]?.id ?? ""], null);
  expect(left.pages[1]).toMatchObject({ masterId: null, rev: 2, frames: [{ id: "principal", x: 16 }, { id: "mar" }] });
  expect(left.pages[0]).toBe(illustrated.pages[0]);
  const wide = applyFormatToBook(left, { size: { width: 100 }, margins: { outside: 10 } });
  expect(wide.pages[1]?.frames).toMatchObject([
    { x: 10, width: 67 },
    { id: "mar", x: 0, width: 5.625 },
  ]);
  const back = applyMasterToPages(wide, null, masterId);
  expect(back.pages.map((page) => page.masterId)).toEqual(Array(3).fill(masterId));
  expect(back.pages[1]?.frames).toMatchObject([{ id: "mar" }]);
  const moved = updateFrame(left, { kind: "page", index: 1 }, "principal", { height: 50 });
  expect(applyMasterToPages(moved, null, masterId).pages[1]?.frames).toHaveLength(2);
  for (const [ids, id] of [
    [null, "otra"],
    [null, masterId],
    [[], null],
  ] as const) {
    expect(applyMasterToPages(book, ids, id)).toBe(book);
  }
});
