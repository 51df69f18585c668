import { useNarrowWindow } from "@marlevo/kit";
import { type RefObject, useEffect } from "react";
import { useProject } from "../../state/useProject";
import { useWorkspace, type WorkspaceState } from "../../state/workspace";
import { focusOutline } from "../../state/writeFocus";

/**
 * In a window without room for two columns the outline and the scene's panel lie over the page, and have the keyboard, or the
 * author would write unseen. Gives what shows the page again: once anything on it has the keyboard.
 */
export function useOneColumn(columns: RefObject<HTMLElement | null>): (() => void) | undefined {
  const isNarrow = useNarrowWindow();
  const open = useWorkspace(columnOverPage);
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
    const isStillOpen = open === columnOverPage(useWorkspace.getState());
    if (!isNarrow || !open || !isStillOpen) return;
    const column = columns.current?.querySelector<HTMLElement>(`.mlv-side--${open}`);
    if (!column || column.contains(document.activeElement)) return;
    if (open === "left") focusOutline();
    if (!column.contains(document.activeElement)) column.focus();
  }, [isNarrow, open, columns]);

  return isNarrow ? showPage : undefined;
}

function columnOverPage({ inspectorOpen, outlineOpen }: WorkspaceState): "left" | "right" | null {
  if (inspectorOpen) return "right";
  return outlineOpen ? "left" : null;
}

function showPage(): void {
  useWorkspace.setState({ outlineOpen: false, inspectorOpen: false });
}
