import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { locateMatch, showMatch } from "../../editor/findHighlight";
import { useController, useProject } from "../../state/useProject";

/** Shows the place that a search led to, once its scene is there. The keyboard stays where it is. */
export function useFindRequest(editor: Editor | null): void {
  const { consumeFind } = useController();
  const request = useProject((state) => state.find);
  const openId = useProject((state) => state.editing?.nodeId);

  useEffect(() => {
    if (!request || request.nodeId !== openId || !editor || editor.isDestroyed) return;
    const match = locateMatch(editor, request.query);
    if (match) showMatch(editor, match);
    consumeFind();
  }, [editor, request, openId, consumeFind]);
}
