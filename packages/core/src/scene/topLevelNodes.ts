import { EMPTY_DOCUMENT, type SceneContent, type SceneNode } from "./sceneContent";

/** The blocks from one place to another, both included. */
export function topLevelNodes(content: SceneContent, from: number, to: number): readonly SceneNode[] {
  return Array.isArray(content?.content) ? content.content.slice(Math.max(0, from), Math.max(0, to) + 1) : [];
}

/** The text with other blocks in that place, or null when there is no such place: nothing is written over a text that has changed. */
export function replaceTopLevelNodes(
  content: SceneContent,
  from: number,
  to: number,
  nodes: readonly SceneNode[],
): SceneContent | null {
  if (!Array.isArray(content?.content) || !Number.isInteger(from) || !Number.isInteger(to)) return null;
  if (from < 0 || to < from || to >= content.content.length) return null;
  const blocks = nodes.length > 0 ? nodes : EMPTY_DOCUMENT.content;
  return { ...content, content: content.content.toSpliced(from, to - from + 1, ...blocks) };
}
