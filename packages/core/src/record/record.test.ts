/*
 * Checks that ids sort by creation and that malformed ones are refused, and that deleting and
 * restoring a record raises its revision without touching the original.
 */
import { expect, test } from "vitest";
import { createMeta, isDeleted, markDeleted, restore, touch } from "./entityMeta";
import { isId, newId } from "./id";

const written = new Date("2026-03-01T10:00:00.000Z");
const later = new Date("2026-03-02T09:30:00.000Z");

test("ids sort in the order in which they were made", () => {
  // So many ids in a row share milliseconds, where only the monotonic factory keeps them in order.
  const ids = Array.from({ length: 500 }, newId);
  expect([...ids].sort()).toEqual(ids);
  expect(ids.every(isId)).toBe(true);
});

// Among these are a path, an id one character short, one in lower case and one whose first digit
// exceeds 7.
test.each([
  "",
  "../project",
  "01ARZ3NDEKTSV4RRFFQ69G5FA",
  "01arz3ndektsv4rrffq69g5fav",
  "8ZZZZZZZZZZZZZZZZZZZZZZZZZ",
  7,
])("%s is not an id", (value) => expect(isId(value)).toBe(false));

test("a record that is deleted and restored keeps its creation and gains two revisions", () => {
  const record = { ...createMeta(written), title: "El faro" };
  const deleted = markDeleted(record, later);
  expect(deleted).toMatchObject({
    title: "El faro",
    rev: 2,
    deletedAt: later.toISOString(),
    updatedAt: later.toISOString(),
  });
  expect(isDeleted(deleted)).toBe(true);
  expect(restore(deleted, later)).toEqual({ ...touch(touch(record, later), later), deletedAt: null });
  expect(record.deletedAt).toBeNull();
});
