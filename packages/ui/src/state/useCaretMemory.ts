import { useEffect } from "react";
import type { CaretMemory } from "./caretMemory";
import { useController } from "./useProject";

/** Keeps where the author writes in each scene. It is written down once the caret rests, and before anything closes. */
export function useCaretMemory(): CaretMemory {
  const { carets, registerTextBox } = useController();
  useEffect(() => {
    const forget = registerTextBox(carets.write);
    return () => {
      forget();
      carets.write();
    };
  }, [carets, registerTextBox]);
  return carets;
}
