/*
 * Runs the backup manager and the copy reader against an in-memory back end, from making and
 * pruning copies to finding a lost scene in one. Each test starts with a newly created project and
 * a clock that moves only when the test sets it, so the time stamps in the folder names can be
 * foretold. Most steps go through copyNow, which moves the clock on by a minute before it copies.
 * Faults of the disk are played by replacing methods of the file system or setting its fails hook.
 */
import { beforeEach, expect, test } from "vitest";
import { createNode } from "../binder/createNode";
import { findRoot } from "../binder/lookups";
import { trashNode } from "../binder/trash";
import { memoryProjects } from "../project/memoryProjects";
import { newId } from "../record/id";
import { docFrom } from "../scene/docFrom";
import { LocalFolderStore } from "../store/localFolderStore";
import { newDocumentRecord } from "../store/newDocumentRecord";
import type { ProjectManifest } from "../store/records";
import { createBackupManager } from "./backupManager";

let backEnd: ReturnType<typeof memoryProjects>;
let now: Date;

// The clock is set before the back end is built, but handed over as a function, so later changes
// of the variable reach the manager too.
beforeEach(async () => {
  now = new Date(2026, 2, 1, 10, 0);
  backEnd = memoryProjects({ now: () => now });
  await backEnd.projects.create("/libros", "El faro: 1");
});

const later = (minutes: number) => {
  now = new Date(now.getTime() + minutes * 60_000);
};
const copies = async () => (await backEnd.files.list("/copias")).toSorted();
/**
 * The minute keeps two copies from getting the same name: the first one in a test is stamped
 * 100100, the next 100200. The result is undefined when there was nothing to copy.
 */
const copyNow = async () => {
  later(1);
  return (await backEnd.backups.runNow())?.ok;
};

test("a copy is a project of its own, made when the interval is over and when the project closes", async () => {
  const { path, store } = backEnd.projects.current;
  // Opening a project starts a due copy without waiting for it, so this polls until none is
  // running. Otherwise the folder could be listed too early.
  const reopen = async () => {
    await backEnd.projects.open(path);
    await expect.poll(async () => (await backEnd.backups.state()).running).toBe(false);
  };
  // No folder is chosen yet, so this closing makes no copy and records no run. That is why the
  // reopening below finds one due at once.
  await backEnd.projects.close();
  await backEnd.backups.setFolder("/copias/");
  await reopen();
  expect(await copies()).toEqual(["El faro 1 - copia 2026-03-01 100000"]);
  backEnd.files.cutPower();
  const copy = new LocalFolderStore(backEnd.files, `/copias/${(await copies())[0]}`);
  expect(await copy.getManifest()).toEqual(await store.getManifest());
  expect(await backEnd.files.exists(`${copy.paths.root}/.lock`)).toBe(false);

  // Half a minute after the copy is within the 60 seconds in which it serves as the closing copy
  // too.
  later(0.5);
  await backEnd.projects.close();
  expect(await copies()).toHaveLength(1);
  // The last copy is now 10.5 minutes old: too young for the interval of 30 minutes, so opening
  // makes none, but too old to stand in for the closing copy.
  later(10);
  await reopen();
  expect(await copies()).toHaveLength(1);
  await backEnd.projects.close();
  expect(await copies()).toHaveLength(2);
  // An age of exactly 30 minutes is already due, since ranWithin asks for less than the interval.
  later(30);
  await reopen();
  expect(await copies()).toHaveLength(3);
  // The latest run now lies in the future. Its negative age counts as not recent, so closing makes
  // a copy.
  now = new Date(2026, 0, 1); // the clock was wrong until now
  await backEnd.projects.close();
  expect(await copies()).toHaveLength(4);
});

test("a backup disk that no longer answers does not keep a project from closing for ever", async () => {
  const { path } = backEnd.projects.current;
  await backEnd.backups.setFolder("/copias");
  // A promise that never settles keeps the copy running, so closing can only go on through the
  // other side of the race, leaveClosingCopy.
  backEnd.files.flushAll = () => new Promise(() => {});
  const closed = backEnd.projects.close();
  await expect.poll(async () => (await backEnd.backups.state()).running).toBe(true);
  // The project stays locked as long as its closing waits for the copy.
  expect(await backEnd.files.exists(`${path}/.lock`)).toBe(true);
  backEnd.backups.leaveClosingCopy();
  await closed;
  expect(await backEnd.files.exists(`${path}/.lock`)).toBe(false);
});

test("old copies go, but never one in which somebody may have written, nor anything else", async () => {
  await backEnd.backups.setFolder("/copias");
  await backEnd.backups.setOptions({ keep: 2 });
  await copyNow();
  const [first] = await copies();
  // Opening and closing the copy as a project leaves traces in it that wasOpened looks for, and
  // these exempt it from removal.
  const writer = new LocalFolderStore(backEnd.files, `/copias/${first}`);
  await writer.open();
  await writer.close();
  await backEnd.files.writeTextAtomic("/copias/Fotos/playa.jpg", "");
  // Makes the copies 100200 to 100500. With keep at 2 the last two of them stay; the opened one
  // stays beside them, and so does Fotos, which has no marker.
  for (let time = 0; time < 4; time++) expect(await copyNow()).toBe(true);
  expect(await copies()).toEqual([
    first,
    "El faro 1 - copia 2026-03-01 100400",
    "El faro 1 - copia 2026-03-01 100500",
    "Fotos",
  ]);
});

test("a book that came back from a reader pushes out no copy of the author's own", async () => {
  const { files, projects } = backEnd;
  await backEnd.backups.setFolder("/copias");
  await backEnd.backups.setOptions({ keep: 1 });
  await copyNow();
  const [own] = await copies();
  // The same manifest means the same project id, so the id alone can't tell the two projects
  // apart; the folder they lie in can.
  const manifest = await files.readText(`${projects.current.path}/project.json`);
  await files.writeTextAtomic("/descargas/Faro.marlevo/project.json", manifest);
  await projects.open("/descargas/Faro.marlevo");
  // Of the copies 100200 to 100400 only the last stays, as keep is 1, while the author's own
  // 100100 is left out of that count.
  for (let time = 0; time < 3; time++) await copyNow();
  expect(await copies()).toEqual([own, "El faro 1 - copia 2026-03-01 100400"]);
});

test("what has stayed the same since the copy before is linked from there, and nothing else", async () => {
  const { files, projects } = backEnd;
  const { store } = projects.current;
  await backEnd.backups.setFolder("/copias");
  const image = await store.createAsset("faro.gif", new TextEncoder().encode("GIF89a…"));
  const scene = await store.saveDocument(newDocumentRecord(newId(), docFrom("uno")), 0);
  const picture = `assets/${image.id}.gif`;
  const text = `docs/${scene.id}.json`;
  // Makes a new copy and tells whether the file in it is the same one as in the copy before,
  // judged by equal versions. It also checks that the content matches the project and that the
  // file is never linked to the project's own, where a later change could reach into the copy. The
  // inner now is a file version, not the clock.
  const isLinked = async (file: string) => {
    await copyNow();
    const [last = "", before = ""] = (await copies()).toReversed();
    const [now, then] = await Promise.all([last, before].map((copy) => files.versionOf(`/copias/${copy}/${file}`)));
    expect(await files.readText(`/copias/${last}/${file}`)).toBe(await files.readText(`${store.paths.root}/${file}`));
    expect(now).not.toBe(await files.versionOf(`${store.paths.root}/${file}`));
    return now === then;
  };
  // The first copy has none before it to link from, so it must exist before isLinked can compare
  // two.
  await copyNow();
  expect([await isLinked(picture), await isLinked(text)]).toEqual([true, true]);
  await store.saveDocument({ ...scene, content: docFrom("dos") }, 1);
  expect([await isLinked(text), await isLinked(picture)]).toEqual([false, true]);

  const [last = ""] = (await copies()).toReversed();
  // Changes the picture inside the newest copy. The next copy must not link to the altered file,
  // but the one after that can link again to the good one.
  await files.writeTextAtomic(`/copias/${last}/${picture}`, "dibujada encima");
  expect([await isLinked(picture), await isLinked(picture)]).toEqual([false, true]);
  // Where the disk can't make links the file is copied in full, so the content check in isLinked
  // still holds.
  files.fails = (operation) => operation === "link" && "EPERM";
  expect(await isLinked(picture)).toBe(false);
});

test("a clock that fell back does not make the newest copies pass for the oldest", async () => {
  await backEnd.backups.setFolder("/copias");
  await backEnd.backups.setOptions({ keep: 3 });
  for (let time = 0; time < 3; time++) await copyNow();
  // Copies made from here on carry earlier dates than the ones already there. The list goes by the
  // number in the marker first and by the date only between equal numbers.
  now = new Date(2000, 0, 1);
  for (let time = 0; time < 2; time++) await copyNow();
  // The last 17 characters of a copy's name are its date and time.
  const found = await backEnd.copies.list(backEnd.projects.current.store);
  expect(found.map((copy) => copy.name.slice(-17))).toEqual([
    "2000-01-01 000200",
    "2000-01-01 000100",
    "2026-03-01 100100",
  ]);
});

test("an old copy whose removal is cut short no longer passes for a copy, and goes with the next one", async () => {
  await backEnd.backups.setFolder("/copias");
  await backEnd.backups.setOptions({ keep: 1 });
  await copyNow();
  // The new copy itself succeeds and only the clearing of the old one fails, yet the run as a
  // whole is reported as failed.
  backEnd.files.fails = (operation, path) => operation === "remove" && path.endsWith("/docs") && "EIO";
  expect(await copyNow()).toBe(false);
  const good = "El faro 1 - copia 2026-03-01 100200";
  expect(await backEnd.copies.list(backEnd.projects.current.store)).toMatchObject([{ name: good }]);
  // The old copy bears the partial suffix before its content goes, so listFinishedCopies skips it
  // even though part of it is still there.
  expect(await copies()).toEqual(["El faro 1 - copia 2026-03-01 100100.parcial", good]);
  backEnd.files.fails = () => false;
  await copyNow();
  expect(await copies()).toEqual(["El faro 1 - copia 2026-03-01 100300"]);
});

test("a copy that fails says why and leaves nothing behind, and what a crash left is cleaned up", async () => {
  await backEnd.backups.setFolder("/copias");
  // Writing fails and so does the cleaning up after it, which leaves the same remains as a crash
  // halfway through.
  backEnd.files.fails = (operation, path) =>
    (operation === "write" && path.endsWith(".parcial/project.json") && "ENOSPC") ||
    (operation === "remove" && "EBUSY");
  expect(await copyNow()).toBe(false);
  expect(await backEnd.backups.state()).toMatchObject({
    last: { ok: false, error: "el disco está lleno" },
  });
  expect(await copies()).toEqual(["El faro 1 - copia 2026-03-01 100100.parcial"]);
  backEnd.files.fails = () => false;
  await copyNow();
  expect(await copies()).toEqual(["El faro 1 - copia 2026-03-01 100200"]);

  backEnd.files.ensureDir = () => Promise.reject(new Error("EACCES: permission denied, mkdir '/copias'"));
  await copyNow();
  expect(await backEnd.backups.state()).toMatchObject({
    last: { ok: false, error: expect.stringContaining("¿Está conectado su disco?") },
  });
});

test("the settings stay within their bounds and outlast the application, and no copy goes into the project", async () => {
  const { path } = backEnd.projects.current;
  // The path in capitals shows that the check for a folder inside the project ignores case.
  await expect(backEnd.backups.setFolder(`${path.toUpperCase()}/copias`)).rejects.toThrow("dentro del proyecto");
  const setTo = async (intervalMinutes: number, keep: number) => {
    const { settings } = await backEnd.backups.setOptions({ intervalMinutes, keep });
    return [settings.intervalMinutes, settings.keep];
  };
  expect(await setTo(2, 0)).toEqual([5, 1]);
  expect(await setTo(2000, 500)).toEqual([1440, 200]);
  // 7.6 is rounded to 8, while NaN is no usable number and leaves keep at the 200 set before.
  expect(await setTo(7.6, Number.NaN)).toEqual([8, 200]);
  const write = backEnd.files.writeTextAtomic.bind(backEnd.files);
  backEnd.files.writeTextAtomic = async (path, text) => {
    // Only the first of the two writes below is slow. Without the queue of inFileOrder it would
    // finish last and put keep back to 1 in the file. The comma in the pattern excludes numbers
    // that merely begin with 1.
    if (text.includes('"keep": 1,')) await new Promise((resolve) => setTimeout(resolve, 10)); // a slow moment of the disk
    return write(path, text);
  };
  await Promise.all([setTo(8, 1), setTo(8, 200)]);
  expect(JSON.parse(await backEnd.files.readText("/datos/backup-settings.json"))).toStrictEqual({
    folder: null,
    intervalMinutes: 8,
    keep: 200,
    last: {},
  });
});

test("settings that were damaged don't pass for a choice to have no copies", async () => {
  const { files } = backEnd;
  // JSON cut off in the middle gives a SyntaxError, which the manager tells apart from a missing
  // file and from one it can't read just now.
  await files.writeTextAtomic("/datos/roto.json", '{ "folder": "/cop');
  const manager = createBackupManager({ fs: files, settingsFile: "/datos/roto.json", tickMs: 0 });
  expect(await manager.state()).toMatchObject({ settings: { folder: null }, isFolderLost: true });
  expect(await manager.setFolder("/copias")).toMatchObject({ settings: { folder: "/copias" }, isFolderLost: false });
});

test("the author finds a lost scene in a copy", async () => {
  const { copies, projects, backups, files } = backEnd;
  const { store } = projects.current;
  let manifest = await store.getManifest();
  const addScene = async (title: string) => {
    const { binder, node } = createNode(manifest.binder, { kind: "text", title, parentId: folderId });
    // Each save builds on the manifest the last one returned, with its new rev, so the scenes have
    // to be added one after the other.
    manifest = await store.saveManifest({ ...manifest, binder }, manifest.rev);
    return store.saveDocument(newDocumentRecord(node.id, docFrom("una dos tres")), 0);
  };
  const part = createNode(manifest.binder, {
    kind: "folder",
    title: "Parte 1",
    parentId: findRoot(manifest.binder, "manuscript").id,
  });
  const folderId = part.node.id;
  // Not saved yet: the first addScene writes the folder along with its scene.
  manifest = { ...manifest, binder: part.binder } as ProjectManifest;
  const [_same, changed, lost] = [await addScene("Igual"), await addScene("Cambiada"), await addScene("Perdida")];
  await backups.setFolder("/copias");
  await copyNow();
  await store.saveDocument({ ...changed, content: docFrom("una") }, 1);
  await store.saveManifest({ ...manifest, binder: trashNode(manifest.binder, lost.id) }, manifest.rev);

  const [copy] = await copies.list(store);
  expect(copy).toMatchObject({ title: "El faro: 1", createdAt: now.toISOString() });
  const scenes = await copies.listScenes(store, copy?.name ?? "");
  // The words are those of the copy, so the changed scene counts 3 although today's text has one.
  // The trashed scene is missing although its document was not deleted.
  expect(scenes.map(({ title, path, words, status }) => [title, path, words, status])).toEqual([
    ["Igual", ["Parte 1"], 3, "same"],
    ["Cambiada", ["Parte 1"], 3, "changed"],
    ["Perdida", ["Parte 1"], 3, "missing"],
  ]);
  expect((await copies.loadScene(copy?.name ?? "", lost.id)).content).toEqual(docFrom("una dos tres"));

  // The first two names are caught as empty or made of dots alone, the others by their separator
  // or colon.
  for (const name of ["..", "", "a/b", "a\\b", "c:"]) {
    await expect(copies.loadScene(name, lost.id)).rejects.toThrow("Nombre de copia inválido.");
  }
  // A chosen folder that is gone is an error, whereas no chosen folder simply means no copies.
  await files.remove("/copias");
  await expect(copies.list(store)).rejects.toThrow("No se puede leer la carpeta de copias");
  await backups.setFolder(null);
  expect(await copies.list(store)).toEqual([]);
});
