import { countWords } from "../text/countWords";
import { nodesIn, nodeText } from "./nodeText";
import type { SceneContent } from "./sceneContent";

/** Block by block, so that the last word of a paragraph never joins the first of the next. */
export function wordsOfContent(content: SceneContent): number {
  return nodesIn(content).reduce((words, block) => words + countWords(nodeText(block)), 0);
}
