import type { SceneContent } from "@marlevo/core";
import type { StoryRange } from "@marlevo/layout-ui";
import { t } from "../i18n/t";
import { createStoryEditor } from "./createStoryEditor";
import { readScene } from "./readScene";

/** The scene with a text typed at a place, as if the author had still been there. */
export function typeIntoScene(nodeId: string, content: SceneContent, start: StoryRange, text: string): SceneContent {
  const readable = readScene(content);
  if (!readable) throw new Error(t("manuscript.unreadable"));
  let typed = readable;
  const { commands, destroy } = createStoryEditor(document.createElement("div"), {
    nodeId,
    content: readable,
    start,
    isLocked: () => false,
    onChange(read) {
      typed = read();
    },
    onWrite() {},
    onPlace() {},
  });
  commands.type(text);
  destroy();
  return typed;
}
