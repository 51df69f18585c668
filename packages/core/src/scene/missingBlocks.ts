import { editScript } from "./editScript";
import { nodesIn, nodeText } from "./nodeText";
import type { SceneContent, SceneNode } from "./sceneContent";

/** The blocks of a text whose words another version lacks. One that was only written on there is not missing. */
export function missingBlocks(other: SceneContent, text: SceneContent): readonly SceneNode[] {
  const blocks = nodesIn(text);
  const missing: SceneNode[] = [];
  let place = 0;
  let onlyThere = ""; // between two blocks that both have
  for (const { kind, text: line } of editScript(nodesIn(other).map(nodeText), blocks.map(nodeText))) {
    if (kind === "removed") onlyThere += `${line}\n`;
    else {
      if (kind === "same") onlyThere = "";
      else if (!onlyThere.includes(line)) missing.push(...blocks.slice(place, place + 1));
      place++;
    }
  }
  return missing;
}
