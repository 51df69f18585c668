import { nodesIn } from "./nodeText";
import type { SceneContent } from "./sceneContent";

/** Dialogue was a kind of block once; now it is a paragraph that starts with its dash. A text without such blocks comes back as it is. */
export function migrateContent(content: SceneContent): SceneContent {
  if (!nodesIn(content).some((block) => block.type === "dialogue")) return content;
  const blocks = content.content.map((block) => (block?.type === "dialogue" ? { ...block, type: "paragraph" } : block));
  return { ...content, content: blocks };
}
