/*
 * Runs createProjectSearch against a store made of plain variables, with no disk behind it. The
 * store reads binder, documents and beforeReading at each call, so a test can change what the
 * project holds, or break into a read, while the search is already open. Scenes added before
 * openSearch are taken in by the first fill; later changes come through update or rebuild.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Binder } from "../binder/binderNode";
import { createNode } from "../binder/createNode";
import { findRoot } from "../binder/lookups";
import { createRootNodes } from "../binder/roots";
import { NotFoundError } from "../record/errors";
import { docFrom } from "../scene/docFrom";
import { newDocumentRecord } from "../store/newDocumentRecord";
import type { DocumentRecord, ProjectManifest } from "../store/records";
import { MemorySearchIndex } from "../text/memorySearchIndex";
import { createProjectSearch } from "./projectSearch";

let binder: Binder;
let documents: Map<string, DocumentRecord>;
let index: MemorySearchIndex;

/** Each read waits for this one, so a save can come in between. */
let beforeReading: (id: string) => Promise<unknown>;

const store = {
  getManifest: async () => ({ binder }) as ProjectManifest,
  // The record is taken from the map before the wait. A save made inside beforeReading therefore
  // replaces the map's entry, while this read still returns the older text.
  async loadDocument(id: string) {
    const document = documents.get(id);
    await beforeReading(id);
    if (!document) throw new NotFoundError("document", id);
    return document;
  },
};

beforeEach(() => {
  binder = createRootNodes();
  documents = new Map();
  index = new MemorySearchIndex();
  beforeReading = async () => {};
});

function addScene(text: string, rev = 1): DocumentRecord {
  const made = createNode(binder, { kind: "text", title: text, parentId: findRoot(binder, "manuscript").id });
  binder = made.binder;
  const document = { ...newDocumentRecord(made.node.id, docFrom(text)), rev };
  documents.set(document.id, document);
  return document;
}

async function openSearch() {
  const search = createProjectSearch(store, async () => index);
  // The answer is null until the first fill has taken in every scene. The word needs a letter or
  // digit, since without one the answer would stay null for good.
  await vi.waitFor(() => expect(search.scenesWith("x")).not.toBeNull());
  return search;
}

test("the index of an earlier day follows whatever happened to the files since", async () => {
  const scene = addScene("El faro", 7);
  const elsewhere = addScene("La torre", 7); // a copy of the project reached the same revision with another text
  // Three ways to be out of step: a scene that no longer exists, one whose indexed revision 9 is
  // ahead of the file's 7, and one with the same revision 7 but other words.
  index.upsert({ id: "gone", rev: 1, text: "El faro" });
  index.upsert({ id: scene.id, rev: 9, text: "El puerto" });
  index.upsert({ id: elsewhere.id, rev: 7, text: "El puerto" });
  const search = await openSearch();
  expect((await search.search("faro")).results.map((found) => found.nodeId)).toEqual([scene.id]);
  expect((await search.occurrences(["torre"])).map((found) => found.nodeId)).toEqual([elsewhere.id]);
  expect(index.ids()).toHaveLength(2);
  search.close();
  expect(await search.search("faro")).toEqual({ results: [], scenes: 0 });
});

test.each([
  ["can be made", () => Promise.reject(new Error("Cannot find package 'better-sqlite3'"))],
  [
    "can take every scene",
    async () => {
      // Only the first upsert fails. The fill then starts over with an index in memory, which has
      // to hold both scenes and not just the second.
      vi.spyOn(index, "upsert").mockImplementationOnce(() => {
        throw new Error("database or disk is full");
      });
      return index;
    },
  ],
])("where no index file %s, the search works from memory", async (_what, open) => {
  const scenes = [addScene("El faro"), addScene("Un faro")];
  const search = createProjectSearch(store, open);
  await expect.poll(() => search.scenesWith("faro")).toEqual(new Set(scenes.map(({ id }) => id)));
});

test("a text that was read before a save never takes the place of the saved one", async () => {
  const scene = addScene("viejo");
  const search = await openSearch();
  // The save arrives during the rebuild's read, so revision 2 is known when revision 1 comes back,
  // and the older text is skipped.
  beforeReading = async (id) => {
    const saved = { ...scene, rev: 2, content: docFrom("nuevo") };
    documents.set(id, saved);
    search.update(saved);
  };
  await search.rebuild();
  expect([search.scenesWith("nuevo"), search.scenesWith("viejo")]).toEqual([new Set([scene.id]), new Set()]);
});

test("the text of a new scene stays in the index until its place in the outline is saved", async () => {
  const search = await openSearch();
  const savedOutline = binder;
  const scene = addScene("Recién llegada");
  // The outline loses the scene again, but its document stays. Only the revision noted by update
  // keeps the rebuild from leaving it out.
  binder = savedOutline;
  search.update(scene);
  await search.rebuild();
  expect(search.scenesWith("recién")).toEqual(new Set([scene.id]));
});

test("the index names the scenes with a word only when it holds them all", async () => {
  const [first, second] = [addScene("El «faro»"), addScene("Un farol")];
  const search = await openSearch();
  // The quotes around the word are dropped before the search, and «farol» does not count as the
  // whole word.
  expect(search.scenesWith('"faro"')).toEqual(new Set([first.id]));
  expect(search.scenesWith("—")).toBeNull();

  // An error other than a missing document leaves a gap, so the answer is null and not a list that
  // lacks a scene. The next rebuild starts without that mark.
  beforeReading = async (id) => {
    if (id === second.id) throw new Error("EBUSY");
  };
  await search.rebuild();
  expect(search.scenesWith("faro")).toBeNull();
  beforeReading = async () => {};
  await search.rebuild();
  expect(search.scenesWith("faro")).not.toBeNull();

  vi.spyOn(index, "upsert").mockImplementation(() => {
    throw new Error("database disk image is malformed");
  });
  // The saved scene is taken in by the question itself, so the failing upsert already shows in
  // this answer.
  search.update({ ...second, rev: 2, content: docFrom("Un faro") });
  expect(search.scenesWith("faro")).toBeNull();
});
