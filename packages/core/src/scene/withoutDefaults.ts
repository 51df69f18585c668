import { nodesIn } from "./nodeText";
import type { SceneContent, SceneNode } from "./sceneContent";

/** For comparing: an imported text has no attributes, and the editor's first save gives each block those that say nothing. */
export function withoutDefaults(content: SceneContent): SceneContent {
  return { ...content, content: nodesIn(content).map(plainBlock) };
}

function plainBlock({ attrs, ...block }: SceneNode): SceneNode {
  const said = Object.entries(attrs ?? {}).filter(([, value]) => value !== null && value !== false);
  return said.length === 0 ? block : { ...block, attrs: Object.fromEntries(said) };
}
