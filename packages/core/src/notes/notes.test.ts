/*
 * Checks how notes and bookmarks are created, found by their markers, moved to another text after
 * a split, listed and named. The sample texts come from textWith, which puts an empty paragraph
 * before the one with the inline nodes, so the search for markers also meets a node without
 * content. The records are built by the real constructors, and the tests rely on their fresh ids
 * to tie a marker to its record.
 */
import { expect, test } from "vitest";
import { binderFrom } from "../binder/outlineText.fixture";
import { markDeleted } from "../record/entityMeta";
import type { SceneContent, SceneNode } from "../scene/sceneContent";
import { newBookmark, suggestBookmarkName } from "./bookmarks";
import { bookmarkIdsIn, noteIdsIn } from "./markers";
import { filterNotes, newNote, notesOfDocs, reanchorNotes } from "./notes";
import { scopeDocIds } from "./scopeDocIds";

test("a note is one paragraph of limited length, and a bookmark one line", () => {
  // The blanks around the line breaks shrink to one space, while the double space before "tres"
  // and the one at the end hold no break and stay.
  expect(newNote("scene", "uno \n\n dos  tres ")).toMatchObject({
    text: "uno dos  tres ",
    rev: 0,
    resolved: false,
    anchor: { kind: "text", docId: "scene" },
  });
  expect(newNote("scene", "a".repeat(6000)).text).toHaveLength(5000);
  // The emoji takes two UTF-16 units, so the text is 5001 long. A cut at 5000 would leave half a
  // character, hence 4999.
  expect(newNote("scene", `${"a".repeat(4999)}😀`).text).toHaveLength(4999);
  expect(newBookmark("scene", " El \n faro ")).toMatchObject({ name: "El faro", rev: 0 });
});

test("markers are found wherever they stand, each id once", () => {
  const content = textWith(
    note("b"),
    note("a"),
    { type: "bookmarkMarker", attrs: { bookmarkId: "c" } },
    note("b"),
    note(null),
    note(""),
  );
  expect(noteIdsIn(content)).toEqual(["b", "a"]);
  expect(bookmarkIdsIn(content)).toEqual(["c"]);
});

test("after a split the notes follow their markers, and only once", () => {
  // Only the first has a live record and a marker here: the second has no marker, the third is
  // deleted, and "unknown" has no record at all.
  const [moved, stays, deleted] = [newNote("old"), newNote("old"), markDeleted(newNote("old"))];
  const content = textWith(note(moved.id), note(deleted.id), note("unknown"));
  const corrected = reanchorNotes([moved, stays, deleted], "new", content);
  expect(corrected).toEqual([{ ...moved, anchor: { kind: "text", docId: "new" } }]);
  // Corrected notes already name "new", so a second pass finds no strangers and there is nothing
  // more to save.
  expect(reanchorNotes(corrected, "new", content)).toEqual([]);
});

test("a scene's notes are listed from the oldest, and by whether they are done", () => {
  const first = newNote("a", "1", new Date(1000));
  const second = { ...newNote("a", "2", new Date(2000)), resolved: true };
  // Newest first on purpose, so that the expected order can only come from sorting.
  const notes = [second, markDeleted(first), first, newNote("b")];
  expect(notesOfDocs(notes, new Set(["a"]))).toEqual([first, second]);
  expect(filterNotes([first, second], "open")).toEqual([first]);
  expect(filterNotes([first, second], "resolved")).toEqual([second]);
  expect(filterNotes([first, second], "all")).toEqual([first, second]);
});

test.each([
  ["a scene alone", "scene", "b", "b"],
  ["the chapter around it, with its folders", "chapter", "b", "b c"],
  ["only the folder nearest to it", "chapter", "c", "c"],
  ["a scene that is in no chapter", "chapter", "a", "a"],
  ["the whole book", "project", "", "a b c d"],
  ["nothing while nothing is selected", "chapter", "", ""],
] as const)("a list of notes covers %s", (_rule, scope, selected, scenes) => {
  const binder = binderFrom("a I(b II(c)) d");
  const node = binder.find(({ id }) => id === selected);
  expect([...scopeDocIds(binder, node, scope)].join(" ")).toBe(scenes);
});

test.each([
  ["  ", ""],
  ["Nadie subía ya al faro", "Nadie subía ya al faro"],
  ["Nadie subía\nya al viejo faro desde entonces", "Nadie subía ya al viejo faro…"],
])("a bookmark before %s is called %s", (text, name) => expect(suggestBookmarkName(text)).toBe(name));

function note(noteId: string | null): SceneNode {
  return { type: "noteMarker", attrs: { noteId } };
}

function textWith(...inline: readonly SceneNode[]): SceneContent {
  return { type: "doc", content: [{ type: "paragraph" }, { type: "paragraph", content: inline }] };
}
