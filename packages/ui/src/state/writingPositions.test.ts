/*
 * Checks how carets are stored per project and which scene is offered to resume. The tests go
 * through the module's exported functions, with a Map standing in for localStorage. It is emptied
 * before each test, so "book" starts without positions.
 */
import { createNode, createRootNodes, findRoot, trashNode } from "@marlevo/core";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { isManuscriptScene, lastWritingScene, rememberCaret, resumableScene, savedCaretSpot } from "./writingPositions";

const stored = new Map<string, string>();

beforeEach(() => {
  stored.clear();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
  });
});
afterEach(() => {
  vi.unstubAllGlobals();
});

test("a project remembers its newest 400 carets, and the last scene of the manuscript", () => {
  // Times run backwards: scene 0 gets 1000 and scene 400 gets 600. The 401st entry is thus the
  // oldest and is dropped as soon as it is added, though it still becomes the last scene.
  for (let i = 0; i <= 400; i++) rememberCaret("book", `scene ${i}`, { block: i, offset: 0 }, true, 1000 - i);
  expect(savedCaretSpot("book", "scene 400")).toBeNull();
  expect(savedCaretSpot("book", "scene 399")).toEqual({ block: 399, offset: 0 });
  rememberCaret("book", "ficha", { block: 0, offset: 2 }, false);
  expect(savedCaretSpot("book", "ficha")).toEqual({ block: 0, offset: 2 });
  expect(lastWritingScene("book")).toBe("scene 400");
  expect(lastWritingScene("other")).toBeNull();
});

// Each text is damaged differently: unparsable text yields nothing, a fractional block or negative
// offset drops that spot, and an unreadable time counts as 0 while its place is kept.
test.each([
  ["no JSON", "{", null],
  ["a broken place", '{"last":7,"spots":{"a":{"block":1.5,"offset":0},"b":null,"c":{"block":1,"offset":-1}}}', null],
  ["no time", '{"spots":{"a":{"block":1,"offset":2.5,"at":"ayer"}}}', { block: 1, offset: 2.5 }],
])("what was stored with %s does no harm", (_what, text, spot) => {
  stored.set("marlevo.writingPosition.book", text);
  expect(savedCaretSpot("book", "a")).toEqual(spot);
  expect(lastWritingScene("book")).toBeNull();
  // Writing again stores only the spots that passed the check, so a sound one must survive the
  // rewrite.
  rememberCaret("book", "b", { block: 0, offset: 0 }, true);
  expect(savedCaretSpot("book", "a")).toEqual(spot);
});

test("only a living scene is gone back to, and only those of the manuscript count as such", () => {
  const roots = createRootNodes();
  const [manuscript, bible] = [findRoot(roots, "manuscript"), findRoot(roots, "bible")];
  const { binder: withScene, node: scene } = createNode(roots, { kind: "text", title: "a", parentId: manuscript.id });
  const { binder, node: ficha } = createNode(withScene, { kind: "text", title: "b", parentId: bible.id });
  expect([scene, ficha].map(({ id }) => isManuscriptScene(binder, id))).toEqual([true, false]);
  rememberCaret("book", scene.id, { block: 0, offset: 0 }, true);
  expect(resumableScene("book", binder)).toBe(scene);
  // The stored id still names the scene; its deleted state in this binder rules it out.
  expect(resumableScene("book", trashNode(binder, scene.id))).toBeNull();
});
