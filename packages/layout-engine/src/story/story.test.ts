/*
 * Checks that live edits give the blocks a saved book would have, and that a paragraph with a page
 * of its own lands on the right side of a block. Books are built with sceneToBlocks, the same
 * function applyLiveNodes uses, so the expected ids and types come from full scenes, not from
 * lists written by hand.
 */
import { docFrom, nodeText, type SceneNode } from "@marlevo/core";
import { expect, test } from "vitest";
import type { ManuscriptSource } from "../source/manuscriptSource";
import { sceneToBlocks } from "../source/sceneToBlocks";
import type { LetterOffset } from "../text/textOffset";
import { applyLiveNodes, type LiveEdit } from "./applyLiveNodes";
import { insertOwnPageParagraph } from "./insertOwnPageParagraph";

const bookFrom = (scenes: Record<string, readonly string[]>): ManuscriptSource => ({
  schemaVersion: 1,
  storyId: "story-libro",
  blocks: Object.entries(scenes).flatMap(([id, lines]) => sceneToBlocks(docFrom(...lines), id)),
});
const edit = (...lines: string[]): LiveEdit => ({ nodeId: "b", nodes: docFrom(...lines).content });

test.each([
  ["more paragraphs", ["0", "1"], ["0", "x", "", "y", "1"]],
  ["fewer paragraphs", ["0", "1", "2", "3"], ["x", "3"]],
  ["text at the end", ["0", ""], ["0", "x"]],
])("the book reads as it will once saved: %s", (_edit, before, after) => {
  // Neighbours on both sides show that the edit replaces the blocks of "b" and nothing around
  // them.
  const scenes = { a: ["antes"], b: before, c: ["después"] };
  const source = bookFrom(scenes);
  const live = applyLiveNodes(source, [edit(...after)]);
  expect(live).toEqual(bookFrom({ ...scenes, b: after }));
  // Identity, not equality: blocks after the edited scene must be the same objects, not rebuilt
  // ones.
  expect(live.blocks.at(-1)).toBe(source.blocks.at(-1));
});

test("the empty paragraph with the caret shows", () => {
  // keepEmpty counts from 0, so 2 is the third, empty paragraph, which becomes block "b#2".
  const live = applyLiveNodes(bookFrom({ b: ["0", "1"] }), [{ ...edit("0", "1", ""), keepEmpty: 2 }]);
  expect(live.blocks.at(-1)).toEqual({ id: "b#2", type: "paragraph", text: [] });
});

test("a scene keeps its title while it is written, and signs become a break once the caret has left them", () => {
  const source = { ...bookFrom({ b: ["CAPÍTULO 1.", "a"] }), sceneNames: { b: "Capítulo 1" } };
  const typesWith = (keepEmpty: number) =>
    applyLiveNodes(source, [{ ...edit("CAPÍTULO 1.", "a", "***", "b"), keepEmpty }]).blocks.map(({ type }) => type);
  // The caret is in "***" itself, at place 2, so the signs stay a paragraph. With 3 it has moved
  // on to "b".
  expect(typesWith(2)).toEqual(["chapterTitle", "paragraph", "paragraph", "paragraph"]);
  expect(typesWith(3)).toEqual(["chapterTitle", "paragraph", "sceneBreak", "paragraph"]);
});

test.each<[string, number | null, string[]]>([
  ["after the paragraph", null, ["El palacio arde.", ""]],
  ["before its first letter", 0, ["", "El palacio arde."]],
  ["after it too where a page ends in the middle of its sentence", 8, ["El palacio arde.", ""]],
])("a page of its own comes %s", (_place, offset, texts) => {
  const [paragraph] = docFrom("El palacio arde.").content;
  const nodes = insertOwnPageParagraph(paragraph as SceneNode, offset as LetterOffset | null);
  expect(nodes.map(nodeText)).toEqual(texts);
  // The paragraph must come back as the same object, not as a copy.
  expect(nodes).toContain(paragraph);
  expect(nodes[texts.indexOf("")]).toEqual({ type: "paragraph", attrs: { layoutStyle: "estilo-pagina-propia" } });
});
