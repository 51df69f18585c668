import { useEffect } from "react";

/**
 * The engine keeps a single history for all that is typed in the window: Ctrl + Z in the search box would take back the
 * last sentence of the scene, or letters of a synopsis that nobody looks at. From a button it still reaches the scene.
 */
export function useUndoInPlace(): void {
  useEffect(() => {
    window.addEventListener("beforeinput", refuseElsewhere, { capture: true });
    return () => window.removeEventListener("beforeinput", refuseElsewhere, { capture: true });
  }, []);
}

function refuseElsewhere(event: InputEvent): void {
  const { activeElement } = document;
  const changed = event.target as HTMLElement;
  if (!event.inputType.startsWith("history") || changed.contains(activeElement)) return;
  if (changed.isContentEditable && !activeElement?.matches(FIELDS)) return;
  event.preventDefault();
  event.stopPropagation(); // an editor of scene text has a history of its own, and would go back in it
}

const FIELDS = "input, textarea, select, [contenteditable=true]";
