import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { text } from "node:stream/consumers";
import { setTimeout as wait } from "node:timers/promises";
import { createMeta, type DocumentRecord, LocalFolderStore, type Note } from "@marlevo/core";
import { build } from "vite";
import { afterAll, beforeAll, expect, test } from "vitest";
import { NodeFileSystem } from "./nodeFileSystem";

const folder = mkdtempSync(join(tmpdir(), "marlevo-crash-"));
const files = new NodeFileSystem();

beforeAll(async () => {
  await build({
    configFile: false,
    logLevel: "error",
    ssr: { noExternal: true },
    build: { ssr: join(import.meta.dirname, "crash.child.ts"), outDir: folder, emptyOutDir: false, target: "node20" },
  });
}, 30_000);
afterAll(() => rmSync(folder, { recursive: true, force: true }));

test("projects killed a hundred times while they save hold every save they acknowledged", {
  timeout: 60_000,
}, async () => {
  const saves = await Promise.all([1, 2, 3, 4].map((project) => killOverAndOver(`${folder}/${project}.marlevo`, 25)));
  expect(Math.min(...saves)).toBeGreaterThan(100);
});

async function killOverAndOver(root: string, times: number): Promise<number> {
  const { store } = await LocalFolderStore.create(files, root, { title: "Faro" });
  const scenes = [newScene(), newScene()];
  const notes = scenes.map(newNote);
  for (const scene of scenes) await store.saveDocument(scene, 0);
  for (const note of notes) await store.saveNote(note, 0);
  await store.close();

  const acknowledged = new Map<string, number>();
  let saves = 0;
  for (let time = 0; time < times; time++) {
    for (const [id, rev] of await savesUntilKilled(root)) {
      acknowledged.set(id, rev);
      saves++;
    }
    const reopened = new LocalFolderStore(files, root, { trustSameDevice: true });
    const manifest = await reopened.open();
    const found = [
      { ...manifest, text: manifest.binder[0]?.synopsis },
      ...(await reopened.listNotes()),
      ...(await Promise.all(scenes.map(({ id }) => reopened.loadDocument(id)))).map(withText),
    ];
    expect(found).toHaveLength(5);
    for (const { id, rev, text } of found) {
      expect(rev).toBeGreaterThanOrEqual(acknowledged.get(id) ?? 1);
      if (rev > 1) expect(new Set(text?.trim().split(" "))).toEqual(new Set([String(rev)]));
    }
    expect(reopened.lastRecovery).toMatchObject({ restoredFromBackup: [], manifestRestoredFromBackup: false });
    await reopened.close();
  }
  return saves;
}

/** Kills the process at any moment, from its opening of the project on. */
async function savesUntilKilled(root: string): Promise<readonly (readonly [id: string, rev: number])[]> {
  const child = spawn(process.execPath, [join(folder, "crash.child.js"), root], {
    stdio: ["ignore", "pipe", "inherit"],
  });
  const told = text(child.stdout);
  if (Math.random() < 0.8) await once(child.stdout, "data");
  await wait(Math.random() * 60);
  child.kill("SIGKILL");
  const lines = (await told).split("\n").slice(0, -1); // a line cut short told of nothing
  return lines.filter((line) => line !== "open").map((line) => [line.split(" ")[0] ?? "", Number(line.split(" ")[1])]);
}

function newScene(): DocumentRecord {
  const meta = createMeta();
  return { ...meta, nodeId: meta.id, content: { type: "doc", content: [] } };
}

function newNote({ id: docId }: DocumentRecord): Note {
  return { ...createMeta(), text: "", resolved: false, anchor: { kind: "text", docId } };
}

function withText(scene: DocumentRecord) {
  return { ...scene, text: scene.content.content[0]?.text };
}
