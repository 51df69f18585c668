import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { createNode } from "../binder/createNode";
import { sectionOf } from "../binder/lookups";
import { setNodeInfo } from "../binder/nodeInfo";
import type { Note } from "../notes/note";
import { createMeta } from "../record/entityMeta";
import { newId } from "../record/id";
import { docFrom } from "../scene/docFrom";
import { contentPlainText } from "../scene/nodeText";
import { EMPTY_DOCUMENT } from "../scene/sceneContent";
import { duplicateProject } from "./duplicateProject";
import { joinPath } from "./joinPath";
import { LocalFolderStore, type StoreOptions } from "./localFolderStore";
import { MemoryFiles } from "./memoryFiles";
import { newDocumentRecord } from "./newDocumentRecord";
import type { DocumentRecord } from "./records";

const ROOT = "/libros/Faro.marlevo";
let files: MemoryFiles;
let store: LocalFolderStore;
let minutes: number;

const options: Partial<StoreOptions> = {
  deviceId: "portátil",
  heartbeatMs: 0,
  now: () => new Date(Date.UTC(2026, 2, 1, 10, minutes)),
};

beforeEach(async () => {
  files = new MemoryFiles();
  minutes = 0;
  ({ store } = await LocalFolderStore.create(files, ROOT, { title: " Faro " }, options));
});

test("a new project has its five sections, a lock, and files that people can read", async () => {
  const manifest = await store.getManifest();
  expect(manifest).toMatchObject({ title: "Faro", language: "es", rev: 1 });
  expect(manifest.binder.map((node) => node.role)).toEqual(["manuscript", "bible", "notes", "research", "trash"]);
  expect(await textOf("project.json")).toMatch(/^\{\n {2}"id": "[\s\S]*\n\}$/);
  await store.close();
  expect(await files.exists(`${ROOT}/.lock`)).toBe(false);
  await expect(LocalFolderStore.create(files, ROOT, { title: "Otro" })).rejects.toThrow("ya existe un proyecto");
});

test("a save goes over what its author has seen, and over nothing else", async () => {
  const scene = await store.saveDocument(newScene("uno"), 0);
  const results = await Promise.allSettled([
    store.saveDocument(withText(scene, "dos"), 1),
    store.saveDocument(withText(scene, "otro dos"), 1),
    store.saveDocument(withText({ ...scene, rev: 99 }, "tres"), 2),
  ]);
  expect(results).toMatchObject([
    { value: { rev: 2 } },
    { reason: { name: "RevisionConflictError", id: scene.id, expectedRev: 1, actualRev: 2 } },
    { value: { rev: 3 } },
  ]);
  expect(textIn(await store.loadDocument(scene.id))).toBe("tres");
});

test("a change that somebody else wrote is noticed, and kept when it is written over", async () => {
  const scene = await store.saveDocument(newScene("uno"), 0);
  const sync = new LocalFolderStore(files, ROOT, options);
  await sync.saveDocument(withText(scene, "de la nube"), 1);
  for (const text of ["dos", "tres"]) {
    await expect(store.saveDocument(withText(scene, text), 1)).rejects.toMatchObject({ actualRev: 2 });
  }
  await store.saveDocument(withText(scene, "tres"), 2);
  const [newest = ""] = await store.listDocumentBackups(scene.id);
  expect(textIn(await store.loadDocumentBackup(scene.id, newest))).toBe("de la nube");
});

test("another text that a shared drive puts in place of the one that was read is noticed, though it has the same revision", async () => {
  const scene = await store.saveDocument(newScene("uno"), 0);
  const theirs = { ...withText(scene, "uno, del portátil"), updatedAt: "2026-03-01T09:59:00.000Z" };
  await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, JSON.stringify(theirs));
  const found = await store.loadDocument(scene.id); // the search has read it, and the author has not
  for (let tries = 0; tries < 2; tries++) {
    const saving = store.saveDocument(withText(scene, "dos"), 1);
    await expect(saving).rejects.toMatchObject({ name: "RevisionConflictError" });
  }
  expect(await store.loadDocument(scene.id)).toEqual(theirs);
  const saved = await store.saveDocument(withText(found, "dos, del portátil"), 1);
  for (const other of [theirs, { ...theirs, rev: 2 }]) {
    await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, JSON.stringify(other)); // an older one first
    await store.loadDocument(scene.id);
  }
  await expect(store.saveDocument(saved, 2)).rejects.toMatchObject({ name: "RevisionConflictError" });
});

test("what was saved last in a scene has a copy when a shared drive puts another computer's text in its place", async () => {
  const [left, open] = [await store.saveDocument(newScene("uno"), 0), await store.saveDocument(newScene("uno"), 0)];
  for (const scene of [{ ...left, rev: 2 }, open]) {
    const theirs = { ...withText(scene, "del portátil"), updatedAt: "2026-03-01T10:00:01.000Z" };
    await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, JSON.stringify(theirs));
  }
  await store.saveDocument(withText(await store.loadDocument(open.id), "del portátil y de aquí"), 1);
  await store.close();
  expect(await copiedTexts(left.id)).toEqual(["del portátil", "uno"]);
  expect(await copiedTexts(open.id)).toEqual(["del portátil y de aquí", "del portátil", "uno"]);
});

test("a change that another program made in the file itself is kept too", async () => {
  const scene = await store.saveDocument(await store.saveDocument(newScene("uno"), 0), 1);
  const file = `docs/${scene.id}.json`;
  await files.writeTextAtomic(`${ROOT}/${file}`, `\uFEFF${(await textOf(file)).replace("uno", "uno, a mano")}`);
  expect(textIn(await store.loadDocument(scene.id))).toBe("uno, a mano");
  await store.saveDocument(withText(scene, "dos"), 2);
  expect(await copiedTexts(scene.id)).toEqual(["uno, a mano", "uno"]);
});

test("two stores that write one scene at once lose none of their saves", async () => {
  const { id } = await store.saveDocument(newScene("uno"), 0);
  const acknowledged: number[] = [];
  const saveOften = async (writer: LocalFolderStore) => {
    for (let time = 0; time < 50; time++) {
      const scene = await writer.loadDocument(id);
      const saved = await writer.saveDocument(scene, scene.rev).catch(() => null); // the other one was faster
      if (saved) acknowledged.push(saved.rev);
    }
  };
  await Promise.all([saveOften(store), saveOften(new LocalFolderStore(files, ROOT, options))]);
  expect(acknowledged.toSorted((a, b) => a - b)).toEqual(acknowledged.map((_, i) => i + 2));
  expect(await store.loadDocument(id)).toMatchObject({ rev: acknowledged.length + 1 });
});

test("while the author types, one copy in five minutes is kept, and twenty in all", async () => {
  let scene = await store.saveDocument(newScene("0"), 0);
  for (const minute of [5, 6, 9, 10]) {
    minutes = minute;
    scene = await store.saveDocument(withText(scene, String(minute)), scene.rev);
  }
  expect(await copiedTexts(scene.id)).toEqual(["9", "0"]);
  await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, await textOf(`docs/${scene.id}.json`)); // only touched
  scene = await store.saveDocument(withText(scene, "11"), scene.rev);
  expect(await copiedTexts(scene.id)).toEqual(["9", "0"]);
  await store.foreign.keepText(`docs/${scene.id}.json`, "otra versión");
  for (minutes = 20; minutes < 220; minutes += 10) scene = await store.saveDocument(scene, scene.rev);
  expect(await store.listDocumentBackups(scene.id)).toHaveLength(20);
  expect(await files.list(`${ROOT}/.backups/docs/${scene.id}/conflictos`)).toHaveLength(1); // makes no room for them
});

test("a scene that was written in one sitting has a copy of its last text, once it was left or the project closed", async () => {
  const write = async (texts: readonly string[]) => {
    let scene = newScene("");
    for (const text of texts) scene = await store.saveDocument(withText(scene, text), scene.rev);
    return scene.id;
  };
  const left = await write(["Na", "Nadie subía"]);
  const last = await write(["Ya", "Ya nadie"]);
  expect(await copiedTexts(left)).toEqual(["Na"]);
  minutes = 1;
  await write(["Otra"]);
  await expect.poll(() => copiedTexts(left)).toEqual(["Nadie subía", "Na"]);
  await store.close();
  expect(await copiedTexts(last)).toEqual(["Ya nadie", "Ya"]);

  await store.open(); // what closing has copied is not copied again
  await store.saveDocument(withText(await store.loadDocument(last), "Ya nadie subía"), 2);
  expect(await copiedTexts(last)).toEqual(["Ya nadie", "Ya"]);
});

test("closing waits for the copies that are being made, however many the author has left", async () => {
  const scenes = await Promise.all(Array.from({ length: 200 }, () => store.saveDocument(newScene("uno"), 0)));
  minutes = 1;
  await store.saveDocument(newScene("dos"), 0);
  await store.close();
  const copies = await Promise.all(scenes.map(({ id }) => store.listDocumentBackups(id)));
  expect(copies.filter(({ length }) => length === 0)).toHaveLength(0);
});

test("what another program took away or set back while the project was open is there again once it closed", async () => {
  const older = await store.saveDocument(newScene("Nadie"), 0);
  const olderFile = await textOf(`docs/${older.id}.json`);
  const scene = await store.saveDocument(withText(older, "Nadie subía ya al faro."), 1);
  const note = await store.saveNote(newNote(), 0);
  const synced = await store.saveNote(await store.saveNote(newNote(), 0), 1);
  await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, olderFile);
  await files.remove(`${ROOT}/notes/${note.id}.json`);
  const fromCloud = JSON.stringify({ ...synced, text: "De la nube", rev: 1 });
  await store.foreign.replaceText(`notes/${synced.id}.json`, await textOf(`notes/${synced.id}.json`), fromCloud);
  await store.close();
  await files.remove(`${ROOT}/.backups`);
  expect(await store.loadDocument(scene.id)).toEqual(scene);
  expect(await store.loadNote(note.id)).toEqual(note);
  expect(await store.loadNote(synced.id)).toMatchObject({ text: "De la nube" });
});

test("copies made while the clock was wrong do not keep newer ones out", async () => {
  let scene = await store.saveDocument(newScene("0"), 0);
  const year = 365 * 24 * 60;
  for (const [minute, text] of [
    [10 * year, "mañana"],
    [20, "hoy"],
    [30, "ahora"],
  ] as const) {
    minutes = minute;
    scene = await store.saveDocument(withText(scene, text), scene.rev);
  }
  expect(await copiedTexts(scene.id)).toEqual(["hoy", "mañana", "0"]);
});

test.each([
  ["cut in half", (text: string) => text.slice(0, text.length / 2)],
  ["emptied", () => ""],
  ["full of something else", () => '{"rev": "3"}'],
])("a scene whose file was %s comes from its newest good copy and can be written on", async (_damage, change) => {
  const scene = await store.saveDocument(newScene("uno"), 0);
  await store.saveDocument(withText(scene, "dos"), 1);
  await files.writeTextAtomic(`${ROOT}/.backups/docs/${scene.id}/2026-03-01T11-00-00.000Z.json`, "{");
  const damaged = change(await textOf(`docs/${scene.id}.json`));
  await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, damaged);

  const found = await store.loadDocument(scene.id);
  expect(textIn(found)).toBe("uno");
  expect(store.lastRecovery.restoredFromBackup).toEqual([scene.id]);
  expect(await store.saveDocument(withText(found, "dos, otra vez"), found.rev)).toMatchObject({ rev: 2 });
  expect(textIn(await store.loadDocument(scene.id))).toBe("dos, otra vez");
  const [setAside = ""] = await files.list(`${ROOT}/.backups/recovered`);
  expect(await textOf(`.backups/recovered/${setAside}`)).toBe(damaged);
});

test("a scene whose file was cut off keeps its text up to the cut where that is more than a copy has", async () => {
  const scene = await store.saveDocument(newScene("E"), 0);
  const text = 'Dijo: "Ya [no] vuelve\\".\n¿Y el faro?';
  await store.saveDocument({ ...scene, content: docFrom("# El faro", text, "Nadie subía.") }, 1);
  const file = await textOf(`docs/${scene.id}.json`);
  for (const [rest, lines] of [
    [file.slice(0, file.indexOf(" subía")), ["El faro", text, "Nadie"]],
    [`${file.slice(0, file.indexOf("¿Y"))}\uFFFD\0\0`, ["El faro", text.slice(0, text.indexOf("¿"))]],
    [file.slice(0, file.indexOf('\\".') + 1), ["El faro", text.slice(0, text.indexOf('".'))]],
    [file.slice(0, file.indexOf("Dijo") - 10), ["El faro"]],
  ] as const) {
    await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, rest);
    expect(contentPlainText((await store.loadDocument(scene.id)).content)).toBe(lines.join("\n"));
  }
  expect(store.lastRecovery.restoredFromBackup).toEqual([scene.id]);
  expect(await store.saveDocument(scene, 2)).toMatchObject({ rev: 3 });
});

test("of a scene that was cut off, the copy counts when it has more text, however long its formatting made the file", async () => {
  const scene = await store.saveDocument(newScene("Nadie subía ya al faro."), 0);
  const marks = [{ type: "bold" }, { type: "italic" }];
  const letters = Array.from("Nadie subía ya al faro, dijo.", (text) => ({ type: "text", text, marks }));
  await store.saveDocument(
    { ...scene, content: { type: "doc", content: [{ type: "paragraph", content: letters }] } },
    1,
  );
  const file = await textOf(`docs/${scene.id}.json`);
  await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, file.slice(0, file.length / 2));
  expect(textIn(await store.loadDocument(scene.id))).toBe("Nadie subía ya al faro.");
});

test("what was written before a crash has its copy once the project is open again", async () => {
  const scene = await store.saveDocument(newScene("Nadie subía ya al faro."), 0);
  const note = await store.saveNote(newNote(), 0);
  await new LocalFolderStore(files, ROOT, { ...options, trustSameDevice: true }).open();
  await files.remove(`${ROOT}/docs/${scene.id}.json`);
  await files.remove(`${ROOT}/notes/${note.id}.json`);
  expect(textIn(await store.loadDocument(scene.id))).toBe("Nadie subía ya al faro.");
  expect(await store.loadNote(note.id)).toEqual(note);
});

test("odd marks in a scene do not keep its book from opening after a crash, or send a chapter to the trash", async () => {
  const { binder, ...manifest } = await store.getManifest();
  const parentId = binder[0]?.id ?? "";
  const id = newId();
  const made = createNode(binder, { id, kind: "text", title: "Uno", parentId });
  await store.saveManifest({ ...manifest, binder: made.binder }, 1);
  const record = newDocumentRecord(id, docFrom("Era de noche"));
  const scene = {
    ...record,
    joined: [null, { id }, { id, savedAt: record.updatedAt, joinedAt: "2099-01-01T00:00:00.000Z" }],
  };
  await files.writeTextAtomic(`${ROOT}/docs/${id}.json`, JSON.stringify(scene));
  const reopened = await new LocalFolderStore(files, ROOT, { ...options, trustSameDevice: true }).open();
  expect(reopened.binder).toEqual(made.binder);
});

test("a written scene of which nothing is left is reported, and one that nobody has written in or the cloud never brought is not", async () => {
  const manifest = await store.getManifest();
  const [gone, zeros, empty, away] = [newId(), newId(), newId(), newId()];
  const nodes = [gone, zeros, empty, away].map((id) => ({
    ...createMeta(),
    id,
    kind: "text" as const,
    title: "",
    order: 1,
  }));
  const binder = nodes.map((node) => ({ ...node, parentId: null, words: node.id === empty ? 0 : 900 }));
  await store.saveManifest({ ...manifest, binder: [...manifest.binder, ...binder] }, manifest.rev);
  await store.getManifest();
  await files.writeTextAtomic(`${ROOT}/docs/${zeros}.json`, "\0".repeat(900));
  const synced = { records: { [`docs/${gone}.json`]: {} } };
  await files.writeTextAtomic(`${ROOT}/.sync-state.json`, JSON.stringify(synced));
  for (const id of [gone, zeros, empty, away]) await expect(store.loadDocument(id)).rejects.toThrow();
  expect(store.lastRecovery).toMatchObject({ restoredFromBackup: [], lostScenes: [gone, zeros] });
});

test("a layout of which nothing is left is reported once, and a note that a shared drive is still bringing is not", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const note = await store.saveNote(newNote(), 0);
  const path = `${ROOT}/notes/${note.id}.json`;
  const whole = await files.readText(path);
  const [gone, goneToo] = [newId(), newId()];
  for (const lost of [gone, goneToo]) {
    await files.writeTextAtomic(path, "");
    await files.writeTextAtomic(`${ROOT}/layout/${lost}.json`, "{");
    const opened = new LocalFolderStore(files, ROOT, options);
    expect([...(await opened.listNotes()), ...(await opened.listLayouts())]).toEqual([]);
    await files.writeTextAtomic(path, whole);
    await vi.runAllTimersAsync();
    expect(opened.lastRecovery.lostRecords).toEqual([`layout/${lost}.json`]);
    expect(await opened.foldersWithNews()).toContain("notes");
  }
});

test("a folder that can't be read keeps no news of the others back", async () => {
  await store.saveNote(newNote(), 0);
  const elsewhere = new LocalFolderStore(files, ROOT, options);
  const versionsIn = files.versionsIn.bind(files);
  files.versionsIn = async (folder) => {
    if (folder.endsWith("/layout")) throw new Error("EIO");
    return versionsIn(folder);
  };
  expect(await elsewhere.foldersWithNews()).toEqual(["notes"]);
});

test.each(["EIO", "EISDIR"])("a scene whose file fails for good with %s is saved beside it", async (code) => {
  const scene = await store.saveDocument(newScene("uno"), 0);
  let isInPlace = true;
  files.fails = (operation, path) => {
    if (path !== `${ROOT}/docs/${scene.id}.json`) return false;
    if (operation === "rename") isInPlace = false;
    return operation === "read" && isInPlace && code;
  };
  const reopened = new LocalFolderStore(files, ROOT, options);
  await reopened.saveDocument(withText(scene, "dos"), 1);
  expect(textIn(await reopened.loadDocument(scene.id))).toBe("dos");
});

test("a scene that is open while its file is damaged or vanishes goes on being saved", async () => {
  let scene = await store.saveDocument(newScene("uno"), 0);
  for (const text of ["dos", "tres"]) scene = await store.saveDocument(withText(scene, text), scene.rev);
  await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, "{");
  scene = await store.saveDocument(withText(scene, "cuatro"), scene.rev);
  await files.remove(`${ROOT}/docs/${scene.id}.json`);
  expect(textIn(await store.loadDocument(scene.id))).toBe("uno");
  scene = await store.saveDocument(withText(scene, "cinco"), scene.rev);
  expect([scene.rev, textIn(await store.loadDocument(scene.id))]).toEqual([5, "cinco"]);
  await files.remove(`${ROOT}/docs/${scene.id}.json`);
  await expect(store.saveDocument(withText(scene, "nada"), 0)).rejects.toMatchObject({ actualRev: 1 }); // never saw the text
});

test("a scene whose folder is away for a moment does not pass for one that nobody has written in", async () => {
  const { id } = await store.saveDocument(newScene("uno"), 0);
  await files.rename(ROOT, "/libros/movido");
  await expect(store.loadDocument(id)).rejects.toThrow("ya no está en su sitio");
  await files.rename("/libros/movido", ROOT);
  let isAway = true;
  files.fails = (operation) => {
    if (!isAway || operation !== "read") return false;
    isAway = false;
    return "ENOENT";
  };
  expect(textIn(await store.loadDocument(id))).toBe("uno");
});

test("a project folder that was moved away is not started anew somewhere the author never looks", async () => {
  await files.remove(ROOT);
  await expect(store.saveDocument(newScene("uno"), 0)).rejects.toThrow("ya no está en su sitio");
  expect(await files.exists(ROOT)).toBe(false);
});

test.each([
  ["a full disk", "write", "ENOSPC"],
  ["a file that another program holds", "read", "EBUSY"],
] as const)("%s fails the save and costs nothing", async (_case, operation, code) => {
  const scene = await store.saveDocument(newScene("uno"), 0);
  const reopened = new LocalFolderStore(files, ROOT, options); // has yet to read the file for its revision
  files.fails = (failing, path) => failing === operation && path.includes("/docs/") && code;
  await expect(reopened.saveDocument(withText(scene, "dos"), 1)).rejects.toMatchObject({ code });
  if (operation === "read") await expect(reopened.loadDocument(scene.id)).rejects.toMatchObject({ code });
  files.fails = () => undefined;
  expect(textIn(await reopened.loadDocument(scene.id))).toBe("uno");
  expect(await reopened.saveDocument(withText(scene, "dos"), 1)).toMatchObject({ rev: 2 });
});

test("a text that the disk took before it told of a failure does not stand in the way of the next one", async () => {
  const scene = await store.saveDocument(newScene("uno"), 0);
  const write = files.writeTextInTurn.bind(files);
  files.writeTextInTurn = async (...text) => {
    await write(...text);
    throw new Error("EIO");
  };
  for (const text of ["dos", "tres"]) await expect(store.saveDocument(withText(scene, text), 1)).rejects.toThrow("EIO");
  files.writeTextInTurn = write;
  expect(await store.saveDocument(withText(scene, "cuatro"), 1)).toMatchObject({ rev: 4 });
  await expect(store.saveDocument(withText(scene, "cinco"), 1)).rejects.toMatchObject({ actualRev: 4 });
});

test("a copy that cannot be made does not keep the text from being saved", async () => {
  const scene = await store.saveDocument(newScene("uno"), 0);
  files.fails = (operation) => operation === "copy" && "EACCES";
  expect(await store.saveDocument(withText(scene, "dos"), 1)).toMatchObject({ rev: 2 });
});

test("a damaged outline comes from its newest good copy, however often the project is opened", async () => {
  const manifest = await store.saveManifest({ ...(await store.getManifest()), title: "El faro" }, 1);
  await store.close();
  await files.writeTextAtomic(`${ROOT}/project.json`, "{");
  for (minutes = 1; minutes < 30; minutes++) {
    const again = new LocalFolderStore(files, ROOT, options);
    expect(await again.open()).toEqual(manifest);
    expect(again.lastRecovery.manifestRestoredFromBackup).toBe(true);
    await again.close();
  }
  await store.open();
  await store.saveManifest(manifest, 2);
  expect(JSON.parse(await textOf("project.json"))).toMatchObject({ title: "El faro", rev: 3 });
});

test.each([
  ["a damaged outline gave way to its copy", "{"],
  ["another program put an older outline back", null],
])("when %s, the scenes begun since come back at the end of the manuscript", async (_case, damaged) => {
  const older = await textOf("project.json");
  const scenes = [
    await store.saveDocument(newScene("Era de noche"), 0),
    await store.saveDocument(newScene("Y llovía"), 0),
  ];
  await store.saveDocument(newScene(""), 0);
  await store.close();
  await files.writeTextAtomic(`${ROOT}/project.json`, damaged ?? older);
  const reopened = new LocalFolderStore(files, ROOT, options);
  const { binder } = await reopened.open();
  expect(binder.slice(5)).toMatchObject(scenes.map(({ id }) => ({ id, parentId: binder[0]?.id, kind: "text" })));
  expect(reopened.lastRecovery.foundScenes).toEqual(scenes.map(({ id }) => id));
  await reopened.close();
  expect((await reopened.open()).binder).toEqual(binder);
  expect(reopened.lastRecovery.foundScenes).toEqual([]);
});

test.each(["gone", "cut off"])(
  "a book whose outline is %s opens without any copy, with the titles that are known",
  async (damage) => {
    const manifest = await store.getManifest();
    const parentId = manifest.binder[0]?.id ?? "";
    const part = createNode(manifest.binder, { kind: "folder", title: "Parte I", parentId });
    const scene = createNode(part.binder, { kind: "text", title: "El faro", parentId: part.node.id });
    await store.saveManifest({ ...manifest, binder: scene.binder }, 1);
    await store.saveDocument({ ...newScene("Era de noche"), id: scene.node.id, nodeId: scene.node.id }, 0);
    const later = await store.saveDocument({ ...newScene(""), content: docFrom("# La libreta", "Y llovía") }, 0);
    const file = await textOf("project.json");
    await store.close();
    await files.remove(`${ROOT}/.backups`);
    if (damage === "gone") await files.remove(`${ROOT}/project.json`);
    else await files.writeTextAtomic(`${ROOT}/project.json`, file.slice(0, file.lastIndexOf("title")));

    const reopened = new LocalFolderStore(files, ROOT, options);
    const { title, binder } = await reopened.open();
    expect(title).toBe("Faro");
    const titles = binder.slice(5).map((node) => node.title);
    expect(titles).toEqual([...(damage === "gone" ? [] : ["Parte I"]), "Escena nueva", "La libreta"]);
    expect(reopened.lastRecovery.foundScenes).toContain(later.id);
    await reopened.close();
    expect((await reopened.open()).binder).toEqual(binder);
  },
);

test("a scene comes back to its folder where a copy of the newer outline knows it", async () => {
  const older = await textOf("project.json");
  const manifest = await store.getManifest();
  const parentId = manifest.binder[0]?.id ?? "";
  const part = createNode(manifest.binder, { kind: "folder", title: "Parte I", parentId });
  const scene = createNode(part.binder, { kind: "text", title: "El faro", parentId: part.node.id });
  await store.saveDocument({ ...newScene("Era de noche"), id: scene.node.id, nodeId: scene.node.id }, 0);
  await store.saveManifest({ ...manifest, binder: scene.binder }, 1);
  await store.close();
  await files.writeTextAtomic(`${ROOT}/project.json`, older);
  const { binder } = await new LocalFolderStore(files, ROOT, options).open();
  expect(binder.slice(5)).toEqual(expect.arrayContaining([part.node, scene.node]));
  expect(binder).toHaveLength(7);
});

test("a scene comes back to its section also where the outline was begun anew since", async () => {
  const manifest = await store.getManifest();
  const parentId = manifest.binder[1]?.id ?? "";
  const { binder, node } = createNode(manifest.binder, { kind: "text", title: "Inés", parentId });
  await store.saveDocument({ ...newScene("Vive sola"), id: node.id, nodeId: node.id }, 0);
  await store.saveManifest({ ...manifest, binder }, 1);
  await store.close();
  const other = await LocalFolderStore.create(files, "/otro", { title: "Faro" }, options);
  await files.writeTextAtomic(`${ROOT}/project.json`, JSON.stringify(other.manifest));
  const reopened = await new LocalFolderStore(files, ROOT, options).open();
  expect(reopened.binder.slice(5)).toMatchObject([{ title: "Inés", parentId: other.manifest.binder[1]?.id }]);
});

test("synopses written since come back into an older outline that another program put back", async () => {
  const manifest = await store.getManifest();
  const parentId = manifest.binder[0]?.id ?? "";
  const one = createNode(manifest.binder, { kind: "text", title: "Uno", parentId });
  const first = await store.saveManifest({ ...manifest, binder: one.binder }, 1);
  const older = await textOf("project.json");
  const two = createNode(first.binder, { kind: "text", title: "Dos", parentId });
  const synopsis = "Nadie sube al faro.";
  const binder = [one, two].reduce((latest, { node }) => setNodeInfo(latest, node.id, { synopsis }), two.binder);
  await store.saveManifest({ ...first, binder }, 2);
  await store.close();
  await files.writeTextAtomic(`${ROOT}/project.json`, older);
  const reopened = new LocalFolderStore(files, ROOT, options);
  expect((await reopened.open()).binder.slice(5)).toMatchObject([
    { title: "Uno", synopsis },
    { title: "Dos", synopsis },
  ]);
});

test("a scene that a full disk keeps out of the outline shows all the same, again and again", async () => {
  const manifest = await store.getManifest();
  const parentId = manifest.binder[0]?.id ?? "";
  const { binder, node } = createNode(manifest.binder, { kind: "text", title: "El faro", parentId });
  await store.saveDocument({ ...newScene("Era de noche"), id: node.id, nodeId: node.id }, 0);
  files.fails = (operation) => operation === "write" && "ENOSPC";
  await expect(store.saveManifest({ ...manifest, binder }, 1)).rejects.toMatchObject({ code: "ENOSPC" });
  for (let page = 0; page < 2; page++) expect((await store.gatherScenes()).binder.at(-1)).toEqual(node);
});

test("a project on a full disk opens, and gets its lock as soon as there is room", async () => {
  files.fails = (operation) => operation !== "read" && "ENOSPC";
  const ana = { ...options, deviceId: "sobremesa", lockStaleMs: 0, heartbeatMs: 1 };
  minutes = 1;
  await files.ensureDir(`${ROOT}/docs`);
  const late = new LocalFolderStore(files, ROOT, ana);
  expect(await late.open()).toMatchObject({ title: "Faro" });
  expect(late.lastRecovery.cannotSave).toBe(true);
  files.fails = () => false;
  await expect.poll(async () => JSON.parse(await textOf(".lock")).deviceId).toBe("sobremesa");
  await late.close();
  expect(await files.exists(`${ROOT}/.lock`)).toBe(false);
});

test("an outline that somebody else wrote is read again, and one of another project is refused", async () => {
  const manifest = await store.getManifest();
  await new LocalFolderStore(files, ROOT, options).saveManifest({ ...manifest, title: "Otro título" }, 1);
  expect(await store.getManifest()).toMatchObject({ title: "Otro título", rev: 2 });
  await expect(store.saveManifest({ ...manifest, id: newId() }, 2)).rejects.toThrow("es de otro proyecto");
  for (const [text, reason] of [
    [JSON.stringify({ ...manifest, id: "../../x" }), "forma inesperada"],
    ["{", "no se entiende lo que contiene"],
  ]) {
    await files.writeTextAtomic(`${ROOT}/project.json`, text ?? "");
    await files.remove(`${ROOT}/.backups/project`);
    const foreign = new LocalFolderStore(files, ROOT, options).open({ takeOverLock: true });
    await expect(foreign).rejects.toThrow(`project.json está dañado (${reason}).`);
  }
});

test("opening finishes the writes that a crash cut short, and never goes back to an older text", async () => {
  const scenes = await Promise.all(["a", "b", "c"].map((text) => store.saveDocument(newScene(text), 0)));
  const [newer, same, half] = scenes.map((scene) => `${ROOT}/docs/${scene.id}.json`);
  await files.writeTextAtomic(`${newer}.0a1b2c3d.tmp`, JSON.stringify(withText({ ...newScene("a"), rev: 2 }, "más")));
  await files.writeTextAtomic(`${same}.0a1b2c3d.tmp`, JSON.stringify(withText({ ...newScene("b"), rev: 1 }, "otro")));
  await files.writeTextAtomic(`${half}.0a1b2c3d.tmp`, '{"rev": 7, ');
  await files.writeTextAtomic(`${ROOT}/.lock.0a1b2c3d.tmp`, "{}");

  const reopened = new LocalFolderStore(files, ROOT, { ...options, trustSameDevice: true });
  await reopened.open();
  expect(reopened.lastRecovery.uncleanShutdown).toBe(true);
  expect(reopened.lastRecovery.promoted).toEqual([newer]);
  expect(new Set(reopened.lastRecovery.discarded)).toEqual(new Set([same, half, `${ROOT}/.lock`]));
  const texts = await Promise.all(scenes.map(async (scene) => textIn(await reopened.loadDocument(scene.id))));
  expect(texts).toEqual(["más", "b", "c"]);
  expect(await files.list(`${ROOT}/.backups/recovered`)).toHaveLength(3);
});

test("another device is kept out, takes over when told to, and keeps its lock when the first one closes", async () => {
  const other = new LocalFolderStore(files, ROOT, { ...options, deviceId: "sobremesa" });
  await expect(other.open()).rejects.toMatchObject({ name: "ProjectLockedError", owner: { deviceName: "portátil" } });
  await other.open({ takeOverLock: true });
  await store.close();
  expect(JSON.parse(await textOf(".lock"))).toMatchObject({ deviceId: "sobremesa" });
});

test("a project can be taken over in the middle of a save", async () => {
  const unfinished = `${ROOT}/project.json.0a1b2c3d.tmp`;
  await files.writeTextAtomic(unfinished, "{");
  files.fails = (operation, path) => operation === "rename" && path === unfinished && "ENOENT"; // done meanwhile
  const other = new LocalFolderStore(files, ROOT, { ...options, deviceId: "sobremesa" });
  expect(await other.open({ takeOverLock: true })).toMatchObject({ title: "Faro" });
});

test("a heartbeat under way while the project closes does not bring its lock back", async () => {
  const write = files.writeTextAtomic.bind(files);
  files.writeTextAtomic = async (path, text) => {
    await new Promise((resolve) => setTimeout(resolve, 5));
    return write(path, text);
  };
  const beating = new LocalFolderStore(files, ROOT, { ...options, trustSameDevice: true, heartbeatMs: 1 });
  await beating.open();
  await new Promise((resolve) => setTimeout(resolve, 8));
  await beating.close();
  await new Promise((resolve) => setTimeout(resolve, 10));
  expect(await files.exists(`${ROOT}/.lock`)).toBe(false);
});

test("lists hold deleted records, and leave out damaged ones and files that are no records", async () => {
  const [kept, deleted, damaged] = await Promise.all(
    [null, "2026-03-01T10:00:00.000Z", null].map((deletedAt) => store.saveNote({ ...newNote(), deletedAt }, 0)),
  );
  await files.writeTextAtomic(`${ROOT}/notes/${damaged?.id}.json`, "");
  await files.writeTextAtomic(`${ROOT}/notes/${kept?.id}.json.0a1b2c3d.tmp`, "{}");
  await files.writeTextAtomic(`${ROOT}/notes/copia de ${kept?.id}.json`, JSON.stringify(kept));
  expect(await store.listNotes()).toEqual([kept, deleted]);
  await expect(store.loadNote(newId())).rejects.toMatchObject({ name: "NotFoundError", entity: "note" });
});

test("a record from elsewhere that no screen could show is left out, and stays on the disk", async () => {
  const odd: readonly (readonly [folder: string, fields: object, list: () => Promise<readonly object[]>])[] = [
    ["notes", { text: 42, anchor: {} }, store.listNotes],
    ["notes", { text: "", anchor: null }, store.listNotes],
    ["bookmarks", { name: "Aquí" }, store.listBookmarks],
    ["glossary", { term: "Ardemar", aliases: [null] }, store.listGlossary],
    ["lore", { kind: "map", name: {} }, store.listBoards],
    ["layout", { title: "Libro", bundle: { document: null } }, store.listLayouts],
    ["assets", { name: "faro", mime: null }, store.listAssets],
  ];
  for (const [folder, fields, list] of odd) {
    const record = { ...createMeta(), ...fields };
    const path = `${folder}/${record.id}.json`;
    await files.writeTextAtomic(`${ROOT}/${path}`, JSON.stringify(record));
    expect(await list(), path).toEqual([]);
    expect(JSON.parse(await textOf(path))).toEqual(record);
  }
});

test("an odd node costs the outline at most its own odd fields", async () => {
  const manifest = await store.getManifest();
  const { binder, node } = createNode(manifest.binder, {
    kind: "text",
    title: "Uno",
    parentId: manifest.binder[0]?.id ?? "",
  });
  const odd = { ...node, title: {}, order: "3", status: 7, tags: "mar" };
  const stored = { ...manifest, title: [], binder: [...binder.filter(({ id }) => id !== node.id), null, odd, "x"] };
  await files.writeTextAtomic(`${ROOT}/project.json`, JSON.stringify(stored));
  const { title, binder: read } = await store.getManifest();
  expect(title).toBe("Proyecto sin título");
  expect(read).toEqual([...manifest.binder, { ...node, title: "", order: 0 }]);
});

test.each([
  ["Manuscrito", { kind: 7 }],
  ["Manuscrito", { role: 7 }],
  ["Uno", { parentId: "nobody" }],
])("a scene stays in sight when «%s» has %o", async (title, odd) => {
  const manifest = await store.getManifest();
  const parentId = manifest.binder[0]?.id ?? "";
  const { binder, node } = createNode(manifest.binder, { kind: "text", title: "Uno", parentId });
  const damaged = binder.map((each) => (each.title === title ? { ...each, ...odd } : each));
  await files.writeTextAtomic(`${ROOT}/project.json`, JSON.stringify({ ...manifest, binder: damaged }));
  expect(sectionOf((await store.getManifest()).binder, node.id)).toBe("manuscript");
});

test("a title of many pages is cut for the screens, and stays whole in its record", async () => {
  const pasted = "Nadie subía ya al faro. ".repeat(9000);
  const manifest = await store.getManifest();
  await files.writeTextAtomic(`${ROOT}/project.json`, JSON.stringify({ ...manifest, title: pasted }));
  const { title } = await store.getManifest();
  expect(title).toHaveLength(1000);
  await store.saveManifest(await store.getManifest(), manifest.rev);
  expect(await files.readText(`${ROOT}/project.json`)).toContain(pasted);
});

test("a scene whose file bears another's id is never saved over that one", async () => {
  const first = await store.saveDocument(newDocumentRecord(newId(), docFrom("Uno.")), 0);
  const id = newId();
  await files.writeTextAtomic(`${ROOT}/docs/${id}.json`, JSON.stringify(first));
  const copy = await store.loadDocument(id);
  await store.saveDocument({ ...copy, content: docFrom("Dos.") }, copy.rev);
  expect(await store.loadDocument(first.id)).toEqual(first);
  expect(contentPlainText((await store.loadDocument(id)).content)).toBe("Dos.");
});

test.each([-3, 1.5, 1e300])("what bears the revision %d can be written on", async (rev) => {
  const manifest = await store.getManifest();
  await files.writeTextAtomic(`${ROOT}/project.json`, JSON.stringify({ ...manifest, rev }));
  expect(await store.saveManifest({ ...(await store.getManifest()), title: "El faro" }, 1)).toMatchObject({ rev: 2 });

  const scene = { ...createMeta(), rev, nodeId: "", content: docFrom("Uno.") };
  await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, JSON.stringify(scene));
  const found = await store.loadDocument(scene.id);
  expect(await store.saveDocument({ ...found, content: docFrom("Dos.") }, found.rev)).toMatchObject({ rev: 2 });
});

test("a version keeps the text of its moment, and a damaged one does not hide the others", async () => {
  const scene = await store.saveDocument(newScene("uno"), 0);
  const first = await store.createSnapshot(scene.id);
  await store.saveDocument(withText(scene, "dos"), 1);
  const second = await store.createSnapshot(scene.id, "Antes de cortar");
  await files.writeTextAtomic(`${ROOT}/snapshots/${scene.id}/${newId()}.json`, '{"ref": {');
  expect(await store.listSnapshots(scene.id)).toEqual([first, second]);
  expect([first.label, second.label, second.rev]).toEqual([null, "Antes de cortar", 2]);
  const ahead = `7ZZZZZZZZY${first.id.slice(10)}`; // made while the clock was years ahead
  const version = (await textOf(`snapshots/${scene.id}/${second.id}.json`)).replaceAll(second.id, ahead);
  await files.writeTextAtomic(`${ROOT}/snapshots/${scene.id}/${ahead}.json`, version);
  const last = await store.createSnapshot(scene.id, "Después");
  expect((await store.listSnapshots(scene.id)).at(-1)).toEqual(last);
  expect(textIn(await store.loadSnapshot(scene.id, first.id))).toBe("uno");
});

test("an image enters under its own type, and its bytes can be had also once it is deleted", async () => {
  const bytes = new TextEncoder().encode("GIF89a…");
  const image = await store.createAsset("C:\\mapas\\La costa.PNG", bytes);
  expect(image).toMatchObject({ name: "La costa", mime: "image/gif", ext: "gif", size: bytes.length, rev: 1 });
  await store.saveAsset({ ...image, deletedAt: image.createdAt }, 1);
  expect(await store.loadAssetBytes(image.id)).toEqual(bytes);
  await store.saveAsset({ ...image, ext: "/../../../project.json" }, 2);
  await expect(store.loadAssetBytes(image.id)).rejects.toThrow("extensión");
  await expect(store.createAsset("nota.png", new TextEncoder().encode("hola"))).rejects.toThrow("no es un archivo");
  expect(await files.list(`${ROOT}/assets`)).toHaveLength(2);
});

test("a copy of the project has what can be read of damaged and vanished records, and has its name only once it is whole", async () => {
  const scene = await store.saveDocument(newScene("Nadie subía"), 0);
  const note = await store.saveNote(await store.saveNote(newNote(), 0), 1);
  const file = await textOf(`docs/${scene.id}.json`);
  await files.writeTextAtomic(`${ROOT}/docs/${scene.id}.json`, file.slice(0, file.indexOf(" subía")));
  await files.remove(`${ROOT}/notes/${note.id}.json`);
  expect(await store.listNotes()).toMatchObject([{ id: note.id }]);

  await duplicateProject(files, ROOT, "/libros/Copia.marlevo", { title: "Copia" });
  const copy = new LocalFolderStore(files, "/libros/Copia.marlevo", options);
  await copy.open();
  expect(textIn(await copy.loadDocument(scene.id))).toBe("Nadie");
  expect(await copy.listNotes()).toMatchObject([{ id: note.id }]);
  expect(copy.lastRecovery.restoredFromBackup).toEqual([]);

  files.fails = (operation, path) =>
    (operation === "copy" && path.includes("/docs/")) || operation === "remove" ? "EIO" : false;
  await expect(duplicateProject(files, ROOT, "/libros/Otra.marlevo", { title: "Otra" })).rejects.toThrow("EIO");
  expect(await files.exists("/libros/Otra.marlevo")).toBe(false);
  files.fails = () => false;
  await duplicateProject(files, ROOT, "/libros/Otra.marlevo", { title: "Otra" });
  expect((await files.list("/libros")).toSorted()).toEqual(["Copia.marlevo", "Faro.marlevo", "Otra.marlevo"]);
});

test("no id leads out of the project's folder", async () => {
  await expect(store.loadDocument("../project")).rejects.toThrow("no es un identificador");
  await expect(store.saveNote({ ...newNote(), id: "../../x" }, 0)).rejects.toThrow("no es un identificador");
});

test.each([
  [["D:\\Novelas\\Faro.marlevo\\", "docs"], "D:/Novelas/Faro.marlevo/docs"],
  [["/", "docs"], "/docs"],
  [["/ana/AC\\DC/", "", "/docs/", "a.json"], "/ana/AC\\DC/docs/a.json"],
])("%j joins to %s", (segments, path) => expect(joinPath(...segments)).toBe(path));

function newScene(text: string): DocumentRecord {
  const meta = createMeta(options.now?.());
  return withText({ ...meta, rev: 0, nodeId: meta.id, content: EMPTY_DOCUMENT }, text);
}

function withText(scene: DocumentRecord, text: string): DocumentRecord {
  return { ...scene, content: { type: "doc", content: [{ type: "text", text }] } };
}

function textIn(scene: DocumentRecord): string | undefined {
  return scene.content.content[0]?.text;
}

function newNote(): Note {
  return { ...createMeta(), text: "Revisar", resolved: false, anchor: { kind: "text", docId: newId() } };
}

async function copiedTexts(id: string): Promise<readonly (string | undefined)[]> {
  const names = await store.listDocumentBackups(id);
  return Promise.all(names.map(async (name) => textIn(await store.loadDocumentBackup(id, name))));
}

function textOf(path: string): Promise<string> {
  return files.readText(`${ROOT}/${path}`);
}
