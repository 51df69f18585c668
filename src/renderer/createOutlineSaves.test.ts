import {
  createNode,
  findRoot,
  LocalFolderStore,
  memoryProjects,
  type ProjectManifest,
  renameNode,
} from "@marlevo/core";
import { expect, test } from "vitest";
import { createOutlineSaves } from "./createOutlineSaves";

/** Scenes of these titles behind whatever the outline has. */
function withScenes({ binder, ...manifest }: ProjectManifest, ...titles: readonly string[]): ProjectManifest {
  const parentId = findRoot(binder, "manuscript").id;
  return {
    ...manifest,
    binder: titles.reduce((all, title) => createNode(all, { kind: "text", title, parentId }).binder, binder),
  };
}

test("of a saved outline only what changed travels, until another device has written it", async () => {
  const { projects, files } = memoryProjects();
  const travelled: string[] = [];
  const outline = createOutlineSaves({
    saveManifest(manifest, rev) {
      travelled.push("all");
      return projects.current.saveManifest(manifest, rev);
    },
    saveManifestChange(details, nodes, rev) {
      travelled.push(nodes.map((part) => ("from" in part ? part.to - part.from : part.title)).join(" "));
      return projects.current.saveManifestChange(details, JSON.parse(JSON.stringify(nodes)), rev);
    },
  });
  const { path, manifest } = outline.opened(await projects.create("/libros", "Faro"));
  const onDisk = () => projects.current.store.getManifest();

  const first = await outline.save(withScenes(manifest, "Uno", "Dos", "Tres"), manifest.rev);
  const [uno, dos, tres] = first.binder.slice(-3);
  if (!uno || !dos || !tres) throw new Error("Faltan escenas");
  const rest = first.binder.slice(0, -3);
  const moved = { ...first, author: "Ana", binder: [...rest, tres, { ...uno, status: "Idea" }] };
  const second = await outline.save(moved, first.rev);
  expect(travelled).toEqual(["5 Uno Dos Tres", "5 1 Uno"]);
  expect(await onDisk()).toEqual(second);
  expect(second).toEqual({ ...moved, rev: first.rev + 1, updatedAt: second.updatedAt, saves: second.saves });

  const other = new LocalFolderStore(files, path, { heartbeatMs: 0, trustSameDevice: true });
  await other.saveManifest(withScenes(second, "De otro equipo"), second.rev);
  const third = await outline.save({ ...second, binder: renameNode(second.binder, tres.id, "Final") }, second.rev);
  const fourth = await outline.save(withScenes(third, "Epílogo"), third.rev);
  expect(travelled.slice(2)).toEqual(["5 Final 1", "all", "8 Epílogo"]);
  expect(await onDisk()).toEqual(fourth);
  expect(fourth.binder.map(({ title }) => title)).toEqual(
    expect.arrayContaining(["Final", "Uno", "De otro equipo", "Epílogo"]),
  );
});
