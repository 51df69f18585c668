/*
 * Follows a replacement from the matcher, through a single text with its marks, up to a whole
 * project. The project tests run against an in-memory port that logs each snapshot and save, so
 * the order of the writes can be checked as well as their outcome.
 */
import { expect, test } from "vitest";
import { binderFrom } from "../binder/outlineText.fixture";
import { trashNode } from "../binder/trash";
import { createMeta } from "../record/entityMeta";
import { NotFoundError } from "../record/errors";
import { docFrom } from "../scene/docFrom";
import { markedDoc, showMarks } from "../scene/markedDoc.fixture";
import type { DocumentRecord } from "../store/records";
import { matcherFor } from "./matcherFor";
import { applyReplace, previewReplace } from "./projectReplace";
import { findInContent, replaceInContent } from "./replaceInContent";
import { EMPTY_REQUEST, type ReplaceRequest } from "./replaceRequest";
import type { ReplacePort } from "./rewriteScenes";

// Hits never overlap: "aaaa" holds two of "aa" and "aaa" one more. Ignoring case doesn't ignore
// accents, so "el" is no hit for "ÉL". For whole words only letters and digits count as part of a
// word, so `_sol_` is a hit and `sol2` is not. A search text of 201 characters is over the limit
// of 200.
test.each<[Partial<ReplaceRequest>, string, number]>([
  [{ find: "aa" }, "aaaa aaa", 3],
  [{ find: "ÉL" }, "él Él el", 2],
  [{ find: "Ana", matchCase: true }, "Ana ana", 1],
  [{ find: "sol", wholeWord: true }, "sol, (Sol) solo girasol sol2 _sol_", 3],
  [{ find: "a.c (*" }, "abc a.c (*", 1],
  [{ find: "" }, "a", 0],
  [{ find: "a".repeat(201) }, "a".repeat(300), 0],
])("%o in %s", (request, text, hits) => {
  // A refused search text gives no matcher at all, which counts here as no hits.
  expect(matcherFor({ ...EMPTY_REQUEST, ...request })?.(text) ?? []).toHaveLength(hits);
});

// In these texts *a* is bold, /a/ is in italics, and | is a note's marker.
test.each<[string, Partial<ReplaceRequest>, string, string]>([
  ["a hit takes the look of its first letter", { find: "hola", replaceWith: "X" }, "ho*la* y *ho*la", "X y *X*"],
  ["neighbours that look alike are joined", { find: "b" }, "*a*b*c*", "*ac*"],
  ["a deleted word leaves the marker", { find: "b" }, "ab|bc", "a|c"],
  ["no hit spans a marker", { find: "ab", replaceWith: "X" }, "a|b", "a|b"],
  ["found text is put in italics", { find: "ana", italic: true }, "*An*a y /Ana/", "*/An/*/a/ y /Ana/"],
  ["new text is put in italics", { find: "a", replaceWith: "b", italic: true }, "ca", "c/b/"],
])("%s", (_rule, request, before, after) => {
  // In `ho*la*` the first letter found is plain, so X comes out plain; in `*ho*la` it is bold, and
  // so is X.
  expect(showMarks(replaceInContent(markedDoc(before), { ...EMPTY_REQUEST, ...request }).content)).toBe(after);
});

test("a book that came in as one paragraph takes no longer than any other", () => {
  // The first pass puts 40,000 words in italics, which cuts the single paragraph into some 80,000
  // pieces. The second pass then has to search and cut across all of them.
  const book = docFrom("Salió que con el alba. ".repeat(40_000));
  const marked = replaceInContent(book, { ...EMPTY_REQUEST, find: "que", italic: true }).content;
  // With the square of its length this would run into the time limit.
  expect(replaceInContent(marked, { ...EMPTY_REQUEST, find: "con", replaceWith: "CON" }).count).toBe(40_000);
});

test("a text without hits, and each paragraph without one, stays the very same", () => {
  const content = docFrom("uno", "dos");
  // `toBe` asks for the same object; an equal copy would fail.
  expect(replaceInContent(content, { ...EMPTY_REQUEST, find: "tres" }).content).toBe(content);
  expect(replaceInContent(content, { ...EMPTY_REQUEST, find: "uno" }).content.content[1]).toBe(content.content[1]);
});

test("up to three snippets show the places on one line", () => {
  const request = { ...EMPTY_REQUEST, find: "hola" };
  expect(findInContent(docFrom("Hola mundo"), request)).toEqual({ count: 1, snippets: ["\u0001Hola\u0002 mundo"] });
  // The first paragraph has 41 letters before its hit, of which 40 are shown behind an ellipsis,
  // and its two tabs become one space.
  const { count, snippets } = findInContent(docFrom(`${"x".repeat(41)}hola\t\tmundo`, "hola hola hola"), request);
  // All four hits are counted, though snippets stop at three: one from the first paragraph and two
  // from the second.
  expect(count).toBe(4);
  expect(snippets).toEqual([
    `…${"x".repeat(40)}\u0001hola\u0002 mundo`,
    "\u0001hola\u0002 hola hola",
    "hola \u0001hola\u0002 hola",
  ]);
});

test("the preview reads living scenes only, and those never written in have nothing", async () => {
  // The scene "gone" has a text with a hit but lies in the trash, while "b" is alive and has no
  // document. Neither may show up.
  const binder = trashNode(binderFrom("I(a b) c gone"), "gone");
  const { port, calls } = projectWith({ a: "Hola", c: "hola, hola", gone: "hola" });
  const request = { ...EMPTY_REQUEST, find: "hola" };
  const preview = await previewReplace(port, binder, request);
  expect(preview.total).toBe(3);
  expect(preview.scenes.map((scene) => [scene.path, scene.title, scene.count])).toEqual([
    [["Manuscrito", "I"], "a", 1],
    [["Manuscrito"], "c", 2],
  ]);
  expect((await previewReplace(port, binder, request, new Set(["c"]))).total).toBe(2);
  await expect(previewReplace(port, binder, request, undefined, AbortSignal.abort())).rejects.toThrow();
  // The log holds only snapshots and saves, so an empty one shows that previews write nothing.
  expect(calls).toEqual([]);

  // Any failure other than a missing document ends the preview, and carries the title of the scene
  // it met first.
  const damaged = { ...port, loadDocument: () => Promise.reject(new Error("está dañado.")) };
  await expect(previewReplace(damaged, binder, request)).rejects.toThrow("«a»: está dañado.");
});

test("each scene is kept as a version before it is saved, and one that fails stops no other", async () => {
  const binder = binderFrom("a b c d");
  // Saving "b" fails, and "c" has no hit.
  const { port, calls } = projectWith({ a: "hola", b: "hola", c: "adiós", d: "hola hola" }, "b");
  const request = { ...EMPTY_REQUEST, find: "hola", replaceWith: "buenos días" };
  // The ids come out of order and with "a" twice, yet each scene is rewritten once and in binder
  // order. The revision stays at 7 because this port gives back the document as it got it.
  expect(await applyReplace(port, binder, request, ["d", "c", "b", "a", "a"])).toEqual({
    total: 3,
    changed: [
      { nodeId: "a", title: "a", count: 1, words: 2, rev: 7, snapshotId: "snapshot" },
      { nodeId: "d", title: "d", count: 2, words: 4, rev: 7, snapshotId: "snapshot" },
    ],
    skipped: [{ nodeId: "b", title: "b", reason: "Disco lleno" }],
  });
  const label = "Antes de reemplazar «hola» por «buenos días»";
  // "b" has its snapshot but no save, and "c" has neither.
  expect(calls).toEqual([`a: ${label}`, "a saved over 7", `b: ${label}`, `d: ${label}`, "d saved over 7"]);
});

/**
 * A project in memory, where each scene starts at revision 7 and `failing` names the one that
 * can't be saved.
 */
function projectWith(texts: Readonly<Record<string, string>>, failing = ""): { port: ReplacePort; calls: string[] } {
  const calls: string[] = [];
  const port: ReplacePort = {
    async loadDocument(id) {
      const text = texts[id];
      // This is how the port reports a scene that was never written in.
      if (text === undefined) throw new NotFoundError("document", id);
      return { ...createMeta(new Date(0), id), rev: 7, nodeId: id, content: docFrom(text) };
    },
    async saveDocument(document: DocumentRecord, expectedRev) {
      // Thrown before the log is written, so a failed save leaves no entry.
      if (document.id === failing) throw new Error("Disco lleno");
      calls.push(`${document.id} saved over ${expectedRev}`);
      return document;
    },
    async createSnapshot(documentId, label) {
      calls.push(`${documentId}: ${label}`);
      return { id: "snapshot", documentId, createdAt: "", rev: 7, label };
    },
  };
  return { port, calls };
}
