import { remembered } from "../record/remembered";
import { isRec } from "../record/storedValues";
import { foldText } from "../text/foldText";
import { nodeText } from "./nodeText";
import type { SceneContent, SceneNode } from "./sceneContent";
import { topLevelNodes } from "./topLevelNodes";

/**
 * A scene as its book has it, with each block in its place. Texts from elsewhere often have their titles and breaks as plain
 * paragraphs: one that opens the scene with the scene's own name is its chapter title, and one of nothing but signs parts scenes.
 * While the author is writing in a paragraph, it is not taken for a break.
 */
export function printedScene(content: SceneContent, sceneName: string, writtenIndex?: number): SceneContent {
  const blocks = topLevelNodes(content);
  const printed = blocks.map((block, index) => {
    const parted = isRec(block) && index !== writtenIndex ? withBreak(block) : block;
    return parted !== block && isEmptyField(block, blocks[index - 1]) ? block : parted;
  });
  const first = printed.findIndex((block) => isRec(block) && (block.type === "sceneBreak" || isWritten(block)));
  const opening = printed[first];
  const hasTitle = opening && saysName(opening, sceneName);
  return { type: "doc", content: hasTitle ? printed.with(first, asTitle(opening)) : printed };
}

/** "* * *", "---" and their like. */
export function isSceneBreakText(text: string): boolean {
  return SCENE_BREAK.test(text.replace(/\s/g, ""));
}

const SCENE_BREAK = /^(?:\*{3,}|-{3,}|_{3,}|[=~]{3,}|[·•]{3}|[#*⁂])$/;

// A block that stays the same gives the very same one, so the pages needn't draw it again.
const asTitle = remembered((block: SceneNode): SceneNode => ({ ...block, type: "chapterTitle" }));
const withBreak = remembered((block: SceneNode): SceneNode => {
  const isBreak = block.type === "paragraph" && (isSceneBreakText(nodeText(block)) || isDash(block));
  return isBreak ? { ...block, type: "sceneBreak" } : block;
});

function isDash(block: SceneNode): boolean {
  return nodeText(block).trim() === "—";
}

/** In a ficha, a dash below the name of a field says that there is nothing to tell. */
function isEmptyField(block: SceneNode, previous: SceneNode | undefined): boolean {
  return previous?.type === "subtitle" && isDash(block);
}

function isWritten(block: SceneNode): boolean {
  return nodeText(block).trim() !== "";
}

/** The signs between the words don't count: a file, from which a scene takes its name, can't have all of them in its own. */
function saysName(block: SceneNode, sceneName: string): boolean {
  const text = nodeText(block);
  const name = wordsIn(sceneName);
  return block.type === "paragraph" && name !== "" && !/^\s*[—–-]/.test(text) && wordsIn(text) === name;
}

function wordsIn(text: string): string {
  return (foldText(text).match(/[\p{L}\p{N}]+/gu) ?? []).join(" ");
}
