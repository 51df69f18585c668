import { setTimeout as wait } from "node:timers/promises";
import {
  type BinderNode,
  BinderRuleError,
  createNode,
  dice,
  findRoot,
  isDeleted,
  moveNode,
  newId,
  type ProjectManifest,
  type RootRole,
  renameNode,
  restoreNode,
  type SyncConflictChoice,
  sectionOf,
  trashNode,
} from "@marlevo/core";
import { expect, test } from "vitest";
import { createStandInCloud, type Mishap } from "../../../e2e/cloud/standInCloud";
import { addScene, BOOK, type Computer, createComputer, EMAIL, PASSWORD } from "./computer.fixture";

/** STORM_SEEDS=20 STORM_STEPS=5000 lets more and longer ones loose. */
const STEPS = Number(process.env.STORM_STEPS ?? 1000);
const CHOICES: readonly SyncConflictChoice[] = ["keep-local", "keep-cloud", "keep-both"];

const seeds = Array.from({ length: Number(process.env.STORM_SEEDS ?? 1) }, (_, i) => i + 1);

test.each(seeds)("three computers and a bad line lose no sentence (storm %i)", async (seed) => {
  const roll = dice(seed);
  const cloud = createStandInCloud({ longestPage: 50 });
  cloud.accounts.add(EMAIL, PASSWORD);
  const computers = await startThree(cloud);
  const acknowledged: string[] = [];
  const book = { title: "Faro", dailyWords: 0 };
  /** Where each scene and folder was made. Nobody moves one to another section. */
  const sections = new Map<string, RootRole | undefined>();

  let requestsLost = 0;
  cloud.setMishap(() => {
    if (roll(200) === 0) requestsLost = 30; // more than a request is tried again
    if (requestsLost-- > 0) return { kind: "dropped" };
    const mishaps: readonly Mishap[] = [
      { kind: "dropped" },
      { kind: "cut" },
      { kind: "late", ms: roll(15) },
      { kind: "repeated", ms: roll(30) },
      { kind: "refused", status: 503 },
    ];
    return roll(100) < 12 ? mishaps[roll(mishaps.length)] : undefined;
  });

  async function change(computer: Computer, edit: (manifest: ProjectManifest) => ProjectManifest["binder"]) {
    try {
      await computer.changeOutline((manifest) => ({ ...manifest, binder: edit(manifest) }));
    } catch (error) {
      if (!(error instanceof BinderRuleError)) throw error; // what the outline refuses, the author sees at once
    }
  }

  /** The desk alone names the book, and the tablet alone sets the goal, so each always finds there what it chose last. */
  async function changeBook(computer: Computer, step: number): Promise<void> {
    const { title, goals } = await computer.store.getManifest();
    if (computer === computers[0]) {
      expect(title).toBe(book.title);
      book.title = `Faro ${step}`;
      await computer.changeOutline((manifest) => ({ ...manifest, title: book.title }));
    } else if (computer === computers[2]) {
      expect(goals?.dailyWords ?? 0).toBe(book.dailyWords);
      book.dailyWords = step;
      await computer.changeOutline((manifest) => ({ ...manifest, goals: { dailyWords: step } }));
    }
  }

  async function act(computer: Computer, step: number): Promise<void> {
    const { binder } = await computer.store.getManifest();
    const any = (wanted: (node: BinderNode) => boolean): BinderNode => {
      const nodes = binder.filter(wanted);
      return nodes[roll(nodes.length)] ?? findRoot(binder, "manuscript");
    };
    const isOwn = (node: BinderNode) => !node.role && !isDeleted(node);
    const what = roll(100);
    if (what < 3) await changeBook(computer, step);
    else if (what < 45) {
      const scene = any((node) => node.kind === "text");
      if (scene.kind !== "text") return;
      const line = `Frase ${step} de ${computer.name}.`;
      await computer.write(scene.id, line);
      acknowledged.push(line);
    } else if (what < 55) {
      const kind = roll(4) === 0 ? "folder" : "text";
      const { id: parentId, role } = any((node) => node.kind === "folder" && node.role !== "trash");
      const id = newId();
      sections.set(id, role ?? sectionOf(binder, parentId));
      await change(
        computer,
        (manifest) => createNode(manifest.binder, { id, kind, title: `${step}`, parentId }).binder,
      );
    } else if (what < 62) {
      const { id } = any(isOwn);
      const isNear = (node: BinderNode) => (node.role ?? sectionOf(binder, node.id)) === sections.get(id);
      const parentId = any((node) => node.kind === "folder" && !isDeleted(node) && isNear(node)).id;
      await change(computer, (manifest) => moveNode(manifest.binder, id, parentId, roll(3)));
    } else if (what < 66) {
      const { id } = any(isOwn);
      await change(computer, (manifest) => trashNode(manifest.binder, id));
    } else if (what < 70) {
      const { id } = any((node) => isDeleted(node) && !node.role);
      await change(computer, (manifest) => restoreNode(manifest.binder, id));
    } else if (what < 73) {
      const { id } = any(isOwn);
      await change(computer, (manifest) => renameNode(manifest.binder, id, `Título ${step}`));
    } else if (what < 92) {
      const run = computer.cloud.syncNow();
      if (roll(3) > 0) await run;
    } else if (what < 98)
      await settleOne(computer, roll).catch(() => {}); // the line is bad
    else await computer.dies();
  }

  for (let step = 0; step < STEPS; step++) await act(computers[roll(3)] as Computer, step);
  cloud.setMishap(undefined);
  await wait(50);
  for (const computer of computers) await computer.cloud.syncNow(); // one that began on the bad line may still fail
  await untilCalm(computers, roll);

  const { title, goals, binder } = await (computers[0] as Computer).store.getManifest();
  expect({ title, ...goals }).toMatchObject(book);
  for (const node of binder) if (sections.has(node.id)) expect(sectionOf(binder, node.id)).toBe(sections.get(node.id));
  const [first, ...others] = await Promise.all(computers.map((computer) => textsOf(computer)));
  for (const other of others) {
    expect(other.get("project.json")).toBe(first?.get("project.json"));
    for (const [path, text] of first ?? []) if (path.startsWith("docs/")) expect(other.get(path)).toBe(text);
  }
  // The automatic copies do not count: they make room for newer ones.
  const kept = Array.from(first ?? []).flatMap(([path, text]) => (path.startsWith(".backups/") ? [] : [text]));
  const everything = kept.join("\n");
  expect(acknowledged.filter((line) => !everything.includes(line))).toEqual([]);
});

async function startThree(cloud: ReturnType<typeof createStandInCloud>): Promise<readonly Computer[]> {
  const [desk, ...others] = ["escritorio", "portátil", "tableta"].map((name) => createComputer(cloud, name));
  if (!desk) throw new Error("No computer");
  await desk.createBook("Faro");
  await addScene(desk, "Marea");
  await desk.signIn();
  await desk.cloud.setActiveProject(BOOK);
  await desk.cloud.setProjectSyncEnabled(true);
  const { id } = await desk.store.getManifest();
  for (const other of others) {
    await other.signIn();
    await other.books.pullCloudProjectToFolder(id, BOOK);
    await other.store.open();
    await other.cloud.setActiveProject(BOOK);
  }
  return [desk, ...others];
}

async function settleOne(computer: Computer, roll: (sides: number) => number): Promise<boolean> {
  const conflicts = await computer.cloud.listConflicts();
  const conflict = conflicts[roll(conflicts.length || 1)];
  if (conflict) await computer.cloud.resolveConflict(conflict.id, CHOICES[roll(3)] ?? "keep-both");
  return conflict !== undefined;
}

/** Each in turn, until none has anything to say any more. */
async function untilCalm(computers: readonly Computer[], roll: (sides: number) => number): Promise<void> {
  for (let round = 0; round < 50; round++) {
    let isCalm = true;
    for (const computer of computers) {
      do {
        const result = await computer.cloud.syncNow();
        if (!result) throw new Error((await computer.cloud.status()).sync.message);
        if (result.pushedRecords.length + result.pulledRecords.length > 0) isCalm = false;
      } while (await settleOne(computer, roll));
    }
    if (isCalm) return;
  }
  throw new Error("The computers never agree.");
}

async function textsOf({ files }: Computer, folder = BOOK): Promise<ReadonlyMap<string, string>> {
  const texts = new Map<string, string>();
  for (const name of await files.list(folder)) {
    const path = `${folder}/${name}`;
    if (!(await files.isDirectory(path))) texts.set(path.slice(BOOK.length + 1), await files.readText(path));
    else for (const [inner, text] of await textsOf({ files } as Computer, path)) texts.set(inner, text);
  }
  return texts;
}
