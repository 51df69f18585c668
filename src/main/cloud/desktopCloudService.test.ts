import { childrenOf, createNode, findRoot } from "@marlevo/core";
import { beforeEach, expect, test } from "vitest";
import { createStandInCloud, type StandInCloud } from "../../../e2e/cloud/standInCloud";
import { BOOK, type Computer, createComputer, EMAIL, PASSWORD } from "./computer.fixture";

let cloud: StandInCloud;
let desk: Computer;
let laptop: Computer;
let sceneId: string;

beforeEach(async () => {
  cloud = createStandInCloud({ longestPage: 3 });
  cloud.accounts.add(EMAIL, PASSWORD);
  desk = createComputer(cloud, "escritorio");
  laptop = createComputer(cloud, "portátil");
  await desk.createBook("Faro");
  sceneId = await addScene(desk, "Marea");
  await desk.write(sceneId, "La marea subía.");
  await desk.signIn();
  await desk.cloud.setActiveProject(BOOK);
  await desk.cloud.setProjectSyncEnabled(true);
  await laptop.signIn();
  const [book] = await laptop.cloud.listCloudProjects();
  await laptop.cloud.pullCloudProjectToFolder(book?.projectId ?? "", BOOK);
  await laptop.store.open();
  await laptop.cloud.setActiveProject(BOOK);
  await laptop.cloud.syncNow();
});

test("a book goes up with one computer and comes down with the other", async () => {
  expect(await laptop.read("project.json")).toBe(await desk.read("project.json"));
  expect(await laptop.read(`docs/${sceneId}.json`)).toContain("La marea subía.");

  await laptop.write(sceneId, "El faro no se encendió.");
  await addScene(laptop, "Niebla");
  expect((await laptop.cloud.status()).sync).toMatchObject({ state: "idle", pendingCount: 2 });
  await laptop.cloud.syncNow();
  const result = await desk.cloud.syncNow();
  expect(result?.pulledRecords).toEqual([`docs/${sceneId}.json`, "project.json"]);
  expect(await desk.read(`docs/${sceneId}.json`)).toContain("El faro no se encendió.");
  expect(titles(await desk.store.getManifest())).toEqual(["Marea", "Niebla"]);
  expect((await desk.cloud.status()).taken.relPaths).toEqual(result?.pulledRecords);

  const nothing = await desk.cloud.syncNow();
  expect(nothing).toMatchObject({ pushedRecords: [], pulledRecords: [], conflicts: [], blocked: [] });
});

test("both write in one scene: the author reads both texts and keeps both", async () => {
  await desk.write(sceneId, "Escrito en el escritorio.");
  await laptop.write(sceneId, "Escrito en el portátil.");
  await laptop.cloud.syncNow();
  await desk.cloud.syncNow();
  expect((await desk.cloud.status()).sync).toMatchObject({ state: "conflict", conflictCount: 1 });

  await desk.write(sceneId, "Y un día entero sin conexión.");
  const [conflict] = await desk.cloud.listConflicts();
  expect(conflict?.localPayload).toContain("Y un día entero sin conexión.");
  expect(conflict?.cloudPayload).toContain("Escrito en el portátil.");
  await laptop.write(sceneId, "Y más en el portátil.");
  await laptop.cloud.syncNow();

  const { createdCopyNodeId } = await desk.cloud.resolveConflict(conflict?.id ?? "", "keep-both");
  await desk.cloud.syncNow();
  await laptop.cloud.syncNow();
  for (const computer of [desk, laptop]) {
    expect(titles(await computer.store.getManifest())).toEqual(["Marea", "Marea (versión de la nube)"]);
    expect(await computer.read(`docs/${sceneId}.json`)).toContain("Y un día entero sin conexión.");
    expect(await computer.read(`docs/${createdCopyNodeId}.json`)).toContain("Y más en el portátil.");
    expect((await computer.cloud.status()).sync).toMatchObject({ state: "idle", conflictCount: 0 });
  }
});

function titles({ binder }: Awaited<ReturnType<Computer["store"]["getManifest"]>>): readonly string[] {
  return childrenOf(binder, findRoot(binder, "manuscript").id).map((node) => node.title);
}

async function addScene(computer: Computer, title: string): Promise<string> {
  let id = "";
  await computer.changeOutline((manifest) => {
    const parentId = findRoot(manifest.binder, "manuscript").id;
    const { binder, node } = createNode(manifest.binder, { kind: "text", title, parentId });
    id = node.id;
    return { ...manifest, binder };
  });
  return id;
}
