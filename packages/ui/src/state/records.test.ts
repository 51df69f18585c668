import { docFrom, type GlossaryEntry } from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { openNovel } from "./openNovel.fixture";

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1, 12) });
});
afterEach(() => {
  vi.useRealTimers();
});

test("a note shows its new text at once, and goes on trying while the disk is full", async () => {
  const { outside, controller, getState, idOf } = await openNovel();
  const note = controller.notes.addNote(idOf("La libreta"), "uno");
  const { id } = note;
  expect(await controller.notes.updateNote(id, { text: "uno" })).toEqual(note);
  const works = outside.failing("saveNote");
  const saving = controller.notes.updateNote(id, { text: "uno y dos" });
  expect(getState().saveState).toBe("saving");
  expect(await saving).toBeNull();
  controller.notes.addNote(idOf("La libreta"), "sin disco");
  await vi.advanceTimersByTimeAsync(0);
  expect(getState().saveState).toBe("error");
  expect(getState().notes.map(({ text }) => text)).toEqual(["uno y dos", "sin disco"]);
  expect(getState().notice).toMatchObject({ key: "notice.noteSaveFailed", values: { message: "Disco lleno" } });
  works();
  await vi.advanceTimersByTimeAsync(3000);
  expect(await outside.otherDevice().listNotes()).toMatchObject([
    { text: "uno y dos", rev: 2 },
    { text: "sin disco", rev: 1 },
  ]);
  expect(getState()).toMatchObject({ notice: null, saveState: "saved" });
});

test("what another device wrote in a record stays, with the author's change laid over it", async () => {
  const { outside, controller, getState } = await openNovel();
  const { entry } = (await controller.glossary.sendTerm("«Calma chicha»,")) ?? {};
  if (!entry) throw new Error("no entry");
  await outside.otherDevice().saveGlossaryEntry({ ...entry, category: "Mar" }, entry.rev);
  await controller.glossary.updateEntry(entry.id, { definition: docFrom("Ni una gota de viento.") });
  expect(getState().glossary).toMatchObject([{ term: "Calma chicha", category: "Mar", status: "defined", rev: 3 }]);
  expect(await controller.glossary.sendTerm("CALMA  chicha")).toMatchObject({
    created: false,
    entry: { id: entry.id },
  });
  expect(await controller.glossary.sendTerm("«…»")).toBeNull();
});

test("what two devices write in one record unseen by each other stands there together", async () => {
  const { outside, controller, getState, idOf } = await openNovel();
  const { entry } = (await controller.glossary.sendTerm("faro")) ?? {};
  const { id } = controller.bookmarks.addBookmark(idOf("La libreta"), "Revisar");
  await controller.settle();
  const other = outside.otherDevice();
  if (!entry) throw new Error("no entry");
  const theirs = { ...entry, definition: docFrom("Torre con luz."), aliases: ["farola"] };
  await other.saveGlossaryEntry(theirs, entry.rev);
  for (const bookmark of await other.listBookmarks()) await other.saveBookmark({ ...bookmark, name: "¿Quién es?" }, 1);

  void controller.glossary.updateEntry(entry.id, { aliases: ["fanal"] });
  void controller.glossary.updateEntry(entry.id, { definition: docFrom("Se apagó") });
  void controller.glossary.updateEntry(entry.id, { definition: docFrom("Se apagó en 1910.") });
  void controller.bookmarks.renameBookmark(id, "Revisar la luz");
  await controller.settle();
  expect(getState().glossary).toMatchObject([
    { aliases: ["fanal", "farola"], definition: docFrom("Se apagó en 1910.", "Torre con luz.") },
  ]);
  expect(await other.listGlossary()).toEqual(getState().glossary);
  expect(getState().bookmarks).toMatchObject([{ name: "Revisar la luz / ¿Quién es?" }]);
});

test("what the disk took before it told of a failure does not pass for another device's", async () => {
  const { outside, controller, getState } = await openNovel();
  const { entry } = (await controller.glossary.sendTerm("faro")) ?? {};
  if (!entry) throw new Error("no entry");
  const define = (...lines: string[]) => controller.glossary.updateEntry(entry.id, { definition: docFrom(...lines) });
  await define("Una torre.");
  const repair = outside.before("saveGlossaryEntry", async (sent, rev) => {
    await outside.otherDevice().saveGlossaryEntry(sent as GlossaryEntry, rev as number);
    throw new Error("Se perdió la conexión");
  });
  void define("Una torre.", "Da luz.");
  await define("La torre.", "Da luz.");
  repair();
  await controller.settle();
  expect(getState()).toMatchObject({ glossary: [{ definition: docFrom("La torre.", "Da luz.") }], saveState: "saved" });
});

test("of a board that two devices drew on, both drawings stay", async () => {
  const { outside, controller, getState } = await openNovel();
  const board = controller.boards.create("map", " La  bahía ", { pins: 0 });
  await controller.settle();
  await outside.otherDevice().saveBoard({ ...board, data: { pins: "de allá" } }, 1);
  void controller.boards.update(board.id, { pins: 1 });
  await controller.boards.update(board.id, { pins: 2 });
  const kept = (await outside.otherDevice().listBoards()).map(({ name, data }) => [name, data]);
  expect(new Map(kept as [string, object][])).toEqual(
    new Map([
      ["La bahía", { pins: 2 }],
      ["La bahía (copia en conflicto)", { pins: "de allá" }],
    ]),
  );
  expect(getState().boards).toHaveLength(2);
});

test("two words of the glossary become one, unless the surviving one could not be saved", async () => {
  const { outside, controller, getState } = await openNovel();
  const [sea, ocean] = await Promise.all(["mar", "océano"].map((term) => controller.glossary.sendTerm(term)));
  const [target, source] = [sea?.entry.id ?? "", ocean?.entry.id ?? ""];
  controller.glossary.openView(source);
  const works = outside.failing("saveGlossaryEntry");
  await controller.glossary.mergeInto(target, source);
  expect(getState().glossary.find(({ id }) => id === source)?.deletedAt).toBeNull();
  works();
  await controller.glossary.mergeInto(target, source);
  expect(getState()).toMatchObject({ glossaryView: { selectedId: target } });
  await controller.glossary.trashEntry(target);
  const [again] = await Promise.all([controller.glossary.sendTerm("ola"), controller.glossary.sendTerm("Ola")]);
  await controller.glossary.mergeInto(target, again?.entry.id ?? "");
  expect(getState().glossary.filter(({ deletedAt }) => deletedAt === null)).toMatchObject([{ term: "ola" }]);
});

test("files that are no images are refused by name, and the others come in", async () => {
  const { outside, controller, getState } = await openNovel();
  const png = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  outside.picks([
    { name: "faro.png", bytes: png },
    { name: "carta.txt", bytes: new Uint8Array([1]) },
    { name: "nota.txt", bytes: new Uint8Array([2]) },
  ]);
  const [added] = await controller.assets.addFromDialog();
  expect(getState().notice).toMatchObject({ kind: "warning", values: { count: 2, name: "carta.txt" } });
  expect(getState().assets).toEqual([added]);
  await controller.assets.setTags(added?.id ?? "", ["mar", " Mar", "faro"]);
  await controller.assets.rename(added?.id ?? "", " ");
  expect(getState().assets).toMatchObject([{ name: "faro", tags: ["mar", "faro"], rev: 2 }]);
  outside.picks(null);
  expect(await controller.assets.addFromDialog()).toEqual([]);
});
