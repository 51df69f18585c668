import { nodesIn } from "./nodeText";
import type { SceneContent, SceneNode } from "./sceneContent";

/** Text nodes side by side. Only their formatting parts them, so a word may begin in one and end in the next. */
export type TextRun = readonly SceneNode[];

export interface Edited<T> {
  /** The very same object when the count is 0. */
  readonly result: T;
  readonly count: number;
}

/** Changes the text of a document run by run. Breaks, markers and all that is not text stay where they are. */
export function editRuns<T extends SceneContent | SceneNode>(
  parent: T,
  edit: (run: TextRun) => Edited<TextRun>,
): Edited<T> {
  const parts = partsOf(parent).map((part) => (isRun(part) ? edit(part) : editRuns(part, edit)));
  const count = parts.reduce((sum, part) => sum + part.count, 0);
  return { result: count === 0 ? parent : { ...parent, content: parts.flatMap((part) => part.result) }, count };
}

/** The texts of all runs in reading order. */
export function textRuns(parent: SceneContent | SceneNode): readonly string[] {
  return partsOf(parent).flatMap((part) => (isRun(part) ? textOfRun(part) : textRuns(part)));
}

export function textOfRun(run: TextRun): string {
  return run.map((node) => node.text).join("");
}

/**
 * Cuts stretches out of a run, each piece with its own formatting. They are asked for from left to right,
 * so that a paragraph as long as a book is walked through only once.
 */
export function cutterOf(run: TextRun): (from: number, to: number) => TextRun {
  let index = 0;
  let start = 0;
  return (from, to) => {
    const pieces: SceneNode[] = [];
    for (let node = run[index]; node; node = run[++index]) {
      const whole = node.text ?? "";
      const text = whole.slice(Math.max(0, from - start), Math.max(0, to - start));
      if (text !== "") pieces.push({ ...node, text });
      if (start + whole.length > to) break; // The next stretch begins in here.
      start += whole.length;
    }
    return pieces;
  };
}

/** Joins neighbours with the same formatting, as the editor would have written them. */
export function mergeAdjacent(run: TextRun): TextRun {
  const alike: SceneNode[][] = [];
  for (const node of run) {
    const last = alike.at(-1);
    if (last?.[0] && hasSameMarks(last[0], node)) last.push(node);
    else alike.push([node]);
  }
  // Joined only once: a paragraph may be as long as a book.
  return alike.flatMap((nodes) =>
    nodes.length === 1 ? nodes : [{ ...nodes[0], text: textOfRun(nodes) } as SceneNode],
  );
}

export function withItalic(node: SceneNode): SceneNode {
  const marks = node.marks ?? [];
  return marks.some((mark) => mark.type === "italic") ? node : { ...node, marks: [...marks, { type: "italic" }] };
}

/** The children in order, with neighbouring texts gathered into runs. */
function partsOf(parent: SceneContent | SceneNode): readonly (SceneNode | TextRun)[] {
  const parts: (SceneNode | SceneNode[])[] = [];
  for (const node of nodesIn(parent)) {
    const last = parts.at(-1);
    if (node.type !== "text" || typeof node.text !== "string") parts.push(node);
    else if (Array.isArray(last)) last.push(node);
    else parts.push([node]);
  }
  return parts;
}

function isRun(part: SceneNode | TextRun): part is TextRun {
  return Array.isArray(part);
}

function hasSameMarks(a: SceneNode, b: SceneNode): boolean {
  return JSON.stringify(a.marks ?? []) === JSON.stringify(b.marks ?? []);
}
