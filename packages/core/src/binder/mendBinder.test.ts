import { expect, test } from "vitest";
import type { Binder, BinderNode } from "./binderNode";
import { childrenOf, findRoot } from "./lookups";
import { mendBinder } from "./mendBinder";
import { binderFrom, outlineOf, withFields } from "./outlineText.fixture";
import { trashNode } from "./trash";

test("a sound outline stays the very same", () => {
  const binder = trashNode(binderFrom("I(a b) c"), "I");
  expect(mendBinder(binder)).toBe(binder);
});

test.each<[string, Partial<BinderNode>, string]>([
  ["under a folder in the trash", { deletedAt: "2026-03-01T10:00:00.000Z" }, "I(a II(b)) III(c)"],
  ["in folders that lie in each other", { parentId: "II" }, "I(a II(b)) III(c)"],
  ["under a folder that is gone", { parentId: "nobody" }, "I(a II(b)) III(c)"],
])("scenes %s come back", (_place, fields, after) => {
  const damaged = withFields(binderFrom("I(a II(b)) III(c)"), "I", fields);
  expect(outlineOf(mendBinder(damaged))).toBe(after);
  expect(outlineOf(mendBinder(damaged.toReversed()))).toBe(after); // another device may list the nodes otherwise
});

test("an outline without its sections gets them back, and what they held", () => {
  const binder: Binder = binderFrom("I(a) b").filter((node) => !node.role);
  const mended = mendBinder(binder);
  expect(outlineOf(mended)).toBe("I(a) b");
  expect(findRoot(mended, "trash").title).toBe("Papelera");
  expect(mendBinder(mended)).toBe(mended);
});

test.each<Partial<BinderNode>>([{ parentId: "I" }, { kind: "text" }])(
  "a section with %o holds what it held",
  (fields) => {
    const binder = binderFrom("I(a) b");
    const { id } = findRoot(binder, "manuscript");
    const mended = mendBinder(withFields(binder, id, fields));
    expect(childrenOf(mended, null)).toHaveLength(5);
    expect(outlineOf(mended)).toBe("I(a) b");
  },
);

test.each(["manuscript", "bible"] as const)(
  "of two sections the older one stays and takes the other in (%s)",
  (role) => {
    const binder = binderFrom("I(a) b");
    const root = findRoot(binder, role);
    const other = { ...root, id: "other", title: "Otro" };
    const scene = { ...binder[6], id: "c", title: "c", parentId: "other" } as BinderNode;
    const mended = mendBinder([other, ...binder, scene]);
    expect(outlineOf(mended, root.id)).toBe(role === "manuscript" ? "Otro(c) I(a) b" : "Otro(c)");
  },
);
