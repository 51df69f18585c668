import { indexOf } from "../binder/binderIndex";
import type { Binder } from "../binder/binderNode";
import { NEW_SCENE_TITLE } from "../binder/createNode";
import { replaceNode } from "../binder/replaceNode";
import type { SceneContent } from "./sceneContent";
import { titleFromContent } from "./titles";

/**
 * Names a scene after the title in its text, as long as the author gave it no name.
 * The name follows from the text, so it is no edit of the outline: the revision stays.
 */
export function withAutoTitle(binder: Binder, id: string, content: SceneContent, now = new Date()): Binder {
  const scene = indexOf(binder).nodes.get(id);
  if (scene?.kind !== "text" || scene.role) return binder;
  if (!scene.autoTitle && scene.title !== NEW_SCENE_TITLE) return binder;
  const title = titleFromContent(content);
  if (title === null || title === scene.title) return binder;
  return replaceNode(binder, { ...scene, title, autoTitle: true, updatedAt: now.toISOString() });
}
