import { beforeEach, expect, test } from "vitest";
import type { Binder } from "../binder/binderNode";
import { createNode } from "../binder/createNode";
import { childrenOf, findRoot } from "../binder/lookups";
import { setNodeInfo } from "../binder/nodeInfo";
import { trashNode } from "../binder/trash";
import type { Board } from "../boards/board";
import { newBoard } from "../boards/newBoard";
import type { Note } from "../notes/note";
import { newNote } from "../notes/notes";
import { newId } from "../record/id";
import { docFrom } from "../scene/docFrom";
import { contentPlainText } from "../scene/nodeText";
import { withSave } from "../sync/outlineSaves";
import { LocalFolderStore } from "./localFolderStore";
import { MemoryFiles } from "./memoryFiles";
import { newDocumentRecord } from "./newDocumentRecord";
import type { DocumentRecord, ProjectManifest } from "./records";

const ROOT = "/libros/Faro.marlevo";
const LONG = "Nadie subía ya al faro desde que se apagó la lámpara.";
let files: MemoryFiles;
let store: LocalFolderStore;
let manifest: ProjectManifest;
let faro: DocumentRecord;
let note: Note;
let map: Board;

beforeEach(async () => {
  files = new MemoryFiles();
  ({ store, manifest } = await LocalFolderStore.create(files, ROOT, { title: "Faro" }, { heartbeatMs: 0 }));
  for (const title of ["El faro", "La isla"]) {
    const parentId = findRoot(manifest.binder, "manuscript").id;
    const { binder, node } = createNode(manifest.binder, { kind: "text", title, parentId });
    manifest = await store.saveManifest({ ...manifest, binder }, manifest.rev);
    const scene = await store.saveDocument(newDocumentRecord(node.id, docFrom(title, "Uno.", "Dos.")), 0);
    if (title === "El faro") faro = scene;
  }
  note = await store.saveNote(newNote(faro.id, "¿Qué hora es?"), 0);
  map = await store.saveBoard(newBoard("map", "Costa"), 0);
});

/** As a drive does. */
async function putBeside(path: string, record: object, at = "2027-01-01T10:00:00.000Z"): Promise<void> {
  await files.writeTextAtomic(`${ROOT}/${path}`, JSON.stringify({ ...record, updatedAt: at }));
}

/** With the revision that another computer gives it. */
function savedElsewhere(outline: ProjectManifest, binder: Binder): ProjectManifest {
  const rev = outline.rev + 1;
  return { ...withSave(outline, rev), rev, binder };
}

const textOf = (...lines: string[]) => ({ ...faro, content: docFrom(...lines) });

async function scenes(): Promise<Readonly<Record<string, string>>> {
  const { binder } = await store.getManifest();
  const nodes = childrenOf(binder, findRoot(binder, "manuscript").id);
  const texts = nodes.map(async ({ id, title }) => [title, contentPlainText((await store.loadDocument(id)).content)]);
  return Object.fromEntries(await Promise.all(texts));
}

test("what a shared drive has put beside the files comes where the author finds it, and only once", async () => {
  const copies: readonly [string, object][] = [
    [`docs/${faro.id} (conflicted copy 2027-01-01).json`, textOf("Dos.")],
    [`docs/${faro.id}.sync-conflict-20270101-120000-ABCDEFG.json`, textOf("Uno.", "Y tres.")],
    [`lore/${map.id} (1).json`, { ...map, data: { lands: [1] } }],
    [`notes/${note.id}-PORTÁTIL.json`, { ...note, text: "¿Es de noche?" }],
    ["project (1).json", savedElsewhere(manifest, setNodeInfo(manifest.binder, faro.id, { synopsis: "Sube." }))],
  ];
  const putAll = () => Promise.all(copies.map(([path, record]) => putBeside(path, record)));
  await putAll();
  const [taken, again] = await Promise.all([store.takeInCopies(), store.takeInCopies()]); // the author came back twice
  expect(again).toEqual(taken);
  expect(Object.keys(await scenes())).toEqual(["El faro", "El faro (copia en conflicto)", "La isla"]);
  expect(await scenes()).toMatchObject({ "El faro (copia en conflicto)": "Uno.\nY tres." });
  expect((await store.listBoards()).map(({ name }) => name)).toEqual(["Costa", "Costa (copia en conflicto)"]);
  expect(await store.loadNote(note.id)).toMatchObject({ text: "¿Qué hora es? ¿Es de noche?" });
  const { binder } = await store.getManifest();
  expect(binder.find(({ id }) => id === faro.id)?.synopsis).toBe("Sube.");

  // The author has read it all, and the drive brings it back.
  await store.saveNote({ ...(await store.loadNote(note.id)), text: "Ya no." }, 2);
  await putAll();
  await store.close();
  expect((await store.open()).binder).toEqual(binder);
  expect(await store.loadNote(note.id)).toMatchObject({ text: "Ya no." });
  expect(store.lastRecovery.hasCopies).toBe(false);
});

test("however many old texts lie beside a scene, one other scene has what stands nowhere else", async () => {
  const old = [
    ["El faro", "Uno.", "Tres."],
    ["El faro", "Uno.", "Tres.", "Cuatro."],
    ["Cinco.", "Uno.", "Tres."],
    ["El faro", "Uno.", "Tres."],
  ];
  for (const [i, lines] of old.entries()) {
    await putBeside(`docs/${faro.id} (${i}).json`, textOf(...lines), `2027-01-0${1 + i}T10:00:00.000Z`);
  }
  const [path = ""] = await store.takeInCopies();
  expect(await scenes()).toMatchObject({ "El faro (copia en conflicto)": "El faro\nUno.\nTres.\nCinco.\nCuatro." });
  expect(Object.keys(await scenes())).toHaveLength(3);

  await putBeside(path.replace(".json", " (1).json"), textOf("Uno.", "Seis.")); // two computers wrote in that one, too
  await store.takeInCopies();
  expect(await scenes()).toMatchObject({ "El faro (copia en conflicto)": expect.stringMatching(/Cuatro.\nSeis.$/) });
  expect(Object.keys(await scenes())).toHaveLength(3);
});

test("scenes of the same name in two parts of a novel have each its own beside it", async () => {
  const root = findRoot(manifest.binder, "manuscript").id;
  const part = createNode(manifest.binder, { kind: "folder", title: "Segunda parte", parentId: root });
  const { binder, node } = createNode(part.binder, { kind: "text", title: "El faro", parentId: part.node.id });
  await store.saveManifest({ ...manifest, binder }, manifest.rev);
  const other = await store.saveDocument(newDocumentRecord(node.id, docFrom("Cuatro.")), 0);
  await putBeside(`docs/${faro.id} (1).json`, textOf("Tres."));
  await putBeside(`docs/${other.id} (1).json`, { ...other, content: docFrom("Cinco.") });
  await store.takeInCopies();
  const { binder: now } = await store.getManifest();
  const copies = [root, part.node.id].map((id) => childrenOf(now, id)[1]?.id ?? "");
  const texts = copies.map(async (id) => contentPlainText((await store.loadDocument(id)).content));
  expect(await Promise.all(texts)).toEqual(["Tres.", "Cinco."]);
});

test("a text that was moved into another scene since brings none, also when that one was thrown away", async () => {
  const isla = manifest.binder.find(({ title }) => title === "La isla")?.id ?? "";
  await store.saveDocument({ ...(await store.loadDocument(isla)), content: docFrom(LONG, "—Sí.") }, 1);
  await store.saveManifest({ ...manifest, binder: trashNode(manifest.binder, isla) }, manifest.rev);
  await putBeside(`docs/${faro.id} (1).json`, textOf("El faro", "Uno.", "Dos.", LONG, "—Sí."));
  expect(await store.takeInCopies()).toEqual([]);
  await putBeside(`docs/${faro.id} (1).json`, textOf("El faro", "Uno.", "Dos.", "—Sí.")); // stands in every novel
  expect(await store.takeInCopies()).toHaveLength(2);
});

test("what was written in a scene that another computer threw away lies with it in the trash, and never in another section", async () => {
  const bible = findRoot(manifest.binder, "bible").id;
  const folder = createNode(manifest.binder, { kind: "folder", title: "Faros", parentId: bible });
  const ficha = createNode(folder.binder, { kind: "text", title: "Ana", parentId: folder.node.id });
  const { id } = await store.saveDocument(newDocumentRecord(ficha.node.id, docFrom("Ana."), new Date()), 0);
  await store.saveManifest({ ...manifest, binder: trashNode(ficha.binder, folder.node.id) }, manifest.rev);
  await putBeside(`docs/${id} (1).json`, { ...textOf("Ana.", "Es alta."), id }, "2026-01-01T10:00:00.000Z");
  expect(await store.takeInCopies()).toEqual([]);
  expect(contentPlainText((await store.loadDocument(id)).content)).toBe("Ana.\nEs alta.");
  await putBeside(`docs/${id} (2).json`, { ...textOf("Ana.", "Es baja."), id }, "2099-01-01T10:00:00.000Z"); // since then
  await store.takeInCopies();
  const { binder } = await store.getManifest();
  expect(childrenOf(binder, bible).map(({ title }) => title)).toContain("Ana (copia en conflicto)");
});

test("two computers that take in one copy at the same moment make the same of it", async () => {
  await putBeside(`docs/${faro.id} (1).json`, textOf("Tres."));
  await putBeside(`lore/${map.id} (1).json`, { ...map, data: { lands: [1] } });
  await putBeside(`notes/${note.id} (1).json`, { ...note, text: "¿Es de noche?" });
  const others = new MemoryFiles();
  for (const folder of ["", "docs", "lore", "notes"]) {
    for (const name of await files.list(`${ROOT}/${folder}`.replace(/\/$/, ""))) {
      const path = `${ROOT}/${folder}/${name}`.replace("//", "/");
      if (!(await files.isDirectory(path))) await others.writeTextAtomic(path, await files.readText(path));
    }
  }
  const laptop = new LocalFolderStore(others, ROOT, { heartbeatMs: 0 });
  expect(await laptop.takeInCopies()).toEqual(await store.takeInCopies());
  expect((await laptop.loadNote(note.id)).text).toBe((await store.loadNote(note.id)).text);
});

test("a text of another computer that a drive puts in the place of a later one from here comes beside that", async () => {
  const ours = await store.saveDocument(textOf("Uno.", "De aquí."), 1);
  await putBeside(`docs/${faro.id}.json`, { ...textOf("Uno.", "Del portátil."), rev: 1 });
  await store.close(); // nobody has opened the scene since
  await store.open();
  expect(await store.loadDocument(faro.id)).toMatchObject({ content: ours.content });
  expect(await scenes()).toMatchObject({ "El faro (copia en conflicto)": "Uno.\nDel portátil." });
});

test("a copy that arrives before the text it gave way to waits for that, and then stands beside it", async () => {
  await store.close().then(() => store.open()); // there are copies now, which also have what was written here
  for (const [path, theirs] of [
    [`docs/${faro.id}`, textOf("Tres.")],
    [`notes/${note.id}`, { ...note, text: "¿Es de noche?" }],
  ] as const) {
    await files.writeTextAtomic(`${ROOT}/${path} (1).json`, await files.readText(`${ROOT}/${path}.json`));
    expect(await store.takeInCopies()).toEqual([]);
    await files.writeTextAtomic(`${ROOT}/${path}.json`, JSON.stringify(theirs).slice(0, -20)); // half of it has come
    expect(await store.takeInCopies()).toEqual([]);
    await putBeside(`${path}.json`, theirs);
    expect(await store.takeInCopies()).not.toEqual([]);
  }
  expect(await scenes()).toMatchObject({ "El faro": "Tres.", "El faro (copia en conflicto)": "El faro\nUno.\nDos." });
  expect((await store.loadNote(note.id)).text).toBe("¿Qué hora es? ¿Es de noche?");
});

test("a duplicate that a program has left beside a scene brings nothing back that was corrected since", async () => {
  await files.copyFile(`${ROOT}/docs/${faro.id}.json`, `${ROOT}/docs/${faro.id} (1).json`);
  expect(await store.takeInCopies()).toEqual([]);
  await store.saveDocument(textOf("El faro", "Uno.", "Tres."), faro.rev);
  expect(await store.takeInCopies()).toEqual([]);
  expect(await files.exists(`${ROOT}/docs/${faro.id} (1).json`)).toBe(false);
});

test("a copy that is still arriving waits, and another book's stays where it is", async () => {
  const copy = `docs/${faro.id} (1).json`;
  await files.writeTextAtomic(`${ROOT}/${copy}`, JSON.stringify(textOf("Tres.")).slice(0, -20));
  await putBeside("project (1).json", { ...manifest, id: newId(), title: "Otro", rev: 99 });
  expect(await store.takeInCopies()).toEqual([]);
  await putBeside(copy, textOf("Tres."));
  expect(await store.takeInCopies()).toHaveLength(2);
  expect(await store.getManifest()).toMatchObject({ title: "Faro" });
  expect(await files.exists(`${ROOT}/project (1).json`)).toBe(true);
});

test("of two outlines that were changed apart, both synopses of a scene stay, and an old one brings nothing back", async () => {
  const describe = ({ binder }: ProjectManifest, synopsis: string, at: string) =>
    setNodeInfo(binder, faro.id, { synopsis }, new Date(at));
  const synopsis = async () => (await store.getManifest()).binder.find(({ id }) => id === faro.id)?.synopsis;
  const at = (minute: number) => new Date(Date.now() + minute * 60_000).toISOString();

  const theirs = savedElsewhere(manifest, describe(manifest, "Sube de noche.", at(1)));
  manifest = await store.saveManifest({ ...manifest, binder: describe(manifest, "Ana sube.", at(2)) }, manifest.rev);
  await putBeside("project (1).json", theirs, at(1));
  await store.takeInCopies();
  expect(await synopsis()).toBe("Ana sube.\n\nSube de noche.");

  // A drive may do so while the project is closed, and choose the one that was saved less often.
  const more = await store.getManifest();
  const ours = await store.saveManifest({ ...more, binder: describe(more, "Ana baja.", at(3)) }, more.rev);
  await store.close();
  await putBeside("project.json", savedElsewhere(manifest, describe(manifest, "Bruno baja.", at(3))), at(3));
  await putBeside("project (3).json", ours, ours.updatedAt);
  await store.open();
  expect(await synopsis()).toMatch(/Ana baja.*Bruno baja|Bruno baja.*Ana baja/s);

  const old = await store.getManifest();
  const isla = old.binder.find(({ title }) => title === "La isla")?.id ?? "";
  const described = setNodeInfo(old.binder, isla, { synopsis: "Vacía." }, new Date(at(3)));
  const later = await store.saveManifest({ ...old, binder: described }, old.rev);
  await store.saveManifest({ ...later, binder: describe(later, "Ya no sube.", at(4)) }, later.rev);
  await putBeside("project (2).json", later, later.updatedAt);
  await store.takeInCopies();
  expect(await synopsis()).toBe("Ya no sube.");

  const [latest, late] = [await store.getManifest(), "2025-01-01T10:00:00.000Z"]; // by the other computer's clock
  const here = describe({ ...latest, binder: describe(latest, "Ya no baja.", at(5)) }, "Ya no sube. Baja.", at(6));
  await store.saveManifest({ ...latest, binder: here }, latest.rev);
  const behind = describe(latest, "Ya no sube.\n\nCae.", late);
  await putBeside("project (3).json", savedElsewhere(latest, behind), late);
  await store.takeInCopies();
  expect(await synopsis()).toBe("Ya no sube. Baja.\n\nCae.");
});

test("a copy that bears the name of another note stays where it is", async () => {
  const other = await store.saveNote(newNote(faro.id, "¿Quién sube?"), 0);
  await putBeside(`notes/${note.id} (1).json`, other);
  expect(await store.takeInCopies()).toEqual([]);
  expect(await store.loadNote(note.id)).toEqual(note);
  expect(await files.exists(`${ROOT}/notes/${note.id} (1).json`)).toBe(true);
});
