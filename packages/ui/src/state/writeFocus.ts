import type { Editor } from "@tiptap/core";

let writeEditor: Editor | null = null;
let requestedUntil = 0;

/** The write screen keeps its scene editor here, so that whoever sends the author back to the text finds it. */
export function registerWriteEditor(editor: Editor | null): void {
  writeEditor = editor;
}

export function currentWriteEditor(): Editor | null {
  return writeEditor;
}

/** Gives the keyboard to the open scene at its caret, in the middle of the view. false when there is no editor. */
export function focusWriteEditor(): boolean {
  const editor = writeEditor;
  if (!editor || editor.isDestroyed) return false;
  editor.view.focus(); // it neither scrolls nor moves the caret
  requestAnimationFrame(() => centerCaret(editor));
  return true;
}

export function centerCaret(editor: Editor): void {
  if (editor.isDestroyed) return;
  const { node } = editor.view.domAtPos(editor.state.selection.head);
  const element = node instanceof Element ? node : node.parentElement;
  element?.scrollIntoView({ block: "center" });
}

/** Asks the next scene editor that shows to take the keyboard. Nobody wants it any more once the author has gone on to something else. */
export function requestWriteFocus(lifeMs = 2500): void {
  requestedUntil = Date.now() + lifeMs;
}

/** Whether the keyboard is wanted; the answer uses the request up. */
export function takeWriteFocus(): boolean {
  const isRequested = Date.now() < requestedUntil;
  requestedUntil = 0;
  return isRequested;
}
