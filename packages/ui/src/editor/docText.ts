import { countWords, remembered, type SceneContent, type SceneNode } from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";

// A whole novel may be open as one scene. So whatever the screen shows about a text is worked out once for each block and kept
// for as long as the block stays as it is: after a key press only the paragraph it fell in is read again.

/** As search, the index and word counts read a text: a line break is a space, a marker is nothing. */
export function plainText(node: Node, from = 0, to = node.content.size): string {
  return node.textBetween(from, to, " ", (leaf) => (leaf.type.name === "hardBreak" ? " " : ""));
}

/** With one character for each break and marker, so that a place in this text is one in the block. */
export const textWithPlaces = remembered((block: Node) => block.textBetween(0, block.content.size, "", "\uFFFC"));

const WORD_CHAR = /[\p{L}\p{M}\p{N}'’]/u;

/** Where the word around a place begins and ends. Both are the place itself when no word touches it. */
export function wordAround(text: string, place: number): { readonly start: number; readonly end: number } {
  let [start, end] = [place, place];
  while (WORD_CHAR.test(text.charAt(start - 1))) start--;
  while (WORD_CHAR.test(text.charAt(end))) end++;
  return { start, end };
}

export function wordsOf({ state }: Editor): number {
  return wordsOfDoc(state.doc);
}

export function selectedWords({ state: { doc, selection } }: Editor): number {
  if (selection.empty) return 0;
  const { from, to } = selection;
  let words = 0;
  doc.nodesBetween(from, to, (block, start) => {
    const first = Math.max(0, from - start - 1);
    const last = Math.min(block.content.size, to - start - 1);
    const isWhole = last - first === block.content.size;
    words += isWhole ? wordsOfBlock(block) : countWords(plainText(block, first, last));
    return false;
  });
  return words;
}

/** The text as it is stored. Unchanged blocks are the very objects of the last time. */
export const contentOfDoc = remembered(
  (doc: Node): SceneContent => ({ type: "doc", content: doc.children.map((block) => jsonOfBlock(block)) }),
);

/** Block by block, so that it agrees with the count of a stored text. */
const wordsOfDoc = remembered((doc: Node) => doc.children.reduce((words, block) => words + wordsOfBlock(block), 0));
const wordsOfBlock = remembered((block: Node) => countWords(plainText(block)));
const jsonOfBlock = remembered((block: Node): SceneNode => block.toJSON());
