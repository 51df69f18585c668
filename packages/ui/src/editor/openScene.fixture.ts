/*
 * Builds a live scene editor from lines of a small notation and writes an editor's state back in
 * the same notation, so that a test can spell out a scene before and after a step. The bars are
 * taken out before the blocks are made, and their places are counted apart as document positions.
 * Both ways rest on the same sizes: a leaf takes one position, a text block two more than its
 * content.
 */
import type { SceneContent, SceneNode } from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import { TextSelection } from "@tiptap/pm/state";
import { onTestFinished } from "vitest";
import "@marlevo/kit";
import "@marlevo/kit/styles.css";
import { createSceneEditor } from "./createSceneEditor";

/**
 * For tests: a scene on the real page, with the keyboard in it. One line a block: "# " starts a title, "## " a subtitle,
 * "> " an epigraph, "***" is a scene break. "/" breaks a line, "{x}" is the marker of note x. The caret stands at "|",
 * or everything between two of them is selected.
 */
export function openScene(...lines: readonly string[]): Editor {
  const place = document.body.appendChild(document.createElement("div"));
  place.style.cssText = "height: 600px; overflow: auto";
  const page = place.appendChild(document.createElement("div"));
  page.className = "mlv-manuscript";
  const editor = createSceneEditor(page, sceneFrom(lines.map((line) => line.replaceAll("|", ""))), () => false);
  onTestFinished(() => {
    editor.destroy();
    place.remove();
  });
  const carets = caretsIn(lines);
  const { tr } = editor.state;
  // Without a bar the caret goes to 1, the start of a first text block. Two bars become anchor and
  // head, in that order.
  editor.view.dispatch(tr.setSelection(TextSelection.create(tr.doc, carets[0] ?? 1, carets.at(-1))));
  editor.view.focus();
  return editor;
}

/** The scene in the same notation, with its caret. */
export function sceneOf({ state: { doc, selection } }: Editor): readonly string[] {
  return doc.children.map((block, index) => {
    if (block.type.name === "sceneBreak") return "***";
    const start = doc.children.slice(0, index).reduce((place, { nodeSize }) => place + nodeSize, 1);
    // One character for a leaf keeps the index in step with the offset in the block, so nodeAt(i)
    // finds the break or marker that stands there.
    const text = [...block.textBetween(0, block.content.size, "", "\uFFFC")].map((letter, i) => {
      const leaf = letter === "\uFFFC" ? block.nodeAt(i) : null;
      return leaf?.type.name === "hardBreak" ? "/" : leaf ? `{${leaf.attrs.noteId}}` : letter;
    });
    // Both ends of a mere caret are one position, and the set leaves one bar for it.
    const ends = new Set([selection.anchor, selection.head]);
    const carets = [...ends].map((position) => position - start).filter((i) => i >= 0 && i <= block.content.size);
    // The later bar goes in first, or the earlier one would shift its index.
    for (const i of carets.sort((a, b) => b - a)) text.splice(i, 0, "|");
    return PREFIXES[block.type.name] + text.join("");
  });
}

const PREFIXES: Record<string, string> = { chapterTitle: "# ", subtitle: "## ", epigraph: "> ", paragraph: "" };

export function sceneFrom(lines: readonly string[]): SceneContent {
  return { type: "doc", content: lines.map(blockFrom) };
}

function blockFrom(line: string): SceneNode {
  if (line === "***") return { type: "sceneBreak" };
  // A paragraph's empty prefix is passed over, as any line starts with it; a line that matches
  // none takes the defaults.
  const [type = "paragraph", prefix = ""] =
    Object.entries(PREFIXES).find(([, prefix]) => prefix && line.startsWith(prefix)) ?? [];
  return { type, content: [...line.slice(prefix.length).matchAll(/\/|\{(.*?)\}|[^/{]+/g)].map(inlineFrom) };
}

function inlineFrom([text, noteId]: RegExpMatchArray): SceneNode {
  if (noteId !== undefined) return { type: "noteMarker", attrs: { noteId } };
  return text === "/" ? { type: "hardBreak" } : { type: "text", text };
}

function caretsIn(lines: readonly string[]): readonly number[] {
  let start = 1;
  return lines.flatMap((line) => {
    const text = line.replace(/^(#{1,2}|>) /, "").replace(/\{.*?\}/g, "\uFFFC");
    // Earlier bars in the line are no part of the text: in "En |1881| llegó" the bars at 3 and 8
    // give positions 4 and 8.
    const carets = [...text.matchAll(/\|/g)].map(({ index }, i) => start + index - i);
    // "Uno" takes 3 + 2 positions, so the text of the next block begins at 6.
    start += line === "***" ? 1 : text.replaceAll("|", "").length + 2;
    return carets;
  });
}
