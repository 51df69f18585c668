import { beforeEach, expect, test } from "vitest";
import { childrenOf, findNode, findRoot } from "../binder/lookups";
import { outlineOf } from "../binder/outlineText.fixture";
import { trashNode } from "../binder/trash";
import { contentPlainText } from "../scene/nodeText";
import { LocalFolderStore } from "../store/localFolderStore";
import { MemoryFiles } from "../store/memoryFiles";
import type { ImportOptions, ImportProgress } from "./importReport";
import { memoryImportSource } from "./memoryImportSource";
import { parseManuscriptFile } from "./parseManuscriptFile";
import { type ImportRunArgs, runImport } from "./runImport";
import { scanImportFolder } from "./scanImportFolder";

const FOLDER = "/textos/Saga";
let files: MemoryFiles;
let store: LocalFolderStore;

beforeEach(async () => {
  files = new MemoryFiles();
  ({ store } = await LocalFolderStore.create(files, "/Saga.marlevo", { title: "Saga" }, { heartbeatMs: 0 }));
  await write({ "Uno.txt": "Uno", "Libro.md": "Antes\n\n# Alba\n\n# Noche", "Notas/Faro.txt": "Alto" });
});

async function write(texts: Readonly<Record<string, string>>): Promise<void> {
  for (const [name, text] of Object.entries(texts)) await files.writeTextAtomic(`${FOLDER}/${name}`, text);
}

async function run(options: ImportOptions = {}, more: Partial<ImportRunArgs> = {}) {
  const source = memoryImportSource(files);
  const scan = await scanImportFolder(source, FOLDER);
  return runImport({ source, scan, store, parse: parseManuscriptFile, options, ...more });
}

const outline = async () => outlineOf((await store.getManifest()).binder);
const idOf = async (title: string) => (await store.getManifest()).binder.find((node) => node.title === title)?.id ?? "";
const editOutline = async (
  edit: (...args: Parameters<typeof trashNode>) => ReturnType<typeof trashNode>,
  title: string,
) => {
  const manifest = await store.getManifest();
  await store.saveManifest({ ...manifest, binder: edit(manifest.binder, await idOf(title)) }, manifest.rev);
};

test("folders, files and chapters become folders and scenes, and the report counts them", async () => {
  const progress: ImportProgress[] = [];
  const { report, manifest, reportPath } = await run(
    { splitByChapters: true },
    { onProgress: (now) => progress.push(now) },
  );
  expect(await outline()).toBe("Saga(Libro(Libro Alba Noche) Notas(Faro) Uno)");
  expect(manifest).toEqual(await store.getManifest());
  expect(report.totals).toMatchObject({ filesFound: 3, imported: 3, scenes: 5, words: 5, errors: 0, pending: 0 });
  expect(JSON.parse(await files.readText(reportPath ?? ""))).toEqual(report);
  expect(progress.map((now) => `${now.processed} ${now.currentPath?.split("/").at(-1)}`)).toEqual([
    ...["0 Libro.md", "0 Faro.txt", "0 Uno.txt", "1 Uno.txt", "2 Uno.txt", "3 Uno.txt", "3 undefined"],
  ]);
  const night = findNode(manifest.binder, await idOf("Noche"));
  expect(night).toMatchObject({ words: 1, order: 3072, source: { path: `${FOLDER}/Libro.md`, section: 2 } });
  expect(contentPlainText((await store.loadDocument(night.id)).content)).toBe("Noche");
});

test("a later import brings only what is new and never touches what the author has", async () => {
  await run();
  await editOutline(trashNode, "Faro");
  await write({ "Uno.txt": "Otra cosa", "Notas/Faro.txt": "Bajo", "Notas/Mar.txt": "Azul" });
  const { report } = await run({ targetFolderId: findRoot((await store.getManifest()).binder, "notes").id });
  expect(await outline()).toBe("Saga(Libro Notas(Mar) Uno)");
  expect([report.unchanged, report.changed]).toEqual([
    [`${FOLDER}/Libro.md`, `${FOLDER}/Notas/Faro.txt`],
    [`${FOLDER}/Uno.txt`],
  ]);
  expect(contentPlainText((await store.loadDocument(await idOf("Uno"))).content)).toBe("Uno");
});

test("the author chooses what comes in, where it goes and what is cut", async () => {
  const { binder } = await store.getManifest();
  const bible = findRoot(binder, "bible").id;
  await write({ "Personajes/Ana.txt": "Edad: 34\nHistoria\nFarera" });
  const { manifest, report } = await run({
    lore: true,
    splitByChapters: true,
    wrapInRootFolder: false,
    targetFolderId: bible,
    exclude: [`${FOLDER}/Notas/Faro.txt`],
  });
  expect(outlineOf(manifest.binder, bible)).toBe("Libro Personajes(Ana) Uno");
  expect(findNode(manifest.binder, await idOf("Ana"))).toMatchObject({ loreKind: "character", words: 8 });
  expect(report.totals).toMatchObject({ imported: 3, excluded: 1 });

  await write({ "Dos.md": "# A\n\n# B" });
  await run({ splitByChapters: true, splitOverrides: { [`${FOLDER}/Dos.md`]: false } });
  expect(await outline()).toBe("Saga(Dos Notas(Faro))");

  const trash = findRoot(binder, "trash").id;
  await expect(run({ targetFolderId: trash })).rejects.toThrow("La carpeta de destino no es válida.");
});

test("what cannot be read or saved is reported, and the others come in", async () => {
  await write({ "Roto.rtf": "no", "Vacío.txt": " ", "Cerrado.txt": "x" });
  files.fails = (operation, path) => operation === "read" && path.endsWith("Cerrado.txt") && "EACCES";
  const parse: ImportRunArgs["parse"] = (file) => {
    if (file.name === "Uno.txt") throw new RangeError("Maximum call stack size exceeded");
    return parseManuscriptFile(file);
  };
  const { report } = await run({}, { parse });
  expect(report.errors.map(({ path, code }) => `${path.split("/").at(-1)} ${code}`)).toEqual([
    ...["Cerrado.txt unreadable", "Roto.rtf corrupt", "Uno.txt corrupt", "Vacío.txt empty"],
  ]);
  files.fails = (operation, path) => operation === "write" && path.includes("/docs/") && "ENOSPC";
  await write({ "Dos.txt": "Dos" });
  expect((await run()).report.errors).toContainEqual({
    path: `${FOLDER}/Dos.txt`,
    code: "save-failed",
    message: "el disco está lleno",
  });
  files.fails = () => false;
  await run();
  expect(await outline()).toBe("Saga(Libro Notas(Faro) Cerrado Dos Uno)");
});

test("a stopped import leaves whole scenes and says what is missing", async () => {
  const stop = new AbortController();
  const { report } = await run(
    {},
    {
      signal: stop.signal,
      async parse(file, options) {
        if (file.name === "Faro.txt") {
          stop.abort();
          throw stop.signal.reason;
        }
        return parseManuscriptFile(file, options);
      },
    },
  );
  expect(report).toMatchObject({ cancelled: true, errors: [], totals: { imported: 2, pending: 1 } });
  expect(await outline()).toBe("Saga(Libro Uno)");
});

test("an import that a power cut ended brings nothing twice when it is done again", async () => {
  const reopen = async () => {
    files.fails = () => false;
    await store.close();
    store = new LocalFolderStore(files, "/Saga.marlevo", { heartbeatMs: 0 });
    return store.open();
  };
  let texts = 0;
  files.fails = (operation, path) =>
    operation === "write" && (path.endsWith("project.json") || (path.includes("/docs/") && ++texts > 2)) && "EIO";
  await run({ splitByChapters: true, exclude: [`${FOLDER}/Uno.txt`, `${FOLDER}/Notas/Faro.txt`] });
  expect(outlineOf((await reopen()).binder)).toBe("Libro Alba");
  await run({ splitByChapters: true });
  expect(await outline()).toBe("Saga(Libro(Libro Alba Noche) Notas(Faro) Uno)");

  await write({ "Dos.txt": "Dos" });
  files.fails = (operation, path) => operation === "write" && path.endsWith("project.json") && "ENOSPC";
  await run();
  files.fails = () => false; // and the author tries again at once
  await run();
  expect(outlineOf((await reopen()).binder)).toBe("Saga(Libro(Libro Alba Noche) Notas(Faro) Uno Dos)");
});

test("a disk that fills up late leaves an answer that matches what it holds", async () => {
  await write(Object.fromEntries(Array.from({ length: 40 }, (_, i) => [`Parte/${i}.txt`, "a"])));
  let saves = 0;
  files.fails = (operation, path) =>
    operation === "write" && ((path.endsWith("project.json") && ++saves > 1) || path.includes("imports")) && "ENOSPC";
  const { report, manifest, reportPath, failure } = await run();
  expect([reportPath, failure]).toEqual([null, "el disco está lleno"]);
  expect(report.totals).toMatchObject({ imported: 25, errors: 18 });
  expect(manifest).toEqual(await store.getManifest());
  expect(childrenOf(manifest.binder, await idOf("Parte"))).toHaveLength(23);
});

test("the outline is not written anew for every few files", async () => {
  const names = Array.from(
    { length: 5000 },
    (_, i) => ({ name: `${i}.txt`, kind: "file", size: 1, mtimeMs: 1 }) as const,
  );
  const source = { list: async () => names, readFile: async () => new Uint8Array([97]) };
  const manuscript = await parseManuscriptFile({ name: "a.txt", bytes: new Uint8Array([97]) });
  let manifest = await store.getManifest();
  let written = 0;
  const { report } = await runImport({
    source,
    scan: await scanImportFolder(source, FOLDER),
    parse: async () => manuscript,
    store: {
      getManifest: async () => manifest,
      saveManifest: async (saved) => {
        written += saved.binder.length;
        manifest = saved;
        return saved;
      },
      saveDocument: async (document) => document,
      saveImportReport: async () => "",
    },
  });
  expect(report.totals.imported).toBe(5000);
  expect(written).toBeLessThan(150_000);
});
