import type { LiveEdit } from "@marlevo/layout-engine";
import type { StoryEditorProps } from "@marlevo/layout-ui";
import { type RefObject, useEffect, useEffectEvent, useRef } from "react";
import { typeIntoScene } from "../../editor/typeIntoScene";
import { useController } from "../../state/useProject";

interface EarlyTextInput extends Pick<StoryEditorProps, "sceneId" | "start"> {
  readonly onWrite: (edit: LiveEdit) => void;
}

/**
 * Looks after the field that takes what is typed before a scene is read. When the author goes on or closes the window in that
 * very moment, its text is put where it was meant to go.
 */
export function useEarlyText(
  field: RefObject<HTMLTextAreaElement | null>,
  { sceneId, start, onWrite }: EarlyTextInput,
): void {
  const { changeScene, registerTextBox } = useController();
  const place = useRef(start);
  const tellWritten = useEffectEvent(onWrite);
  useEffect(() => {
    const { current } = field;
    const carry = async () => {
      const typed = current?.value;
      if (!typed) return;
      current.value = "";
      const meant = place.current;
      let nodes: LiveEdit["nodes"] = [];
      const isSaved = await changeScene(sceneId, (content) => {
        const changed = typeIntoScene(sceneId, content, meant, typed);
        nodes = changed.content;
        return changed;
      });
      if (isSaved) tellWritten({ nodeId: sceneId, nodes });
    };
    const forget = registerTextBox(() => void carry());
    return () => {
      forget();
      void carry();
    };
  }, [field, changeScene, registerTextBox, sceneId]);
  useEffect(() => {
    place.current = start; // in an effect, so that the text for the scene before has still gone to its own place
  }, [start]);
}
