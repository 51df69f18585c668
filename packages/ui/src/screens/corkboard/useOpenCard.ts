/*
 * Decides by a node's kind what opening it does. A folder becomes the corkboard's folder and the
 * filters are cleared; anything else is selected and then shown in write mode.
 */
import type { BinderNode } from "@marlevo/core";
import { useCallback } from "react";
import { useController } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import { requestWriteFocus } from "../../state/writeFocus";

/** Goes into a folder, or to the text of a scene. */
export function useOpenCard(clearFilters: () => void): (node: BinderNode) => void {
  const { select } = useController();
  return useCallback(
    ({ kind, id }) => {
      const { setCorkFolder, setMode } = useWorkspace.getState();
      if (kind === "folder") {
        setCorkFolder(id);
        clearFilters();
        return;
      }
      requestWriteFocus();
      // The mode changes after the selection has resolved, so a select that rejects leaves the
      // mode as it was.
      void select(id).then(() => setMode("write"));
    },
    [select, clearFilters],
  );
}
