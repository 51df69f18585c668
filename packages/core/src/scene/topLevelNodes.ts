import type { SceneContent, SceneNode } from "./sceneContent";

/** The blocks of a text, each in its place: what is none, in a file written by hand or by others, stands among them too. */
export function topLevelNodes(content: SceneContent): readonly SceneNode[] {
  return Array.isArray(content?.content) ? content.content : [];
}
