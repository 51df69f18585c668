import type { StoryCaret } from "@marlevo/layout-engine";
import { type RefObject, useEffect, useRef } from "react";
import { typeIntoScene } from "../../editor/typeIntoScene";
import { useController } from "../../state/useProject";

/**
 * Looks after the field that takes what is typed before a scene is read. When the author goes on or closes the window in that
 * very moment, its text is put where it was meant to go.
 */
export function useEarlyText(field: RefObject<HTMLTextAreaElement | null>, sceneId: string, start: StoryCaret): void {
  const { changeScene, registerTextBox } = useController();
  const place = useRef(start);
  useEffect(() => {
    const { current } = field;
    const carry = () => {
      const typed = current?.value;
      if (!typed) return;
      current.value = "";
      const meant = place.current;
      void changeScene(sceneId, (content) => typeIntoScene(sceneId, content, meant, typed));
    };
    const forget = registerTextBox(carry);
    return () => {
      forget();
      carry();
    };
  }, [field, changeScene, registerTextBox, sceneId]);
  useEffect(() => {
    place.current = start; // in an effect, so that the text for the scene before has still gone to its own place
  }, [start]);
}
