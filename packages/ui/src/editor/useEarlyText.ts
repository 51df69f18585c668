import type { StoryRange } from "@marlevo/layout-ui";
import { type RefObject, useEffect } from "react";
import { useController } from "../state/useProject";
import { typeIntoScene } from "./typeIntoScene";

/**
 * Looks after the field that takes what is typed before a scene is read. When the author goes on or closes the window in that
 * very moment, its text is put where it was meant to go.
 */
export function useEarlyText(field: RefObject<HTMLTextAreaElement | null>, sceneId: string, start: StoryRange): void {
  const { store, addEarlyText, registerTextBox } = useController();
  useEffect(() => {
    const { current } = field;
    const carry = () => {
      const typed = current?.value;
      if (!typed) return;
      current.value = "";
      void addEarlyText(sceneId, (content) => typeIntoScene(sceneId, content, start, typed));
    };
    const forget = registerTextBox(() => {
      const { editing } = store.getState();
      if (!editing || editing.isLocked) carry(); // else the rest of the sentence would come before its beginning
    });
    return () => {
      forget();
      carry();
    };
  }, [field, store, addEarlyText, registerTextBox, sceneId, start]);
}
