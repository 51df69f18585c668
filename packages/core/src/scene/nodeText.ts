import { isRec } from "../record/storedValues";
import type { SceneContent, SceneNode } from "./sceneContent";

/** The plain text of a node: a line break reads as a space, a marker as nothing. */
export function nodeText(node: SceneNode): string {
  if (node.type === "text") return typeof node.text === "string" ? node.text : "";
  if (node.type === "hardBreak") return " ";
  return nodesIn(node).map(nodeText).join("");
}

/** One line for each block that has text. */
export function contentPlainText(content: SceneContent): string {
  return nodesIn(content)
    .map(nodeText)
    .filter((line) => line !== "")
    .join("\n");
}

/** What a document or a node holds. Files written by hand or by others may hold anything here, so whatever is no node is left out. */
export function nodesIn(parent: SceneContent | SceneNode): readonly SceneNode[] {
  const inside: unknown = parent?.content;
  return Array.isArray(inside) ? inside.filter(isNode) : [];
}

function isNode(value: unknown): value is SceneNode {
  return isRec(value);
}
