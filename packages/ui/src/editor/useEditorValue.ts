import type { Editor } from "@tiptap/core";
import { useCallback, useSyncExternalStore } from "react";

/**
 * Something that follows from an editor's text or selection, read anew after each change.
 * The component is drawn again only when the value is another one, so read what is there already instead of building it.
 */
export function useEditorValue<MaybeEditor extends Editor | null, Value>(
  editor: MaybeEditor,
  read: (editor: MaybeEditor) => Value,
): Value {
  const subscribe = useCallback(
    (changed: () => void) => {
      editor?.on("transaction", changed);
      return () => void editor?.off("transaction", changed);
    },
    [editor],
  );
  return useSyncExternalStore(subscribe, () => read(editor));
}
