import {
  createNode,
  docFrom,
  findRoot,
  isDeleted,
  makeLocator,
  newDocumentRecord,
  newNote,
  trashNode,
  withDefinition,
  withUnsentScenes,
  withWords,
} from "@marlevo/core";
import { expect, test, vi } from "vitest";
import { createMemoryHost } from "../host/memoryHost";
import { openNovel } from "./openNovel.fixture";

let tell: (relPaths: readonly string[]) => void = () => {};

function openSynced() {
  const onTakenIn = (listener: typeof tell) => {
    tell = listener;
    return () => {};
  };
  return openNovel({ I: ["uno", "dos"] }, { ...createMemoryHost(), onTakenIn });
}

test("what a sync brings shows at once, and the author goes on saving", async () => {
  const { outside, controller, getState, idOf, type, savedTextOf } = await openSynced();
  const sceneId = idOf("I");
  await controller.select(sceneId);

  const elsewhere = outside.otherDevice();
  const scene = await elsewhere.loadDocument(sceneId);
  await elsewhere.saveDocument({ ...scene, content: docFrom("solo dos") }, scene.rev);
  const manifest = await elsewhere.getManifest();
  const parentId = findRoot(manifest.binder, "manuscript").id;
  const { binder, node } = createNode(manifest.binder, { kind: "text", title: "Del portátil", parentId });
  await elsewhere.saveDocument(newDocumentRecord(node.id, docFrom("nuevo")), 0);
  await elsewhere.saveManifest({ ...manifest, binder }, manifest.rev);
  tell(["project.json", `docs/${sceneId}.json`, `docs/${node.id}.json`]);

  await vi.waitFor(() => expect(idOf("Del portátil")).toBe(node.id));
  await vi.waitFor(() => expect(controller.currentContent()).toEqual(docFrom("solo dos")));
  type("solo dos\ny tres");
  controller.rename(node.id, "Del portátil, visto aquí");
  expect(await controller.settle()).toBe(true);
  expect(await savedTextOf("I")).toBe("solo dos\ny tres");
  expect((await elsewhere.getManifest()).binder.map(({ title }) => title)).toContain("Del portátil, visto aquí");
  expect(getState()).toMatchObject({ notice: null });
  expect(getState().manifest?.binder.filter(({ title }) => title.includes("copia en conflicto"))).toEqual([]);
});

test("a scene that came without its text shows it as soon as it comes", async () => {
  const { outside, controller, getState } = await openSynced();
  const elsewhere = outside.otherDevice();
  const manifest = await elsewhere.getManifest();
  const parentId = findRoot(manifest.binder, "manuscript").id;
  const { binder, node } = createNode(manifest.binder, { kind: "text", title: "Larga", parentId });
  await elsewhere.saveManifest({ ...manifest, binder: withWords(binder, node.id, 90_000) }, manifest.rev);
  tell(["project.json"]);
  await vi.waitFor(() => expect(getState().manifest?.binder).toContainEqual(expect.objectContaining({ id: node.id })));
  await controller.select(node.id);
  expect(getState()).toMatchObject({ editing: null, loading: "elsewhere" });

  await elsewhere.saveDocument(newDocumentRecord(node.id, docFrom("ya dividida")), 0);
  tell([`docs/${node.id}.json`]);
  await vi.waitFor(() => expect(controller.currentContent()).toEqual(docFrom("ya dividida")));
  expect(getState().loading).toBe("done");
});

test("an older text makes way for the news that the scene has grown too long elsewhere, unless the author opens it", async () => {
  const { outside, controller, getState, idOf, type } = await openSynced();
  const id = idOf("I");
  await controller.select(id);
  const elsewhere = outside.otherDevice();
  const manifest = await elsewhere.getManifest();
  const marked = withUnsentScenes(manifest, new Map([[id, { rev: 9, cloudRev: 1 }]]));
  await elsewhere.saveManifest(marked, manifest.rev);
  tell(["project.json"]);
  await vi.waitFor(() => expect(getState()).toMatchObject({ editing: null, loading: "outdated" }));

  await controller.beginAnew();
  expect(controller.currentContent()).toEqual(docFrom("uno", "dos"));
  type("uno dos tres");
  tell(["project.json"]);
  await controller.settle();
  expect(getState()).toMatchObject({ editing: { nodeId: id }, loading: "done" });
});

test.each([
  ["in it", "uno\ndos, y tres", undefined],
  ["about it", "uno\ndos", "Dos, y tres."],
])(
  "a scene that another computer throws away stays open, and comes back with its folder when the author writes %s",
  async (_where, text, synopsis) => {
    const { outside, controller, getState, idOf, type, savedTextOf } = await openSynced();
    await controller.select(idOf("I"));
    controller.addNode("folder");
    const folderId = getState().renamingId ?? "";
    controller.move(idOf("I"), folderId, 0);
    await controller.settle();

    const elsewhere = outside.otherDevice();
    const outline = await elsewhere.getManifest();
    await elsewhere.saveManifest({ ...outline, binder: trashNode(outline.binder, folderId) }, outline.rev);
    tell(["project.json"]);
    await vi.waitFor(() => expect(getState().notice).toMatchObject({ key: "notice.trashed", values: { title: "I" } }));
    expect(controller.currentContent()).toEqual(docFrom("uno", "dos"));

    if (synopsis) controller.setNodeInfo(idOf("I"), { synopsis });
    else type(text);
    await controller.settle();
    expect(await savedTextOf("I")).toBe(text);
    expect(makeLocator((await elsewhere.getManifest()).binder)(idOf("I"))).toMatchObject({
      alive: true,
      node: { parentId: folderId, ...(synopsis && { synopsis }) },
    });
    expect(getState().notice).toBeNull();
  },
);

test.each([
  ["stays while its card is open", null, []],
  ["stays while its card is open, also when it is ticked off", { resolved: true }, []],
  ["is there again once more is written in it", { text: "¿Y Tomás? No." }, ["¿Y Tomás? No."]],
])("a note that another computer deletes %s", async (_what, change, left) => {
  const { outside, controller, getState, idOf } = await openSynced();
  const { id } = controller.notes.addNote(idOf("I"), "¿Y Tomás?");
  const close = controller.keepOpen("notes", id);
  await controller.settle();
  const elsewhere = outside.otherDevice();
  for (const note of await elsewhere.listNotes()) {
    await elsewhere.saveNote({ ...note, deletedAt: note.updatedAt }, note.rev);
  }
  tell([`notes/${id}.json`]);
  await controller.settle();
  expect(getState().notes).toMatchObject([{ text: "¿Y Tomás?", deletedAt: null }]);

  if (change) void controller.notes.updateNote(id, change);
  close();
  await controller.settle();
  for (const notes of [getState().notes, await elsewhere.listNotes()]) {
    expect(notes.flatMap((note) => (isDeleted(note) ? [] : note.text))).toEqual(left);
  }
});

test.each(["is not known here yet", "has come while its card was open"])(
  "what is typed into a note stands beside what another computer wrote there, also when that %s",
  async (when) => {
    const { outside, controller, getState, idOf } = await openSynced();
    const { id } = controller.notes.addNote(idOf("I"), "Revisar la luz.");
    await controller.settle();
    const elsewhere = outside.otherDevice();
    for (const note of await elsewhere.listNotes()) {
      await elsewhere.saveNote({ ...note, text: "Revisar la luz. ¿Y el farero?" }, note.rev);
    }
    if (when.startsWith("has")) {
      tell([`notes/${id}.json`]);
      await vi.waitFor(() => expect(getState().notes[0]?.text).toContain("farero"));
    }
    void controller.notes.updateNote(id, { text: "Revisar la luz de la torre." }, "Revisar la luz.");
    await controller.settle();
    expect((await elsewhere.listNotes())[0]?.text).toBe("Revisar la luz de la torre. ¿Y el farero?");
  },
);

test("what a shared drive has put in place of notes, meanings and maps shows when the author comes back, and is read once", async () => {
  const { host, outside, controller, getState, idOf } = await openNovel();
  await controller.glossary.sendTerm("faro");
  controller.boards.create("map", "Costa");
  await controller.settle();
  const elsewhere = outside.otherDevice();
  for (const entry of await elsewhere.listGlossary()) {
    await elsewhere.saveGlossaryEntry(withDefinition(entry, docFrom("Torre con luz.")), entry.rev);
  }
  for (const map of await elsewhere.listBoards()) await elsewhere.saveBoard({ ...map, data: { pins: 1 } }, map.rev);
  await elsewhere.saveNote(newNote(idOf("La libreta"), "¿Y Tomás?"), 0);

  const readSoFar = () => outside.callsOf("listBoards").length + outside.callsOf("listNotes").length;
  const before = readSoFar();
  await controller.lookAtDisk();
  await controller.settle();
  expect(getState()).toMatchObject({
    glossary: [{ definition: docFrom("Torre con luz.") }],
    boards: [{ name: "Costa", data: { pins: 1 } }],
    notes: [{ text: "¿Y Tomás?" }],
    notice: null,
  });
  controller.notes.addNote(idOf("La libreta"), "Sí.");
  await controller.settle();
  await controller.lookAtDisk();
  await controller.settle();
  expect(readSoFar()).toBe(before + 2);

  const [map] = await elsewhere.listBoards();
  const saved = { ...map, data: { pins: 2 }, updatedAt: "2099-01-01T10:00:00.000Z" }; // as often as the one from here
  await outside.files.writeTextAtomic(`/libros/El faro.marlevo/lore/${map?.id}.json`, JSON.stringify(saved));
  await host.listBoards(); // for something else than the screens
  await controller.lookAtDisk();
  await controller.settle();
  expect(getState().boards).toMatchObject([{ data: { pins: 2 } }]);
});
