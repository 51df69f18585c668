import { expect, test } from "vitest";
import { createNode } from "../binder/createNode";
import { findNode, findRoot } from "../binder/lookups";
import { setNodeInfo } from "../binder/nodeInfo";
import { newNote } from "../notes/notes";
import { dice } from "../record/dice";
import { RevisionConflictError } from "../record/errors";
import { docFrom } from "../scene/docFrom";
import { contentPlainText } from "../scene/nodeText";
import { LocalFolderStore } from "./localFolderStore";
import { MemoryFiles } from "./memoryFiles";
import { newDocumentRecord } from "./newDocumentRecord";
import type { ProjectManifest } from "./records";

const ROOT = "/libros/Faro.marlevo";
const STEPS = 80;

/** STORM_SEEDS=300 lets more of them loose. */
const seeds = Array.from({ length: Number(process.env.STORM_SEEDS ?? 5) }, (_, i) => i + 1);

test.each(seeds)(
  "two computers on a shared drive lose no sentence, and show the same in the end (storm %i)",
  async (seed) => {
    const roll = dice(seed);
    let seconds = 0;
    const now = () => new Date(Date.UTC(2026, 2, 1, 10, 0, seconds++));
    const disks = [new MemoryFiles(), new MemoryFiles()] as const;
    const drive = createDrive(disks, roll);
    const options = { now, heartbeatMs: 0, trustSameDevice: true };

    const { store: desk, manifest } = await LocalFolderStore.create(disks[0], ROOT, { title: "Faro" }, options);
    const parentId = findRoot(manifest.binder, "manuscript").id;
    const { binder, node } = createNode(manifest.binder, { kind: "text", title: "Marea", parentId }, now());
    const { id } = await desk.saveDocument(newDocumentRecord(node.id, docFrom("La marea subía."), now()), 0);
    await desk.saveManifest({ ...manifest, binder }, manifest.rev);
    const note = await desk.saveNote(newNote(id, "¿Qué hora es?", now()), 0);
    await drive.sync();
    const laptop = new LocalFolderStore(disks[1], ROOT, options);
    const stores = [desk, laptop] as const;

    async function write(store: LocalFolderStore, line: string, place: number): Promise<void> {
      if (place === 0) {
        const outline = await store.getManifest();
        const { synopsis = "" } = outline.binder.find((each) => each.id === id) ?? {};
        const described = setNodeInfo(outline.binder, id, { synopsis: `${synopsis}\n\n${line}` }, now());
        await store.saveManifest({ ...outline, binder: described }, outline.rev);
      } else if (place === 1) {
        const latest = await store.loadNote(note.id);
        await store.saveNote({ ...latest, text: `${latest.text} ${line}` }, latest.rev);
      } else {
        const scene = await store.loadDocument(id);
        const content = { ...scene.content, content: [...scene.content.content, ...docFrom(line).content] };
        await store.saveDocument({ ...scene, content }, scene.rev);
      }
    }

    const written: string[] = [];
    for (let step = 0; step < STEPS; step++) {
      const [store, what] = [stores[roll(2)] ?? desk, roll(7)];
      const line = `Y así fue la frase ${step} del libro.`;
      if (what === 6) await store.close().then(() => store.open());
      else if (what === 5) await drive.sync();
      else if (what === 4) await store.takeInCopies();
      else if (await write(store, line, what).then(() => true, isRefused)) written.push(line);
    }
    do await drive.sync();
    while ((await Promise.all(stores.map((store) => store.takeInCopies()))).flat().length > 0);

    const [here, there] = await Promise.all(stores.map(readBook));
    expect(there).toBe(here);
    expect(written.filter((line) => !here?.includes(line))).toEqual([]);
  },
);

test.each([1, 2, 3])(
  "what one of two computers has corrected holds, whichever outline a shared drive keeps (%i)",
  async (seed) => {
    const disks = [new MemoryFiles(), new MemoryFiles()] as const;
    const drive = createDrive(disks, dice(seed));
    const options = { heartbeatMs: 0, trustSameDevice: true };
    const { store: desk, manifest } = await LocalFolderStore.create(disks[0], ROOT, { title: "Faro" }, options);
    const { id } = findRoot(manifest.binder, "manuscript");
    await drive.sync();
    const laptop = new LocalFolderStore(disks[1], ROOT, options);

    async function change(store: LocalFolderStore, synopsis: string, details: Partial<ProjectManifest>): Promise<void> {
      const outline = await store.getManifest();
      const binder = setNodeInfo(outline.binder, id, { synopsis });
      await store.saveManifest({ ...outline, ...details, binder }, outline.rev);
    }
    async function meet(): Promise<void> {
      await drive.sync();
      for (const store of [desk, laptop]) await store.takeInCopies();
    }

    await change(desk, "Ana sube.", {});
    await drive.sync();
    for (const round of [1, 2, 3]) {
      const { synopsis = "" } = findNode((await laptop.getManifest()).binder, id);
      await change(laptop, synopsis, { goals: { dailyWords: round } });
      await change(desk, `Ana baja ${round}.`, { title: `Faro ${round}` });
      await meet(); // from here on both go on with an outline that they have joined themselves
    }
    for (let times = 0; times < 5; times++) await meet();
    for (const store of [desk, laptop]) {
      const { title, goals, binder } = await store.getManifest();
      expect([title, goals, findNode(binder, id).synopsis]).toEqual(["Faro 3", { dailyWords: 3 }, "Ana baja 3."]);
    }
  },
);

/** The author hears of it, and the window tries again. */
function isRefused(error: unknown): false {
  if (!(error instanceof RevisionConflictError)) throw error;
  return false;
}

/** Where both have written one file since the last time, one of the texts comes to lie beside the other. */
function createDrive(disks: readonly [MemoryFiles, MemoryFiles], roll: (sides: number) => number) {
  const agreed = new Map<string, string | undefined>();
  let conflicts = 0;

  async function putOnBoth(path: string, text: string | undefined): Promise<void> {
    agreed.set(path, text);
    for (const disk of disks) await (text === undefined ? disk.remove(path) : disk.writeTextAtomic(path, text));
  }

  async function sync(): Promise<void> {
    const [here, there] = [await filesIn(disks[0]), await filesIn(disks[1])];
    for (const path of new Set([...here.keys(), ...there.keys()])) {
      const [ours, theirs, last] = [here.get(path), there.get(path), agreed.get(path)];
      if (ours === theirs) agreed.set(path, ours);
      if (ours === theirs || path.endsWith(".lock")) continue;
      const isOurs =
        ours !== last && (theirs === last || theirs === undefined || (ours !== undefined && roll(2) === 0));
      const [kept, lost] = isOurs ? [ours, theirs] : [theirs, ours];
      await putOnBoth(path, kept);
      if (lost === last || lost === undefined) continue;
      await putOnBoth(path.replace(/\.json$/, ` (conflicted copy ${++conflicts}).json`), lost);
    }
  }

  return { sync };
}

async function filesIn(disk: MemoryFiles, folder = ROOT): Promise<ReadonlyMap<string, string>> {
  const files = new Map<string, string>();
  for (const name of await disk.list(folder)) {
    const path = `${folder}/${name}`;
    if (!(await disk.isDirectory(path))) files.set(path, await disk.readText(path));
    else for (const [inner, text] of await filesIn(disk, path)) files.set(inner, text);
  }
  return files;
}

/** All that the author can see of it. */
async function readBook(store: LocalFolderStore): Promise<string> {
  const { binder } = await store.getManifest();
  const scenes = binder.filter(({ kind }) => kind === "text");
  const texts = scenes.map(async ({ id, synopsis }) => [
    synopsis,
    contentPlainText((await store.loadDocument(id)).content),
  ]);
  const notes = await store.listNotes();
  return [...(await Promise.all(texts)), ...notes.map(({ text }) => text)].flat().join("\n");
}
