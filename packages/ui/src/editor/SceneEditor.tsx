import type { CaretSpot, SceneContent } from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import { useEffectEvent, useLayoutEffect, useRef } from "react";
import type { CaretReader, TextReader } from "../state/projectController";
import { useController } from "../state/useProject";
import { centerCaret, takeWriteFocus } from "../state/writeFocus";
import { caretSpotOf, placeCaret } from "./caretSpot";
import { createSceneEditor } from "./createSceneEditor";
import { contentOfDoc, selectedWords, wordsOf } from "./docText";
import { fixMenu } from "./language/fixMenu";

export interface SceneEditorProps {
  /** As `readScene` gave it. Read once: another text needs another editor, so the component's key names scene and load. */
  readonly content: SceneContent;
  /** What is written here, when it is not a whole scene. */
  readonly label?: string;
  /** Nothing changes the text for a while. */
  readonly isLocked?: boolean;
  readonly onChange: (read: TextReader, words: number, readCaret: CaretReader) => void;
  /** The editor once it exists, null when it goes. */
  readonly onEditor?: (editor: Editor | null) => void;
  readonly onSelection?: (words: number) => void;
  /** Where the caret starts. */
  readonly restore?: CaretSpot | null;
  readonly onCaret?: (spot: CaretSpot) => void;
}

/** The page on which the author writes a scene. */
export function SceneEditor(props: SceneEditorProps) {
  const page = useRef<HTMLDivElement>(null);
  const { registerMenuSource } = useController();
  const isLocked = useEffectEvent(() => props.isLocked === true);
  const announce = useEffectEvent((editor: Editor | null) => props.onEditor?.(editor));

  const create = useEffectEvent((element: HTMLElement) =>
    createSceneEditor(element, props.content, isLocked, props.label),
  );
  const start = useEffectEvent((editor: Editor) => startAt(editor, props.restore ?? null));
  const tellChange = useEffectEvent((editor: Editor) => {
    const { state } = editor;
    props.onChange(
      () => contentOfDoc(state.doc),
      wordsOf(editor),
      () => caretSpotOf({ state }),
    );
  });
  const tellSelection = useEffectEvent((editor: Editor) => {
    props.onSelection?.(selectedWords(editor));
    const spot = caretSpotOf(editor);
    if (spot) props.onCaret?.(spot);
  });

  useLayoutEffect(() => {
    if (!page.current) return;
    const editor = create(page.current);
    start(editor);
    editor.on("update", () => tellChange(editor));
    // Also where it stays, and the letters behind it go: they would lead to a place like the old one. No "update" comes when
    // words are pasted over the same ones.
    editor.on("transaction", ({ transaction }) => transaction.docChanged && tellSelection(editor));
    editor.on("selectionUpdate", ({ transaction }) => transaction.docChanged || tellSelection(editor));
    const forgetMenu = registerMenuSource((request) => fixMenu(editor, request));
    announce(editor);
    requestIdleCallback(() => editor.isDestroyed || wordsOf(editor)); // or the first key press would count a whole novel
    return () => {
      forgetMenu();
      announce(null);
      editor.destroy();
    };
  }, [registerMenuSource]);

  return <div ref={page} className="mlv-manuscript" />;
}

/** The author goes on where they left off, or at the start when only the keyboard is wanted here. */
function startAt(editor: Editor, spot: CaretSpot | null): void {
  const takesKeyboard = takeWriteFocus();
  if (!spot && !takesKeyboard) return;
  placeCaret(editor, spot);
  if (takesKeyboard) editor.view.focus();
  if (!spot) return;
  centerCaret(editor);
  // Only then is the text around the caret as high as it will be.
  requestAnimationFrame(() => centerCaret(editor));
}
