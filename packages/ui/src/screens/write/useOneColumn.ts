import { useNarrowWindow } from "@marlevo/kit";
import { type RefObject, useEffect } from "react";
import { useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { focusOutline } from "../../state/writeFocus";

/**
 * In a window without room for two columns the outline and the scene's panel lie over the page, and have the keyboard, or the
 * author would write unseen. Gives what shows the page again: once anything on it has the keyboard.
 */
export function useOneColumn(columns: RefObject<HTMLElement | null>): (() => void) | undefined {
  const isNarrow = useNarrowWindow();
  const outlineOpen = useWorkspace((state) => state.outlineOpen);
  const inspectorOpen = useWorkspace((state) => state.inspectorOpen);
  const isGlossaryOpen = useProject((state) => state.glossaryView !== null);
  const isEmpty = useProject(({ editing, loading }) => editing === null && loading === "done");

  // biome-ignore lint/correctness/useExhaustiveDependencies: the glossary takes the place of the text
  useEffect(() => {
    if (isNarrow) showPage();
  }, [isNarrow, isGlossaryOpen]);

  useEffect(() => {
    if (isNarrow && isEmpty && !isGlossaryOpen) useWorkspace.getState().setOutlineOpen(true);
  }, [isNarrow, isEmpty, isGlossaryOpen]);

  useEffect(() => {
    if (!isNarrow || (!inspectorOpen && !outlineOpen)) return;
    const column = columns.current?.querySelector<HTMLElement>(`.mlv-side--${inspectorOpen ? "right" : "left"}`);
    if (column?.contains(document.activeElement)) return;
    if (inspectorOpen) column?.focus();
    else focusOutline();
  }, [isNarrow, inspectorOpen, outlineOpen, columns]);

  return isNarrow ? showPage : undefined;
}

function showPage(): void {
  useWorkspace.setState({ outlineOpen: false, inspectorOpen: false });
}
