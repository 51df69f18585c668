import { useHeldTexts } from "@marlevo/kit";
import { useEffect, useState } from "react";
import type { SaveState } from "./projectState";
import { useProject } from "./useProject";

const BRIEF_MS = 300;

/**
 * What the window says of saving. A brief save is not worth a word of its own: in a scene as long as a book each change of the
 * window costs half as much as a key, and the text is saved every second while the author types.
 */
export function useSaveState(): SaveState {
  const isTextHeld = useHeldTexts();
  const saveState = useProject((state) => (isTextHeld && state.saveState === "saved" ? "pending" : state.saveState));
  const [shown, setShown] = useState(saveState);
  const isBrief = saveState === "saving" && shown === "pending";
  if (!isBrief && shown !== saveState) setShown(saveState);
  useEffect(() => {
    if (!isBrief) return;
    const timer = setTimeout(setShown, BRIEF_MS, "saving");
    return () => clearTimeout(timer);
  }, [isBrief]);
  return shown;
}
