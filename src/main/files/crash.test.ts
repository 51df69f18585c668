import { execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { copyFileSync, mkdtempSync, rmSync, truncateSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { createMeta, createNode, findRoot, LocalFolderStore } from "@marlevo/core";
import { build } from "vite";
import { afterAll, beforeAll, expect, test } from "vitest";
import { NodeFileSystem } from "./nodeFileSystem";
import { canMount, mount } from "./smallDisk.fixture";

/** The revisions that a process was told to be saved. */
type Acknowledged = ReadonlyMap<string, number>;

const folder = mkdtempSync(join(tmpdir(), "marlevo-crash-"));
const files = new NodeFileSystem();
const [disk, diskAfterCut] = [join(folder, "disk.img"), join(folder, "cut.img")];

beforeAll(async () => {
  await build({
    configFile: false,
    logLevel: "error",
    ssr: { noExternal: true },
    build: { ssr: join(import.meta.dirname, "crash.child.ts"), outDir: folder, emptyOutDir: false, target: "node20" },
  });
});
afterAll(() => rmSync(folder, { recursive: true, force: true }));

test("projects killed a hundred times while they save hold all that was acknowledged", {
  timeout: 300_000,
}, async () => {
  const projects = [1, 2, 3, 4].map((number) => join(folder, `${number}.marlevo`));
  await Promise.all(
    projects.map(async (root) => {
      await createProject(root);
      let saves = 0;
      for (let time = 0; time < 25; time++) {
        const saver = startSaver(root);
        if (time % 5 > 0) await saver.isOpen; // else it may die while it opens the project
        await wait(Math.random() * 60);
        const acknowledged = await saver.kill();
        await expectAllThere(root, acknowledged);
        saves += acknowledged.size;
      }
      expect(saves).toBeGreaterThan(0); // How many depends on what else the computer is doing.
    }),
  );
});

test.skipIf(!canMount())("a power cut takes nothing that was acknowledged", { timeout: 300_000 }, async () => {
  for (let time = 0; time < 5; time++) {
    makeDisk();
    const acknowledged = await onDisk(disk, async (root) => {
      await createProject(root);
      const saver = startSaver(root);
      try {
        await saver.isOpen;
        await wait(50 + Math.random() * 100);
        saver.pause();
        await wait(20); // what the process said before it stopped arrives here
        cutPower();
        return saver.acknowledged();
      } finally {
        await saver.kill();
      }
    });
    await onDisk(diskAfterCut, (root) => expectAllThere(root, acknowledged));
  }
});

test.skipIf(!canMount())("whoever reads the folder first after a power cut finds the last save there", async () => {
  makeDisk();
  const saved = await onDisk(disk, async (root) => {
    await createProject(root);
    const store = new LocalFolderStore(files, root);
    const saved = await Promise.all((await store.listNotes()).map((note) => store.saveNote(note, note.rev)));
    cutPower();
    return saved;
  });
  await onDisk(diskAfterCut, async (root) => {
    const store = new LocalFolderStore(files, root); // not opened, so nothing is mended
    expect(await Promise.all(saved.map(({ id }) => store.loadNote(id)))).toEqual(saved);
  });
});

/** New files each time: a disk that was unmounted a moment ago may still be held, and a mount of the same file would show it again. */
function makeDisk(): void {
  for (const image of [disk, diskAfterCut]) rmSync(image, { force: true });
  writeFileSync(disk, "");
  truncateSync(disk, 32 * 1024 * 1024);
  execFileSync("mkfs.ext4", ["-q", disk]);
}

/** The copy lacks what the system has not written to the disk yet. */
function cutPower(): void {
  copyFileSync(disk, diskAfterCut);
}

async function onDisk<T>(disk: string, work: (root: string) => Promise<T>): Promise<T> {
  const unmount = mount(join(folder, "disk"), "-o", "loop", disk);
  try {
    return await work(join(folder, "disk", "Faro.marlevo"));
  } finally {
    unmount();
  }
}

async function createProject(root: string): Promise<void> {
  const { store, manifest } = await LocalFolderStore.create(files, root, { title: "Faro" });
  let { binder } = manifest;
  const parentId = findRoot(binder, "manuscript").id;
  for (const scene of [createMeta(), createMeta()]) {
    binder = createNode(binder, { id: scene.id, kind: "text", title: "", parentId }).binder;
    await store.saveDocument({ ...scene, nodeId: scene.id, content: { type: "doc", content: [] } }, 0);
    const anchor = { kind: "text", docId: scene.id } as const;
    await store.saveNote({ ...createMeta(), text: "", resolved: false, anchor }, 0);
  }
  await store.saveManifest({ ...manifest, binder: binder.map((node) => ({ ...node, synopsis: "2" })) }, 1);
  await store.close();
}

async function expectAllThere(root: string, acknowledged: Acknowledged): Promise<void> {
  const store = new LocalFolderStore(files, root, { trustSameDevice: true });
  const manifest = await store.open();
  const notes = await store.listNotes();
  const scenes = await Promise.all(notes.map((note) => store.loadDocument(note.anchor.docId)));
  const found = [
    { ...manifest, text: manifest.binder[0]?.synopsis },
    ...notes,
    ...scenes.map((scene) => ({ ...scene, text: scene.content.content[0]?.text })),
  ];
  expect(found).toHaveLength(5);
  for (const { id, rev, text } of found) {
    expect(rev).toBeGreaterThanOrEqual(acknowledged.get(id) ?? 1);
    if (rev > 1) expect(new Set(text?.trim().split(" "))).toEqual(new Set([String(rev)]));
  }
  expect(store.lastRecovery).toMatchObject({ restoredFromBackup: [], manifestRestoredFromBackup: false });
  await store.close();
}

function startSaver(root: string) {
  const child = spawn(process.execPath, [join(folder, "crash.child.js"), root], {
    stdio: ["ignore", "pipe", "inherit"],
  });
  let told = "";
  child.stdout.on("data", (chunk) => {
    told += chunk;
  });
  /** Lines like "id rev"; a last one cut short tells of nothing. */
  const acknowledged = (): Acknowledged =>
    new Map(
      told
        .split("\n")
        .slice(1, -1)
        .map((line) => [line.slice(0, 26), Number(line.slice(27))]),
    );
  return {
    isOpen: once(child.stdout, "data"),
    acknowledged,
    pause: () => child.kill("SIGSTOP"),
    async kill(): Promise<Acknowledged> {
      child.kill("SIGKILL");
      await once(child, "close");
      return acknowledged();
    },
  };
}
