export interface FocusHolder {
  /** Hands the keyboard over again. False when the holder can no longer take it. */
  readonly takeBack: () => boolean;
}

const editors = new WeakMap<Element, () => void>();

/** Names how an editor takes the keyboard: only it knows where its caret stands once its text has changed behind a dialog. */
export function setEditorFocus(editor: Element, focus: () => void): void {
  editors.set(editor, focus);
}

/** Remembers who has the keyboard, and in an editable element also where the caret stands. */
export function rememberFocus(): FocusHolder {
  const element = document.activeElement;
  const selection = document.getSelection();
  // A live range follows the text if it changes meanwhile.
  const caret = isEditable(element) && selection?.rangeCount ? selection.getRangeAt(0) : null;

  return {
    takeBack() {
      if (!(element instanceof HTMLElement) || element === document.body || !element.isConnected) return false;
      const focusEditor = editors.get(element);
      if (focusEditor) focusEditor();
      else focusAt(element, caret);
      return document.activeElement === element;
    },
  };
}

function focusAt(element: HTMLElement, caret: Range | null): void {
  element.focus({ preventScroll: true });
  // The engine puts the caret at the start of the text.
  if (!caret || !element.contains(caret.commonAncestorContainer)) return;
  const selection = document.getSelection();
  selection?.removeAllRanges();
  selection?.addRange(caret);
}

function isEditable(element: Element | null): boolean {
  return element instanceof HTMLElement && element.isContentEditable;
}
