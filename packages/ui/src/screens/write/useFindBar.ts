import { isInDialog, useWindowKeys } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useState } from "react";
import { useProject } from "../../state/useProject";

interface FindRequest {
  /** Of the text that the bar was opened for. */
  readonly loadKey: number;
  readonly query: string;
  readonly isNew: boolean;
}

/** Whether the find bar shows and what it starts with. Another scene hides it, but is offered the same words. */
export function useFindBar(editor: Editor | null) {
  const loadKey = useProject((state) => state.editing?.loadKey);
  const [request, setRequest] = useState<FindRequest | null>(null);

  function open(): void {
    if (!editor || editor.isDestroyed || loadKey === undefined) return;
    const isOpen = request?.loadKey === loadKey;
    const query = (!isOpen && pickedText(editor)) || request?.query || "";
    setRequest({ loadKey, query, isNew: true });
  }

  useWindowKeys("first", (press) => {
    const isFindKey = press.code === "KeyL" || press.code === "KeyF";
    if (!isFindKey || !press.ctrlKey || press.altKey || press.metaKey || press.shiftKey || !editor) return;
    press.preventDefault();
    if (!isInDialog(press)) open();
  });

  return {
    request: request?.loadKey === loadKey ? request : null,
    open,
    tookKeyboard: () => setRequest((latest) => latest && { ...latest, isNew: false }),
    setQuery: (query: string) => setRequest((latest) => latest && { ...latest, query }),
    close: () => setRequest(null),
  };
}

const MAX_LETTERS = 80;

/** What is selected, when it looks like something to search for. */
function pickedText({ state: { doc, selection } }: Editor): string {
  const { from, to } = selection;
  const text = doc.textBetween(from, to, " ", (leaf) => (leaf.type.name === "hardBreak" ? "\n" : ""));
  return text.length <= MAX_LETTERS && !text.includes("\n") ? text : "";
}
