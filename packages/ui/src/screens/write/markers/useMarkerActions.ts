import type { ContextMenuAnswer, ContextMenuRequest } from "@marlevo/core";
import { keepPress } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useEffect, useEffectEvent } from "react";
import { shortcutLetter } from "../../../state/shortcutLetter";
import { useController } from "../../../state/useProject";

export type MarkerAttribute = "data-note-id" | "data-bookmark-id";

export interface MarkerActions {
  /** The attribute in which a marker on the page carries its id. */
  readonly attribute: MarkerAttribute;
  /** With Alt and Ctrl or Cmd it makes a marker at the caret. */
  readonly letter: string;
  /** The entry of the right-click menu that makes one. */
  readonly menuText: string;
  readonly onMake: (editor: Editor, docId: string, at: number) => void;
  readonly onOpen: (id: string | null) => void;
}

/** How the author makes markers in the open scene, and opens what they stand for. */
export function useMarkerActions(editor: Editor | null, docId: string | null, actions: MarkerActions): void {
  const { registerMenuSource } = useController();

  const offer = useEffectEvent(({ isEditable }: ContextMenuRequest): ContextMenuAnswer | null => {
    if (!isEditable || !editor || editor.isDestroyed || docId === null) return null;
    const at = editor.state.selection.to;
    return { items: [{ id: "make", label: actions.menuText }], run: () => actions.onMake(editor, docId, at) };
  });

  const onClick = useEffectEvent((event: MouseEvent) => {
    const id = markerId(event);
    if (id) actions.onOpen(id);
  });

  const onKeyDown = useEffectEvent((press: KeyboardEvent) => {
    const id = markerId(press);
    if (id && (press.key === "Enter" || press.key === " ")) {
      keepPress(press); // or the text would take it for a new line
      actions.onOpen(id);
    } else if (editor && docId !== null && shortcutLetter(press) === actions.letter) {
      keepPress(press);
      actions.onMake(editor, docId, editor.state.selection.to);
    }
  });

  function markerId({ target }: Event): string | null | undefined {
    return target instanceof Element ? target.closest(`[${actions.attribute}]`)?.getAttribute(actions.attribute) : null;
  }

  // A card left open goes with its text, or in the next one it would take the keyboard, and what is meant for the novel.
  const { onOpen } = actions;
  const shownId = editor && docId;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text is the reason
  useEffect(() => () => onOpen(null), [onOpen, shownId]);

  useEffect(() => {
    if (!editor || editor.isDestroyed) return;
    const page = editor.view.dom;
    const hearClick = (event: MouseEvent) => onClick(event);
    const hearKey = (press: KeyboardEvent) => onKeyDown(press);
    page.addEventListener("click", hearClick);
    page.addEventListener("keydown", hearKey, true);
    const forgetMenu = registerMenuSource((request) => offer(request));
    return () => {
      page.removeEventListener("click", hearClick);
      page.removeEventListener("keydown", hearKey, true);
      forgetMenu();
    };
  }, [editor, registerMenuSource]);
}
