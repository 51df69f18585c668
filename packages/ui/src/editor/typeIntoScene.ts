import { EMPTY_DOCUMENT, type SceneContent } from "@marlevo/core";
import { parseBlockId } from "@marlevo/layout-engine";
import type { StoryRange } from "@marlevo/layout-ui";
import { earlyParagraph } from "../state/project/sceneText";
import type { TypedInto } from "../state/projectController";
import { createStoryEditor } from "./createStoryEditor";
import { readScene } from "./readScene";

/**
 * The scene with a text typed at a place, as if the author had still been there. In a scene that this version cannot show it
 * stands in a paragraph of its own.
 */
export function typeIntoScene(nodeId: string, content: SceneContent, start: StoryRange, text: string): TypedInto {
  const readable = readScene(content);
  if (!readable) {
    const alone = typeIntoScene(nodeId, EMPTY_DOCUMENT, start, text).content;
    return earlyParagraph(alone, parseBlockId(start.caret.blockId)?.index ?? 0).putInto(content);
  }
  let typed: TypedInto = { content: readable, caret: null };
  const { commands, destroy } = createStoryEditor(document.createElement("div"), {
    nodeId,
    content: readable,
    start,
    isLocked: () => false,
    onChange(read, _words, readCaret) {
      typed = { content: read(), caret: readCaret() };
    },
    onWrite() {},
    onPlace() {},
  });
  commands.type(text);
  destroy();
  return typed;
}
