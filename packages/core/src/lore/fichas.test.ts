/*
 * Tests how fichas are found, counted and placed in the Bible, and what text a new one starts
 * with. A shared binder has fichas at several depths and one folder in the trash; a damaged copy
 * of it checks that lookups still end and come back empty.
 */
import { expect, test } from "vitest";
import type { BinderNode } from "../binder/binderNode";
import { findRoot } from "../binder/lookups";
import { binderFrom, withFields } from "../binder/outlineText.fixture";
import { trashNode } from "../binder/trash";
import { docFrom } from "../scene/docFrom";
import { fichaContent } from "./fichaContent";
import { allFichas, bibleParentFor, countFichas, isInBible, linkedFicha, unclassifiedFichas } from "./fichas";

const outline = binderFrom("I(scene) gods(zeus hera) heroes(ares) lost(ghost) sea");
const bible = findRoot(outline, "bible").id;
/**
 * ares lies two folders deep, under heroes and gods. hera has a kind that no template knows, and
 * hera and sea share order 1.
 */
const inBible: Readonly<Record<string, Partial<BinderNode>>> = {
  gods: { parentId: bible },
  heroes: { parentId: "gods" },
  lost: { parentId: bible },
  sea: { parentId: bible, order: 1, loreKind: "place" },
  zeus: { order: 2, loreKind: "character" },
  hera: { order: 1, loreKind: "c-gone" },
  ares: { order: 0, loreKind: "character" },
};
/**
 * The folder goes to the trash after it was moved into the Bible, so ghost is a former ficha and
 * not just a node from elsewhere.
 */
const binder = trashNode(
  outline.map((node) => ({ ...node, ...inBible[node.id] })),
  "lost",
);

test("the fichas stand by their own order, whatever their folders, and those in the trash are none", () => {
  expect(allFichas(binder).map(({ id }) => id)).toEqual(["ares", "hera", "sea", "zeus"]);
  expect(countFichas(binder, "character")).toBe(2);
  // hera counts as unclassified until its kind is passed as one of the project's own.
  expect(unclassifiedFichas(binder).map(({ id }) => id)).toEqual(["hera"]);
  expect(unclassifiedFichas(binder, ["c-gone"])).toEqual([]);
  expect(linkedFicha(binder, { bibleNodeId: "zeus" })?.id).toBe("zeus");
  // In turn: a node in the trash, a folder, an ID that doesn't exist, and no link at all.
  for (const id of ["ghost", "gods", "nobody", undefined]) expect(linkedFicha(binder, { bibleNodeId: id })).toBeNull();
});

test.each([
  ["ares", "heroes"],
  ["gods", "gods"],
  [bible, bible],
  ["scene", bible],
  ["ghost", bible],
  ["nobody", bible],
  [null, bible],
])("with %s selected, a new ficha goes to %s", (selected, folder) => {
  expect(bibleParentFor(binder, selected)).toBe(folder);
});

test("an outline without a Bible, or with folders that lie in each other, has no fichas", () => {
  // Without its role the Bible can't be found, and bible, heroes and gods now form a ring, so a
  // walk up the parents must not rely on reaching a root.
  const broken = withFields(withFields(binder, bible, { role: undefined, parentId: "heroes" }), "sea", {
    parentId: "gone",
  });
  expect(allFichas(broken)).toEqual([]);
  expect(bibleParentFor(broken, "ares")).toBeNull();
  expect(isInBible(broken, "ares")).toBe(false);
});

test("a new ficha has its fields as subtitles, with a paragraph for each line of a value", () => {
  // An event has 7 fields, each a subtitle with one empty paragraph, which makes 14 blocks.
  expect(fichaContent("event").content).toHaveLength(14);
  const values = { Poder: "Ve el mar.\n\n  \nY lo oye. ", constructor: "Hefesto" };
  // Blank lines are dropped, but the space at the end of a line stays. `toString` has no value, so
  // it must get an empty paragraph and not the method that objects inherit.
  expect(fichaContent("c-dios", ["Poder", "constructor", "toString"], values)).toEqual(
    docFrom("## Poder", "Ve el mar.", "Y lo oye. ", "## constructor", "Hefesto", "## toString", ""),
  );
  // A built-in template wins over the custom fields: 10 fields of a place make 20 blocks, and
  // "Poder" is ignored.
  expect(fichaContent("place", ["Poder"]).content).toHaveLength(20);
  expect(fichaContent("c-dios")).toEqual(docFrom(""));
});
