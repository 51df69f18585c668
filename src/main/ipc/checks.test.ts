import { expect, test } from "vitest";
import { expectReplace, expectRev } from "./checks";

test("a revision is a whole number from 0", () => {
  expect([0, 7].map(expectRev)).toEqual([0, 7]);
  for (const wrong of [1.5, -1, "3", null, undefined]) expect(() => expectRev(wrong)).toThrow("Revisión inválida");
});

const request = { find: "faro", replaceWith: "", matchCase: false, wholeWord: true };

test("a replace request goes on without anything else", () => {
  expect(expectReplace({ ...request, italic: false, path: "/etc" })).toStrictEqual(request);
  expect(expectReplace({ ...request, italic: true })).toStrictEqual({ ...request, italic: true });
});

test.each([
  { find: "" },
  { find: "a".repeat(201) },
  { replaceWith: "a".repeat(201) },
  { matchCase: undefined },
  { italic: "sí" },
])("an invalid replace request is refused: %o", (change) => {
  expect(() => expectReplace({ ...request, ...change })).toThrow("Búsqueda inválida");
});
