import { isSame } from "../record/isSame";
import { EMPTY_DOCUMENT, type SceneContent } from "./sceneContent";

/** The text with another one behind one of its blocks, or in place of its only empty one. */
export function withTextBehind(text: SceneContent, block: number, other: SceneContent): SceneContent {
  if (isSame(text, EMPTY_DOCUMENT)) return other;
  return { ...text, content: text.content.toSpliced(block + 1, 0, ...other.content) };
}
