/*
 * Drives the project service through memoryProjects, with a new disk in memory for each test. Most
 * tests create a project, disturb its files or the disk behind the service's back, and then look
 * at what a save or the next opening makes of it. Sessions are reached through projects.current,
 * and the lock file on the disk tells which project is held open.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { createNode } from "../binder/createNode";
import { findRoot } from "../binder/lookups";
import { newId } from "../record/id";
import { docFrom } from "../scene/docFrom";
import { LocalFolderStore } from "../store/localFolderStore";
import { newDocumentRecord } from "../store/newDocumentRecord";
import type { ProjectManifest } from "../store/records";
import { memoryProjects } from "./memoryProjects";

const onRestored = vi.fn();
let backEnd: ReturnType<typeof memoryProjects>;

beforeEach(() => {
  onRestored.mockClear();
  backEnd = memoryProjects({ onRestored });
});

const create = (title: string) => backEnd.projects.create("/libros", title);
/**
 * The lock is looked up on the disk and not asked of the service, so a lock left behind by a
 * failed or replaced opening would show.
 */
const isLocked = (path: string) => backEnd.files.exists(`${path}/.lock`);
const titlesIn = ({ binder }: ProjectManifest) => binder.map((node) => node.title);

// Only characters that some system forbids are dropped, then dots and spaces at both ends. The
// second title loses ? < > : / and its last dots and space, but keeps ¿ and the «».
test.each([
  ["Mi libro", "Mi libro"],
  ["¿Qué? <fin>: «a/b»... ", "¿Qué fin «ab»"],
  ["... y llovía", "y llovía"],
  ["???", "Proyecto"],
  [" ", "Proyecto"],
])("the folder of «%s» is called «%s»", async (title, folder) => {
  // The calls are awaited one after another, so each finds the folders of those before it, and the
  // number goes before the extension.
  const paths = [await create(title), await create(title), await create(title)].map((session) => session.path);
  expect(paths).toEqual(["", " (2)", " (3)"].map((suffix) => `/libros/${folder}${suffix}.marlevo`));
  // The manifest keeps the characters that the folder name had to drop. A blank title gets a
  // default of its own, longer than the folder's.
  expect((await backEnd.projects.current.store.getManifest()).title).toBe(title.trim() || "Proyecto sin título");
});

test.each([
  ["the folder itself", "/libros/Faro.marlevo", "/libros/Faro.marlevo"],
  ["one inside it", "/libros/Faro.marlevo/docs", "/libros/Faro.marlevo"],
  ["the folder around the only book", "/libros", "/libros/Faro.marlevo"],
  ["one without books", "/", "«/» no es la carpeta de un libro. Elige la del libro, que termina en «.marlevo»."],
])("whoever chooses %s gets the book, or hears what to choose", async (_what, chosen, found) => {
  await create("Faro");
  // The name does not end in the project extension, so this folder must not count as a second
  // book, although it holds a project.json. Otherwise «/libros» would no longer lead to the only
  // one.
  await backEnd.files.writeTextAtomic("/libros/Mar.marlevo.descarga/project.json", "{}"); // still on its way here
  // A refusal is turned into its message, so one table can hold both the paths found and the words
  // the author gets to read.
  expect(await backEnd.projects.findBook(chosen).catch((error) => error.message)).toBe(found);
});

test("the next start does not begin with a project that was left shut, until the author opens it again", async () => {
  const { path } = await backEnd.projects.create("/libros", "Faro");
  await backEnd.projects.leaveShut();
  // The project stays in the list, and the empty time is what marks it as left shut. Opening it
  // again fills the time in.
  expect(await backEnd.recents.read()).toMatchObject([{ path, openedAt: "" }]);
  await backEnd.projects.close();
  await backEnd.projects.open(path);
  expect((await backEnd.recents.read())[0]?.openedAt).not.toBe("");
});

test("no book begins inside another, and one that was moved keeps its place in the list", async () => {
  const { path, manifest } = await create("Faro");
  await expect(backEnd.projects.create(`${path}/docs`, "Mar")).rejects.toThrow("es la carpeta de otro libro");
  // The series is written into the list alone, so it can survive the move only if the old entry is
  // recognised under the new path and kept.
  await backEnd.recents.change(([faro]) => (faro ? [{ ...faro, series: "Saga" }] : []));
  await backEnd.projects.close();
  await backEnd.files.rename(path, "/otros/Faro.marlevo");
  await backEnd.projects.open("/otros/Faro.marlevo");
  expect(await backEnd.recents.read()).toMatchObject([
    { path: "/otros/Faro.marlevo", id: manifest.id, series: "Saga" },
  ]);
});

test("the author always has a project open: the old one is given up only for one that opens", async () => {
  const { path: faro } = await create("Faro");
  // A project file that is cut off cannot be parsed, which is another failure than the missing
  // folder tried next. In both cases the project already open must keep its place and its lock.
  await backEnd.files.writeTextAtomic("/libros/Roto.marlevo/project.json", "{");
  await expect(backEnd.projects.open("/libros/Roto.marlevo")).rejects.toThrow("dañado");
  await expect(backEnd.projects.open("/libros/Nadie.marlevo")).rejects.toThrow("ya no está en «/libros/Nadie");
  expect(backEnd.projects.current.path).toBe(faro);
  // The refused project must not stay locked either, or a later opening would find a lock that
  // nobody holds.
  expect([await isLocked(faro), await isLocked("/libros/Roto.marlevo")]).toEqual([true, false]);

  const { path: mar } = await create("Mar");
  expect([await isLocked(faro), await isLocked(mar)]).toEqual([false, true]);
  // Three openings are asked for at once, without waiting in between. The last one asked for has
  // to win, and the other project must not keep its lock.
  await Promise.all([backEnd.projects.open(faro), backEnd.projects.open(mar), backEnd.projects.open(faro)]);
  expect([await isLocked(faro), await isLocked(mar)]).toEqual([true, false]);
  // The slash at the end makes no other project of it. Opening the one that is already open must
  // not take its own lock for the trace of a crash.
  expect(await backEnd.projects.open(`${faro}/`)).toMatchObject({ path: faro, recovery: { uncleanShutdown: false } });

  await backEnd.projects.close();
  // Closing a second time, with nothing open, completes without an error.
  await backEnd.projects.close();
  expect(await isLocked(faro)).toBe(false);
  expect(() => backEnd.projects.current).toThrow("Proyecto no válido: no hay un proyecto abierto.");
});

test("what a window that broke down had not saved comes back with its project, and nothing that it had", async () => {
  const { path, manifest } = await create("Faro");
  const { node, binder } = createNode(manifest.binder, {
    kind: "text",
    title: "Uno",
    parentId: findRoot(manifest.binder, "manuscript").id,
  });
  // These are taken from the first session and used on after the same project is opened again, so
  // they have to go on working.
  const { typed, store, saveManifest, saveDocument } = backEnd.projects.current;
  await saveManifest({ ...manifest, binder }, manifest.rev);
  const place = { nodeId: node.id, block: 0, offset: 4, at: 7 };
  // The change replaces the first block, the only one in these scenes, with the whole text typed
  // so far.
  const typedIn = (text: string) => ({ from: 0, removed: 1, blocks: docFrom(text).content });

  // No document has been saved for this node yet, so the typed words build on a new, empty record.
  // Opening the project has to create the scene's file from them.
  typed.keep(place, typedIn("Nadie"), newDocumentRecord(node.id, docFrom())); // its very first words
  expect(await backEnd.projects.open(path)).toMatchObject({ lastPlace: place });
  const first = await store.loadDocument(node.id);
  expect(first.content).toEqual(docFrom("Nadie"));

  // The save goes further than what is kept next. That text still builds on the record from before
  // the save, so bringing it back would undo newer words.
  await saveDocument({ ...first, content: docFrom("Nadie subía ya") }, first.rev);
  typed.keep(place, typedIn("Nadie"), first);
  await backEnd.projects.open(path);
  const second = await store.loadDocument(node.id);
  expect(second.content).toEqual(docFrom("Nadie subía ya"));

  // The disk refused a save, and takes one again when the window breaks down.
  await backEnd.projects.keepUnsaved({
    outline: null,
    texts: [{ record: second, written: docFrom("Nadie subía ya al") }],
    records: {},
  });
  await backEnd.projects.open(path);
  expect(backEnd.projects.cameUnsaved).toBe(true);
  // The typed words name the same record as the unsaved text brought back just before. They must
  // still come through, with nothing left waiting for the window.
  typed.keep(place, typedIn("Nadie subía ya al faro"), second);
  expect(await backEnd.projects.open(path)).toMatchObject({ unsaved: null });
});

test.each(["the disk refuses it", "a shared drive has put another computer's text there"])(
  "what a window that broke down had not saved waits for the next one when %s",
  async (reason) => {
    const { path } = await create("Faro");
    const { typed, store, saveDocument } = backEnd.projects.current;
    const scene = await saveDocument(newDocumentRecord(newId(), docFrom("Nadie")), 0);
    // The revision is the same as that of the scene saved here; only the time and the text differ.
    // A check by revision alone would overwrite the other computer's words.
    const theirs = { ...scene, updatedAt: "2026-03-01T10:00:00.000Z", content: docFrom("Todos") };
    const isRefused = reason.startsWith("the disk");
    // Only writes to the scenes' folder fail, so the unsaved text can still be kept elsewhere on
    // the disk.
    if (isRefused)
      backEnd.files.fails = (operation, file) => operation === "write" && file.includes("/docs/") && "ENOSPC";
    else await backEnd.files.writeTextAtomic(`${path}/docs/${scene.id}.json`, JSON.stringify(theirs));
    const place = { nodeId: scene.id, block: 0, offset: 4, at: 7 };
    typed.keep(place, { from: 0, removed: 1, blocks: docFrom("Nadie subía").content }, scene);
    const texts = [{ record: scene, written: docFrom("Nadie subía") }];
    // The second round proves that handing the unsaved text to a window does not use it up while
    // it is still not in the project.
    for (let time = 0; time < 2; time++) {
      expect(await backEnd.projects.open(path)).toMatchObject({ lastPlace: place, unsaved: { texts } });
    }
    // Whichever way the text was held up, the scene's file stays as it was: the old text on a
    // refusing disk, the other computer's on a shared drive.
    expect(await store.loadDocument(scene.id)).toEqual(isRefused ? scene : theirs);
  },
);

test("of the scene saved last only what changed has to come, and the place in it outlives the project", async () => {
  const { path } = await create("Faro");
  const project = backEnd.projects.current;
  const scene = await project.saveDocument(newDocumentRecord(newId(), docFrom("uno", "dos", "tres")), 0);
  // Blocks count from 0, so this puts one new block in the place of «dos» and leaves its
  // neighbours alone.
  const change = { from: 1, removed: 1, blocks: docFrom("dos y medio").content };
  const saved = await project.saveChange(scene.id, change, 1);
  expect(await project.store.loadDocument(scene.id)).toMatchObject({
    ...saved,
    content: docFrom("uno", "dos y medio", "tres"),
  });
  // Each of these changes has nothing to fit on: the first builds on revision 1, which the save
  // has passed, the second names an unknown scene, and the third starts at block 3 where the
  // blocks end at 2. The answer is null and not an error.
  expect(await project.saveChange(scene.id, change, 1)).toBeNull();
  expect(await project.saveChange(newId(), change, 2)).toBeNull();
  expect(await project.saveChange(scene.id, { ...change, from: 3 }, 2)).toBeNull();

  const place = { nodeId: scene.id, block: 1, offset: 4, at: 1000 };
  await backEnd.projects.keepPlace(place);
  await backEnd.projects.close();
  expect(await backEnd.projects.open(path)).toMatchObject({ lastPlace: place });
});

test("a recent list that cannot be written is no reason to refuse a project", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  // Writing fails only under /datos, where the recent list lies. The project's own folder under
  // /libros still takes its files.
  backEnd.files.fails = (operation, path) => operation === "write" && path.startsWith("/datos") && "EROFS";
  await create("Faro");
  expect(backEnd.projects.isOpen).toBe(true);
});

test("when another device wrote the outline too, both changes count and later saves go on", async () => {
  const { path, manifest } = await create("Faro");
  const manuscript = findRoot(manifest.binder, "manuscript").id;
  const withScene = (title: string) => ({
    ...manifest,
    binder: createNode(manifest.binder, { kind: "text", title, parentId: manuscript }).binder,
  });
  // A second store on the same disk writes the outline from the same revision, unnoticed by the
  // open session.
  await new LocalFolderStore(backEnd.files, path).saveManifest(withScene("De la nube"), manifest.rev);

  // The revision given is the one from before the other device's save. The file has moved on
  // since, so the two outlines are merged and neither scene is lost.
  const merged = await backEnd.projects.current.saveManifest(withScene("De aquí"), manifest.rev);
  expect(titlesIn(merged)).toEqual(expect.arrayContaining(["De la nube", "De aquí"]));
  // An old outline without changes of its own adds nothing. It gets the merged one back under the
  // same revision, and does not take the new scenes out.
  const seen = await backEnd.projects.current.saveManifest(manifest, manifest.rev); // a window that only looks
  expect(seen.rev).toBe(merged.rev);
  const next = await backEnd.projects.current.saveManifest({ ...merged, title: "El faro" }, merged.rev);
  expect(next).toMatchObject({ title: "El faro", rev: merged.rev + 1, binder: merged.binder });

  // An outline with another project's id, or without a binder, is refused even when its revision
  // is the right one.
  for (const wrong of [{ id: newId() }, { binder: undefined }]) {
    const manifest = { ...next, ...wrong } as ProjectManifest;
    await expect(backEnd.projects.current.saveManifest(manifest, next.rev)).rejects.toThrow("Proyecto no válido");
  }
});

test("a damaged scene is read from its copy, the author is told, and it can be saved again", async () => {
  const { path } = await create("Faro");
  const { current } = backEnd.projects;
  const first = await current.saveDocument(newDocumentRecord(newId(), docFrom("uno")), 0);
  // The second save leaves the text before it, «uno», as the copy. That is what comes back once
  // the file is damaged, so «dos» is lost.
  await current.saveDocument({ ...first, content: docFrom("dos") }, 1);
  await backEnd.files.writeTextAtomic(`${path}/docs/${first.id}.json`, "{");
  const copy = await current.store.loadDocument(first.id);
  expect(copy.content).toEqual(docFrom("uno"));
  // The list must match in length too, so the author is told once about this one scene.
  await expect.poll(() => onRestored.mock.calls).toMatchObject([[{ restoredFromBackup: [first.id] }]]);
  // The save builds on the copy's revision and not on that of the damaged file, so it arrives at 2
  // a second time.
  expect(await current.saveDocument({ ...copy, content: docFrom("tres") }, copy.rev)).toMatchObject({ rev: 2 });
});

test("a duplicate lies beside its project and heads the recent list, while the project stays open", async () => {
  const { path, manifest } = await create("Saga");
  // An empty folder already has the name the duplicate would get. The folder therefore takes a
  // number, while the title stays without one.
  await backEnd.files.ensureDir("/libros/Saga (copia).marlevo");
  const [copy] = (await backEnd.projects.duplicate(`${path}/`)).recents;
  expect(copy).toMatchObject({ path: "/libros/Saga (copia) 2.marlevo", title: "Saga (copia)" });
  expect(backEnd.projects.current.path).toBe(path);
  const opened = await backEnd.projects.open(copy?.path ?? "");
  expect(opened.manifest).toMatchObject({ title: "Saga (copia)", binder: manifest.binder });
  // The duplicate needs an id of its own: a project that was moved is known again by its id, and
  // the two would be taken for one.
  expect(opened.manifest.id).not.toBe(manifest.id);
});

test("closing waits for a duplicate that is being made", async () => {
  const { path } = await create("Saga");
  // Not awaited on purpose, so that the closing begins while the copy is still being made.
  const duplicated = backEnd.projects.duplicate(path);
  await backEnd.projects.close();
  expect(await backEnd.files.exists("/libros/Saga (copia).marlevo/project.json")).toBe(true);
  // Awaited at the end, so that a duplicate that failed would fail the test too.
  await duplicated;
});

test("whole words are replaced in every scene, also while the index is still filling up", async () => {
  const { manifest } = await create("Faro");
  const { current } = backEnd.projects;
  let { binder } = manifest;
  for (const text of ["El faro", "Un farol", "Otro Faro"]) {
    const made = createNode(binder, { kind: "text", title: text, parentId: findRoot(binder, "manuscript").id });
    binder = made.binder;
    await current.saveDocument(newDocumentRecord(made.node.id, docFrom(text)), 0);
  }
  await current.saveManifest({ ...manifest, binder }, manifest.rev);
  const request = { find: "faro", replaceWith: "puerto", matchCase: false, wholeWord: true };
  // The rebuild is left running. Until it is done the index cannot name the scenes with a word, so
  // the preview has to find them without its help.
  const rebuilding = current.search.rebuild();
  const found = await current.previewReplace(request);
  expect(found.scenes.map((scene) => scene.title)).toEqual(["El faro", "Otro Faro"]);
  await rebuilding;

  // The next preview stops this one. The error is caught right here, because the promise is
  // rejected before anybody awaits it.
  const overtaken = current.previewReplace(request).catch((error) => error.name); // the author has typed on
  expect(await current.previewReplace(request)).toEqual(found);
  expect(await overtaken).toBe("AbortError");

  const ids = found.scenes.map((scene) => scene.nodeId);
  expect(await current.applyReplace(request, ids)).toMatchObject({ total: 2, skipped: [] });
  // The search finds the new word in the text, while the titles still say «faro»: replacing leaves
  // them alone.
  expect((await current.search.search("puerto")).results.map((scene) => scene.title)).toEqual(["El faro", "Otro Faro"]);
  expect((await current.previewReplace(request)).total).toBe(0);
});
