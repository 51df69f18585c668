import { expect, test } from "vitest";
import type { Binder } from "../binder/binderNode";
import { createNode } from "../binder/createNode";
import { findNode } from "../binder/lookups";
import { moveNode } from "../binder/moveNode";
import { binderFrom, outlineOf, withFields } from "../binder/outlineText";
import { renameNode } from "../binder/renameNode";
import { trashNode } from "../binder/trash";
import { createMeta } from "../record/entityMeta";
import type { ProjectManifest } from "../store/records";
import { mergeManifests } from "./mergeManifests";

const ten = new Date("2026-03-01T10:00:00.000Z");
const fivePast = new Date("2026-03-01T10:05:00.000Z");
const noon = new Date("2026-03-01T12:00:00.000Z");

const shared = binderFrom("I(a b) II(c)");

test.each<[string, (binder: Binder) => Binder, (binder: Binder) => Binder, string]>([
  ["scenes made on either device stay", add("x", "I"), add("y", "II"), "I(a b x) II(c y)"],
  [
    "of a new name and a later move the move wins whole",
    rename("a", "A", ten),
    move("a", "II", fivePast),
    "I(b) II(a c)",
  ],
  ["writing on after the scene was thrown away keeps it", trash("a", ten), rename("a", "A", fivePast), "I(A b) II(c)"],
  ["throwing a scene away after it was changed takes it", trash("a", fivePast), rename("a", "A", ten), "I(b) II(c)"],
  ["a scene added to a folder thrown away elsewhere comes back", trash("I", ten), add("x", "I"), "II(c) x"],
  ["two folders moved into each other stay in the book", move("I", "II", ten), move("II", "I", ten), "I(II(c) a b)"],
])("%s", (_rule, here, there, outline) => {
  const [local, cloud] = [manifest({ binder: here(shared) }), manifest({ binder: there(shared) })];
  expect(outlineOf(mergeManifests({ local, cloud, now: noon }).merged.binder)).toBe(outline);
  expect(outlineOf(mergeManifests({ local: cloud, cloud: local, now: noon }).merged.binder)).toBe(outline);
});

test("a node decided between two versions gets a revision above both, an equal one keeps its own", () => {
  const local = withFields(withFields(shared, "a", { title: "A", rev: 7 }), "b", { words: 10, rev: 3 });
  const cloud = withFields(withFields(shared, "a", { order: 1, rev: 5 }), "b", { words: 12, rev: 4 });
  const { binder } = mergeManifests({ local: manifest({ binder: local }), cloud: manifest({ binder: cloud }) }).merged;
  expect(findNode(binder, "a")).toMatchObject({ title: "A", rev: 8 });
  expect(findNode(binder, "b")).toMatchObject({ words: 12, rev: 4 });
});

test("the book's own fields come from the more recent side", () => {
  const local = manifest({ title: "Local", rev: 9, goals: { dailyWords: 500 } });
  const cloud = manifest({ title: "Nube", rev: 12, deletedAt: ten.toISOString(), createdAt: "later" });
  const { merged } = mergeManifests({ local, cloud, now: noon });
  expect(merged).toMatchObject({ title: "Nube", rev: 13, deletedAt: null, createdAt: local.createdAt });
  expect(merged).not.toHaveProperty("goals");
  expect(mergeManifests({ local, cloud: { ...cloud, rev: 9 } }).merged.title).toBe("Local");
});

function manifest(fields: Partial<ProjectManifest>): ProjectManifest {
  return { ...createMeta(ten, "project"), title: "", language: "es", binder: shared, ...fields };
}

function add(title: string, parentId: string): (binder: Binder) => Binder {
  const { node } = createNode(shared, { kind: "text", title, parentId }, fivePast);
  return (binder) => [...binder, node];
}

function rename(id: string, title: string, at: Date): (binder: Binder) => Binder {
  return (binder) => renameNode(binder, id, title, at);
}

function move(id: string, parentId: string, at: Date): (binder: Binder) => Binder {
  return (binder) => moveNode(binder, id, parentId, 0, at);
}

function trash(id: string, at: Date): (binder: Binder) => Binder {
  return (binder) => trashNode(binder, id, at);
}
