import { docFrom } from "@marlevo/core";
import { expect, test } from "vitest";
import { createMemoryHost } from "./memoryHost";

test("a novel is found, searched, written in and copied as in the application", async () => {
  const host = createMemoryHost();
  const path = await host.outside.addNovel();
  expect(await host.recentProjects()).toMatchObject([{ path, title: "El faro" }]);

  const { manifest } = await host.openProject(path);
  const [hit] = (await host.search("libreta")).results;
  expect(hit).toMatchObject({ title: "La libreta", path: ["Manuscrito", "La llegada"], matches: 1 });
  const scene = await host.loadDocument(hit?.nodeId ?? "");
  expect(manifest.binder.find((node) => node.id === scene.id)?.words).toBeGreaterThan(20);

  await host.createSnapshot(scene.id, "Antes");
  await host.outside.otherDevice().saveDocument({ ...scene, content: docFrom("De otro lado.") }, scene.rev);
  await expect(host.saveDocument(scene, scene.rev)).rejects.toMatchObject({
    name: "RevisionConflictError",
    actualRev: scene.rev + 1,
  });
  expect(await host.listSnapshots(scene.id)).toMatchObject([{ label: "Antes" }]);
  await host.chooseBackupFolder();
  await host.runBackupNow();
  const [copy] = await host.listBackupCopies();
  expect(await host.listCopyScenes(copy?.name ?? "")).toHaveLength(
    manifest.binder.filter((n) => n.kind === "text").length,
  );

  await host.closeProject();
  await host.outside.otherDevice(path).open();
  await expect(host.openProject(path)).rejects.toMatchObject({ owner: { deviceName: "Portátil de Ana" } });
});

test("what two computers change in the book at once is kept from both, as in the application", async () => {
  const host = createMemoryHost();
  const { manifest } = await host.openProject(await host.outside.addNovel());
  await host.outside.otherDevice().saveManifest({ ...manifest, language: "en" }, manifest.rev);
  const saved = await host.saveManifest({ ...manifest, title: "El faro de Ardemar" }, manifest.rev);
  expect(saved).toMatchObject({ title: "El faro de Ardemar", language: "en" });
});

test("calls fail, wait and are told apart on demand", async () => {
  const host = createMemoryHost();
  const works = host.outside.failing("recentProjects");
  await expect(host.recentProjects()).rejects.toThrow("Disco lleno");
  works();
  const release = host.outside.holding("recentProjects");
  const answer = host.recentProjects();
  expect(await Promise.race([answer, "waiting"])).toBe("waiting");
  release();
  expect(await answer).toEqual([]);
  expect(host.outside.callsOf("recentProjects")).toHaveLength(2);
});
