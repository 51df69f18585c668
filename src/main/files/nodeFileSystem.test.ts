import { execFileSync } from "node:child_process";
import {
  mkdirSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  symlinkSync,
  truncateSync,
  utimesSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createMeta, type DocumentRecord, docFrom, duplicateProject, LocalFolderStore, newId } from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { importImageFiles } from "./importImageFiles";
import { NodeFileSystem } from "./nodeFileSystem";
import { NodeImportSource } from "./nodeImportSource";
import { canMount, mount } from "./smallDisk.fixture";

const files = new NodeFileSystem();
let folder: string;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "marlevo-files-"));
});
afterEach(() => {
  vi.useRealTimers();
  rmSync(folder, { recursive: true, force: true });
});

test("a write makes its folders, and a failed one leaves nothing behind", async () => {
  await files.writeTextAtomic(`${folder}/a/b/carta.txt`, "Querida Inés:");
  expect(await files.readText(`${folder}/a/b/carta.txt`)).toBe("Querida Inés:");
  mkdirSync(`${folder}/a/b/ocupado/x`, { recursive: true });
  await expect(files.writeTextAtomic(`${folder}/a/b/ocupado`, "no cabe")).rejects.toThrow();
  expect(await files.list(`${folder}/a/b`)).toEqual(["carta.txt", "ocupado"]);
  const nowhere = process.platform === "linux" ? "/proc/nadie/carta.txt" : `${folder}/a/b/carta.txt/x`;
  await expect(files.writeTextAtomic(nowhere, "")).rejects.toThrow();
});

test("what is not there is an empty list, no version and nothing to remove", async () => {
  const file = `${folder}/uno.txt`;
  await files.writeTextAtomic(file, "uno");
  expect(await files.list(file)).toEqual([]);
  expect(await files.list(`${folder}/nada`)).toEqual([]);
  expect(await files.versionOf(`${folder}/nada`)).toBeNull();
  await files.remove(`${folder}/nada`);
  expect([await files.exists(folder), await files.isDirectory(folder), await files.isDirectory(file)]).toEqual([
    true,
    true,
    false,
  ]);
});

test("a file's version is the one its write gave, until anybody touches it", async () => {
  const file = `${folder}/uno.txt`;
  const version = await files.writeTextAtomic(file, "uno");
  expect(await files.versionOf(file)).toBe(version);
  expect((await files.versionsIn(folder)).get("uno.txt")).toBe(version);
  writeFileSync(file, "dos");
  const changed = await files.versionOf(file);
  expect(changed).not.toBe(version);
  await files.writeTextAtomic(file, "dos");
  expect([version, changed]).not.toContain(await files.versionOf(file));
});

test("a folder is known by its identity wherever it is moved, and its copy has another", async () => {
  mkdirSync(`${folder}/Faro/docs`, { recursive: true });
  const identity = await files.identityOf(`${folder}/Faro`);
  renameSync(`${folder}/Faro`, `${folder}/Mar`);
  expect([identity, await files.identityOf(`${folder}/Faro`)]).toEqual([await files.identityOf(`${folder}/Mar`), null]);
  rmSync(`${folder}/Mar`, { recursive: true });
  mkdirSync(`${folder}/Mar`); // the disk may give it the very place of the one before
  expect(await files.identityOf(`${folder}/Mar`)).not.toBe(identity);
});

test("a project folder with a link to elsewhere is not opened, and a linked folder is not copied", async () => {
  const root = `${folder}/Ajeno.marlevo`;
  const { store, manifest } = await LocalFolderStore.create(files, root, { title: "Ajeno" });
  await store.close();
  symlinkSync(folder, `${root}/research/vuelta`);
  symlinkSync(`${folder}/nada`, `${root}/research/rota`);
  writeFileSync(`${folder}/nota.txt`, "ideas");
  symlinkSync(`${folder}/nota.txt`, `${root}/research/nota.txt`);
  writeFileSync(`${root}/.sync-state.json`, "{}");
  const { manifest: copy } = await duplicateProject(files, root, `${folder}/Copia.marlevo`, { title: "Copia" });
  expect(copy).toMatchObject({ title: "Copia", rev: 1, createdAt: manifest.createdAt, binder: manifest.binder });
  expect(copy.id).not.toBe(manifest.id);
  expect(await files.list(`${folder}/Copia.marlevo/research`)).toEqual([]);
  expect(await files.exists(`${folder}/Copia.marlevo/.sync-state.json`)).toBe(false);

  for (const name of [".backups/project", ".sync-conflicts"]) {
    rmSync(`${root}/${name}`, { recursive: true, force: true });
    symlinkSync(folder, `${root}/${name}`);
    await expect(new LocalFolderStore(files, root).open()).rejects.toThrow("es un enlace a otra carpeta");
    rmSync(`${root}/${name}`);
  }
  expect(await files.exists(`${root}/.lock`)).toBe(false);
});

test("no file of somebody else's project leads a save out of its folder or keeps the author waiting", async () => {
  const root = `${folder}/Ajeno.marlevo`;
  const { store } = await LocalFolderStore.create(files, root, { title: "Ajeno" });
  const meta = createMeta();
  const saved = await store.saveDocument({ ...meta, nodeId: meta.id, content: docFrom("uno") }, 0);
  await store.close();
  const diary = `${folder}/diario.txt`;
  writeFileSync(diary, "mío");
  const copies = store.paths.recordBackupsDir("docs", meta.id);
  mkdirSync(copies, { recursive: true });
  writeFileSync(`${copies}/2099-01-01T00-00-00Z.json`, JSON.stringify(saved));
  symlinkSync(diary, `${copies}/2099-01-01T00-00-00.001Z.json`);
  symlinkSync(diary, `${store.paths.document(meta.id)}.writing.tmp`);
  for (const name of [".lock", "project.json", `layout/${newId()}.json`]) {
    rmSync(`${root}/${name}`, { force: true });
    execFileSync("mkfifo", [`${root}/${name}`]);
  }

  const reopened = new LocalFolderStore(files, root);
  expect(await reopened.open()).toMatchObject({ title: "Ajeno" });
  await reopened.saveDocument({ ...saved, content: docFrom("dos") }, saved.rev);
  expect(await files.list(copies)).toHaveLength(4);
  expect(readFileSync(diary, "utf8")).toBe("mío");
});

test("nothing makes the folder of an open project anew once it is gone", async () => {
  const root = `${folder}/Faro.marlevo`;
  const { store } = await LocalFolderStore.create(files, root, { title: "Faro" });
  await files.writeTextAtomic(`${root}/a/b/c.txt`, "");
  renameSync(root, `${root}.fuera`);
  const writes = [
    files.writeTextAtomic(`${root}/.lock`, ""),
    files.writeTextInTurn(`${root}/docs/a.json`, "", async () => {}),
    files.copyFile(`${root}.fuera/project.json`, `${root}/.backups/docs/a/b.json`),
  ];
  expect(await Promise.allSettled(writes)).toMatchObject(writes.map(() => ({ reason: { code: "ENOENT" } })));
  expect(await files.list(folder)).toEqual(["Faro.marlevo.fuera"]);
  await store.close();
  await LocalFolderStore.create(files, root, { title: "Faro" });
});

test("of several processes that save one file, each writes only over what it has seen", async () => {
  vi.useFakeTimers({ toFake: ["performance"] }); // nobody is taken for dead, however busy the computer is
  const file = `${folder}/docs/cuenta.json`;
  await files.writeTextAtomic(file, "0");
  let acknowledged = 0;
  const count = async () => {
    for (let time = 0; time < 30; time++) {
      const seen = await files.readText(file);
      const check = async () => {
        if ((await files.readText(file)) !== seen) throw new Error("conflicto");
      };
      await files.writeTextInTurn(file, String(Number(seen) + 1), check).then(
        () => acknowledged++,
        () => {},
      );
    }
  };
  await Promise.all([count(), count(), count()]);
  expect(acknowledged).toBeGreaterThan(0);
  expect(await files.readText(file)).toBe(String(acknowledged));
  expect(await files.list(`${folder}/docs`)).toEqual(["cuenta.json"]);
});

test("what a dead process had begun to save is set aside, and one that was only held up harms nobody", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "performance"], shouldAdvanceTime: true });
  const file = `${folder}/uno.json`;
  let goOn = () => {};
  const heldUp = files.writeTextInTurn(file, "tarde", () => new Promise((resolve) => (goOn = resolve)));
  const next = files.writeTextInTurn(file, "a tiempo", async () => {
    goOn();
    await expect(heldUp).rejects.toThrow("otro programa");
  });
  await vi.advanceTimersByTimeAsync(11_000);
  await next;
  expect(await files.readText(file)).toBe("a tiempo");
  expect(await files.list(folder)).toHaveLength(2);
});

test("savers that take turns without a pause are not taken for one that died, though the disk gives them the same place", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "performance"] });
  const file = `${folder}/uno.json`;
  writeFileSync(`${file}.writing.tmp`, "");
  const waiting = files.writeTextInTurn(file, "al fin", async () => {});
  for (let turn = 1; turn < 5; turn++) {
    utimesSync(`${file}.writing.tmp`, turn, turn);
    await vi.advanceTimersByTimeAsync(4000);
  }
  expect(await files.list(folder)).toEqual(["uno.json.writing.tmp"]);
  rmSync(`${file}.writing.tmp`);
  await vi.advanceTimersByTimeAsync(10);
  await waiting;
});

test("what has an odd name, or is a link, stays behind and is named, and all else is copied", async () => {
  const { store } = await LocalFolderStore.create(files, `${folder}/Faro.marlevo`, { title: "Faro" });
  await store.close();
  const research = store.paths.folder("research");
  writeFileSync(Buffer.from(`${research}/a\u00f1o.txt`, "latin1"), "");
  mkdirSync(Buffer.from(`${research}/ni\u00f1o`, "latin1"));
  for (const name of ["¿quién?.txt", "\\\\servidor\\notas.txt", "mapa.txt"]) writeFileSync(`${research}/${name}`, "");
  symlinkSync("/etc/hostname", `${research}/enlace.txt`);
  const stick = new NodeFileSystem();
  stick.copyFile = async (from, to) => {
    if (to.includes("?")) throw Object.assign(new Error("EINVAL"), { code: "EINVAL" });
    return files.copyFile(from, to);
  };
  const copy = `${folder}/Copia.marlevo`;
  const { leftBehind } = await duplicateProject(stick, store.paths.root, copy, { title: "Copia" });
  const odd = ["a\uFFFDo.txt", "enlace.txt", "ni\uFFFDo", "¿quién?.txt"].map((name) => `research/${name}`);
  expect(leftBehind.toSorted()).toEqual(odd.toSorted());
  expect((await files.list(`${copy}/research`)).toSorted()).toEqual(["\\\\servidor\\notas.txt", "mapa.txt"]);
});

test("a copy that fails half-way leaves no folder", async () => {
  const root = `${folder}/Faro.marlevo`;
  const { store } = await LocalFolderStore.create(files, root, { title: "Faro" });
  await store.close();
  writeFileSync(`${root}/research/nota.txt`, "ideas");
  const failing = new NodeFileSystem();
  failing.copyFile = () => Promise.reject(new Error("disco lleno"));
  const copying = duplicateProject(failing, root, `${folder}/Copia.marlevo`, { title: "Copia" });
  await expect(copying).rejects.toThrow("disco lleno");
  expect(await files.list(folder)).toEqual(["Faro.marlevo"]);
});

test.skipIf(!canMount())(
  "a disk that is full or read-only refuses saves, keeps every text, and goes on later",
  async () => {
    const unmount = mount(folder, "-t", "tmpfs", "-o", "size=400k", "tmpfs");
    try {
      const { store } = await LocalFolderStore.create(files, `${folder}/Faro.marlevo`, { title: "Faro" });
      const meta = createMeta();
      const sceneOf = (length: number): DocumentRecord => ({
        ...meta,
        nodeId: meta.id,
        content: { type: "doc", content: [{ type: "text", text: "a".repeat(length) }] },
      });
      let saved = await store.saveDocument(sceneOf(100), 0);
      const growing = (async () => {
        for (let length = 20_000; ; length += 20_000) saved = await store.saveDocument(sceneOf(length), saved.rev);
      })();
      await expect(growing).rejects.toMatchObject({ code: "ENOSPC" });
      expect(await store.loadDocument(meta.id)).toEqual(saved);
      expect(await files.list(store.paths.folder("docs"))).toHaveLength(1);
      saved = await store.saveDocument(sceneOf(100), saved.rev);

      mount(folder, "-o", "remount,ro");
      await expect(store.saveDocument(sceneOf(200), saved.rev)).rejects.toMatchObject({ code: "EROFS" });
      const reader = new LocalFolderStore(files, store.paths.root, { trustSameDevice: true });
      expect(await reader.open()).toMatchObject({ title: "Faro" });
      expect(reader.lastRecovery.cannotSave).toBe(true);
      await reader.close();
      mount(folder, "-o", "remount,rw");
      expect(await store.saveDocument(sceneOf(200), saved.rev)).toMatchObject({ rev: saved.rev + 1 });
      await store.close();
    } finally {
      unmount();
    }
  },
);

test("an import folder is listed as it lies, without following links", async () => {
  writeFileSync(`${folder}/uno.txt`, "hola");
  mkdirSync(`${folder}/parte`);
  symlinkSync(folder, `${folder}/vuelta`);
  const entries = await new NodeImportSource().list(folder);
  expect(entries.toSorted((a, b) => a.name.localeCompare(b.name))).toEqual([
    { name: "parte", kind: "directory", size: 0, mtimeMs: 0 },
    { name: "uno.txt", kind: "file", size: 4, mtimeMs: expect.any(Number) },
    { name: "vuelta", kind: "other", size: 0, mtimeMs: 0 },
  ]);
});

test("of the picked pictures the good ones come in, and each bad one says why it does not", async () => {
  writeFileSync(`${folder}/mapa.png`, "\x89PNG");
  writeFileSync(`${folder}/enorme.png`, "");
  truncateSync(`${folder}/enorme.png`, 20 * 1024 * 1024 + 1);
  const picked = ["enorme.png", ".", "mapa.png"].map((name) => join(folder, name));
  const asset = { ...createMeta(), id: newId(), name: "mapa", mime: "image/png", ext: "png", size: 4 };
  const sink = { addImage: async (name: string) => ({ ...asset, name }) };
  expect(await importImageFiles(sink, picked)).toEqual({
    added: [{ ...asset, name: "mapa.png" }],
    failed: [
      { name: "enorme.png", reason: "pesa 20 MB; el máximo es 20 MB." },
      { name: expect.any(String), reason: "no es un archivo." },
    ],
  });
});
