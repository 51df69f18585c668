import type { SceneContent } from "@marlevo/core";
import { blockIdOf, type LetterOffset, parseBlockId } from "@marlevo/layout-engine";
import type { StoryRange } from "@marlevo/layout-ui";
import { type RefObject, useEffect } from "react";
import type { CaretMemory } from "../state/caretMemory";
import type { EarlyText } from "../state/projectController";
import { useController } from "../state/useProject";
import { typeIntoScene } from "./typeIntoScene";

/**
 * Looks after the field that takes what is typed before a scene is read. When the author goes on or closes the window in that
 * very moment, its text is put where it was meant to go: at `start`, or else where the caret was left in that scene.
 */
export function useEarlyText(
  field: RefObject<HTMLTextAreaElement | null>,
  sceneId: string,
  start: StoryRange | null = null,
): void {
  const { store, carets, addEarlyText, earlyTextChanged, registerTextBox } = useController();
  useEffect(() => {
    const { current } = field;
    const place = () => start ?? caretIn(sceneId, carets); // asked late: a key may lead to the end, or more was typed before
    const read = (): EarlyText | null => {
      const typed = current?.value;
      if (!typed) return null;
      return {
        block: parseBlockId(place().caret.blockId)?.index ?? 0,
        alone: paragraphsOf(typed),
        putInto: (content) => typeIntoScene(sceneId, content, place(), typed),
      };
    };
    const carry = () => {
      const early = read();
      if (!current || !early) return;
      current.value = "";
      addEarlyText(sceneId, early);
    };
    const tell = () => earlyTextChanged(sceneId, read);
    current?.addEventListener("input", tell);
    const forget = registerTextBox(() => {
      const { editing } = store.getState();
      if (!editing || editing.isLocked) carry(); // else the rest of the sentence would come before its beginning
    });
    return () => {
      current?.removeEventListener("input", tell);
      forget();
      carry();
    };
  }, [field, store, carets, addEarlyText, earlyTextChanged, registerTextBox, sceneId, start]);
}

function paragraphsOf(typed: string): SceneContent {
  const content = typed
    .split("\n")
    .map((text) => ({ type: "paragraph", ...(text !== "" && { content: [{ type: "text", text }] }) }));
  return { type: "doc", content };
}

function caretIn(nodeId: string, carets: CaretMemory): StoryRange {
  const { block, offset, before, after } = carets.spotIn(nodeId) ?? { block: 0, offset: 0 };
  const around = before !== undefined && after !== undefined ? { around: { before, after } } : {};
  const caret = { blockId: blockIdOf({ nodeId, index: block }), offset: offset as LetterOffset, ...around };
  return { anchor: caret, caret };
}
