/*
 * Runs the outline's operations on small books written as text, such as I(a b) II(c), and compares
 * what outlineOf writes back. In these texts a node's name serves as its id too, while the fixed
 * sections are looked up by role or title. An operation leaves the list it was given alone and
 * returns the result, so steps are chained by nesting calls and one starting binder can serve
 * several checks.
 */
import { expect, test } from "vitest";
import { BinderRuleError } from "../record/errors";
import { createNode } from "./createNode";
import { descendantIds, findNode, findRoot, makeLocator } from "./lookups";
import { type DropZone, moveNode, resolveDrop } from "./moveNode";
import { flattenVisible, scenesInBinderOrder } from "./outline";
import { binderFrom, outlineOf, withFields } from "./outlineText.fixture";
import { renameNode } from "./renameNode";
import { createRootNodes } from "./roots";
import { restoreNode, trashedRoots, trashNode } from "./trash";

const ten = new Date("2026-03-01T10:00:00.000Z");
const eleven = new Date("2026-03-01T11:00:00.000Z");

test("a new book has its five sections in order", () => {
  expect(createRootNodes(ten).map((root) => [root.role, root.title, root.order])).toEqual([
    ["manuscript", "Manuscrito", 1024],
    ["bible", "Biblia", 2048],
    ["notes", "Notas", 3072],
    ["research", "Investigación", 4096],
    ["trash", "Papelera", 5120],
  ]);
});

// The columns are the outline before, the node, its new parent, the index there and the outline
// after. In the third row a leaves I(a b c) first, so index 1 falls between b and c; counting a
// itself would leave it where it was.
test.each([
  ["a scene joins the next chapter", "I(a b) II(c)", "b", "II", 0, "I(a) II(b c)"],
  ["a scene moves up in its chapter", "I(a b c)", "c", "I", 0, "I(c a b)"],
  ["the index leaves the moved scene out", "I(a b c)", "a", "I", 1, "I(b a c)"],
  ["an index past the end is the last place", "I(a b) II(c)", "a", "II", 99, "I(b) II(c a)"],
  ["a chapter takes its scenes along", "I(a) II(b)", "II", "I", 1, "I(a II(b))"],
])("%s", (_rule, before, id, parentId, index, after) => {
  expect(outlineOf(moveNode(binderFrom(before), id, parentId, index, ten))).toBe(after);
});

test("only what changed is a new object, and the list given stays as it was", () => {
  const binder = binderFrom("I(a b) II(c)");
  const moved = moveNode(binder, "b", "II", 0, ten);
  // Comparing place by place works because a move keeps every node at its place in the flat list;
  // only parent and order tell where it is shown.
  expect(moved.filter((node, i) => node !== binder[i]).map((node) => node.id)).toEqual(["b"]);
  expect(findNode(moved, "b")).toMatchObject({ rev: 2, updatedAt: ten.toISOString() });
  expect(outlineOf(binder)).toBe("I(a b) II(c)");
  // The title is trimmed before it is compared, so nothing changes and the very same list comes
  // back, which toBe checks by identity. The same holds for restoring a node that was never
  // deleted.
  expect(renameNode(binder, "a", " a ")).toBe(binder);
  expect(restoreNode(binder, "a")).toBe(binder);
});

test("scenes put at one place again and again stay in the author's order", () => {
  let binder = binderFrom("first last");
  const chapters = Array.from({ length: 200 }, (_, i) => `chapter ${i}`);
  const parentId = findRoot(binder, "manuscript").id;
  for (const [i, title] of chapters.entries()) {
    // With first at index 0, chapter i belongs at i + 1, which is right before last each time. So
    // 200 scenes go into the one gap in front of last, and the orders there have to be spread anew
    // without mixing up the scenes.
    binder = createNode(binder, { kind: "text", title, parentId, index: i + 1 }, ten).binder;
  }
  expect(outlineOf(binder)).toBe(["first", ...chapters, "last"].join(" "));
  expect(findNode(binder, "last").updatedAt).toBe(findNode(binder, "first").updatedAt); // it made room, and nobody changed it
});

test("a new node without a title gets one, and an automatic title ends with a rename by hand", () => {
  const binder = binderFrom("I()");
  expect(createNode(binder, { kind: "text", title: "  ", parentId: "I" }).node).toMatchObject({
    title: "Escena nueva",
    order: 1024,
    rev: 1,
  });
  expect(createNode(binder, { kind: "folder", title: "", parentId: "I" }).node.title).toBe("Carpeta nueva");
  const named = withFields(binder, "I", { autoTitle: true });
  // The field may only be true or absent, so the key itself has to be gone.
  expect(findNode(renameNode(named, "I", " Uno "), "I")).not.toHaveProperty("autoTitle");
});

test("the trash gives back what went in together", () => {
  const binder = trashNode(trashNode(binderFrom("I(a b) c"), "a", ten), "I", eleven);
  expect(outlineOf(binder)).toBe("c");
  expect(trashedRoots(trashNode(binder, "c", ten)).map((node) => node.id)).toEqual(["I", "c"]);
  expect(outlineOf(restoreNode(binder, "I"))).toBe("I(b) c");
  expect(outlineOf(restoreNode(binder, "b"))).toBe("b c"); // its folder is still in the trash
  const bible = findRoot(binder, "bible").id;
  // With its folder still in the trash, b goes to the top of the section that the folder lies in:
  // the manuscript above, the bible here.
  expect(outlineOf(restoreNode(withFields(binder, "I", { parentId: bible }), "b"), bible)).toBe("b"); // a ficha is no chapter
});

test("what is put into the trash, or into a folder in the trash, is trashed", () => {
  const binder = trashNode(binderFrom("I(a) b"), "I", ten);
  for (const target of [findRoot(binder, "trash").id, "I"]) {
    expect(trashedRoots(moveNode(binder, "b", target, 0, ten)).map((node) => node.id)).toEqual(["I", "b"]);
  }
});

test("the outline's rules are told to the author", () => {
  const binder = trashNode(binderFrom("I(II(a)) b gone"), "gone", ten);
  const root = findRoot(binder, "manuscript").id;
  const trash = findRoot(binder, "trash").id;
  // Each act is wrapped in a function, so that it throws inside expect and not while the table is
  // built.
  const refusals: readonly [() => unknown, string][] = [
    [() => createNode(binder, { kind: "text", title: "", parentId: "a" }), "Solo las carpetas pueden tener hijos."],
    [
      () => createNode(binder, { kind: "text", title: "", parentId: trash }),
      "No se puede crear dentro de la papelera.",
    ],
    [() => renameNode(binder, root, "Libro"), "Las secciones fijas no se pueden renombrar."],
    [() => moveNode(binder, root, trash, 0), "Las secciones fijas no se pueden mover."],
    [() => moveNode(binder, "b", "a", 0), "Solo las carpetas pueden tener hijos."],
    [() => moveNode(binder, "gone", "I", 0), "Restaura el elemento antes de moverlo."],
    [() => moveNode(binder, "I", "II", 0), "No se puede mover una carpeta dentro de sí misma."],
    [() => trashNode(binder, root), "Las secciones fijas no se pueden borrar."],
  ];
  // An error object is matched by its whole message, while the plain string below need only be
  // contained in it.
  for (const [act, message] of refusals) expect(act).toThrow(new BinderRuleError(message));
  expect(() => findNode(binder, "nobody")).toThrow("No se encontró node «nobody».");
});

test("the binder shows what the author opened, and the trash without its folders' contents", () => {
  const binder = trashNode(binderFrom("I(a) II(b) III(c)"), "III", ten);
  // II is left out and so shows a plus without its scene. III is opened, yet its row in the trash
  // has neither mark nor contents.
  const open = new Set(["I", "III", findRoot(binder, "manuscript").id, findRoot(binder, "trash").id]);
  const rows = flattenVisible(binder, open);
  expect(
    rows.map(({ node, depth, hasChildren, expanded }) => {
      return `${"  ".repeat(depth)}${node.title}${hasChildren ? (expanded ? " -" : " +") : ""}`;
    }),
  ).toEqual(["Manuscrito -", "  I -", "    a", "  II +", "Biblia", "Notas", "Investigación", "Papelera -", "  III"]);
});

test.each<[string, string, DropZone, string]>([
  ["before a scene", "c", "before", "I(b) II(a c d)"],
  ["after a scene", "c", "after", "I(b) II(c a d)"],
  ["inside a folder, last", "II", "inside", "I(b) II(c d a)"],
  ["inside a scene, which means after it", "c", "inside", "I(b) II(c a d)"],
  ["beside a section, which means last in it", "Manuscrito", "before", "I(b) II(c d) a"],
])("a scene is dropped %s", (_place, target, zone, after) => {
  const binder = binderFrom("I(a b) II(c d)");
  // Looked up by title, since the row for Manuscrito names a section, whose id is not its title.
  const targetId = binder.find((node) => node.title === target)?.id ?? "";
  // resolveDrop only works out the place. Its index must be counted as moveNode reads it, with a
  // already taken out.
  const { parentId, index } = resolveDrop(binder, "a", targetId, zone);
  expect(outlineOf(moveNode(binder, "a", parentId, index))).toBe(after);
});

test("chosen scenes come in reading order, each once, and without those in the trash", () => {
  const binder = trashNode(binderFrom("I(a II(b) c) d e"), "e");
  const ids = ["e", "d", "c", "b", "b", "I", "nobody"];
  expect(scenesInBinderOrder(binder, ids).map((scene) => scene.id)).toEqual(["b", "c", "d"]);
});

test("a scene is located by the folders above it, also in the trash", () => {
  const locate = makeLocator(withFields(binderFrom("I(II(a))"), "I", { deletedAt: ten.toISOString() }));
  expect(locate("a")).toMatchObject({ alive: false, path: ["Manuscrito", "I", "II"] });
  expect(locate("nobody")).toBeNull();
});

test("every walk ends on folders that lie in each other", () => {
  const binder = withFields(binderFrom("I(II(a))"), "I", { parentId: "II" });
  expect(descendantIds(binder, "I")).toEqual(["II", "a"]);
  expect(makeLocator(binder)("a")?.path).toEqual(["I", "II"]);
  // Moving a out still works, and the outline shows it alone because the two folders hang only
  // from each other.
  expect(outlineOf(moveNode(binder, "a", findRoot(binder, "manuscript").id, 0))).toBe("a");
});
