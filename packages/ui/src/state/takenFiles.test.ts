import { createNode, docFrom, findRoot, newDocumentRecord } from "@marlevo/core";
import { expect, test, vi } from "vitest";
import { createMemoryHost } from "../host/memoryHost";
import { openNovel } from "./openNovel";

test("what a sync brings shows at once, and the author goes on saving", async () => {
  let tell: (relPaths: readonly string[]) => void = () => {};
  const onTakenIn = (listener: typeof tell) => {
    tell = listener;
    return () => {};
  };
  const host = { ...createMemoryHost(), onTakenIn };
  const { outside, controller, getState, idOf, type, savedTextOf } = await openNovel({ I: ["uno", "dos"] }, host);
  const sceneId = idOf("I");
  await controller.select(sceneId);

  const elsewhere = outside.otherDevice();
  const scene = await elsewhere.loadDocument(sceneId);
  await elsewhere.saveDocument({ ...scene, content: docFrom("solo dos") }, scene.rev);
  const manifest = await elsewhere.getManifest();
  const parentId = findRoot(manifest.binder, "manuscript").id;
  const { binder, node } = createNode(manifest.binder, { kind: "text", title: "Del portátil", parentId });
  await elsewhere.saveDocument(newDocumentRecord(node.id, docFrom("nuevo")), 0);
  await elsewhere.saveManifest({ ...manifest, binder }, manifest.rev);
  tell(["project.json", `docs/${sceneId}.json`, `docs/${node.id}.json`]);

  await vi.waitFor(() => expect(idOf("Del portátil")).toBe(node.id));
  await vi.waitFor(() => expect(controller.currentContent()).toEqual(docFrom("solo dos")));
  type("solo dos\ny tres");
  controller.rename(node.id, "Del portátil, visto aquí");
  expect(await controller.settle()).toBe(true);
  expect(await savedTextOf("I")).toBe("solo dos\ny tres");
  expect((await elsewhere.getManifest()).binder.map(({ title }) => title)).toContain("Del portátil, visto aquí");
  expect(getState()).toMatchObject({ notice: null });
  expect(getState().manifest?.binder.filter(({ title }) => title.includes("copia en conflicto"))).toEqual([]);
});
