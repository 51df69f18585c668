export interface FocusHolder {
  /** Hands the keyboard over again. False when the holder can no longer take it. */
  readonly takeBack: () => boolean;
}

/** Remembers who has the keyboard, and in a text editor also where the caret stands. */
export function rememberFocus(): FocusHolder {
  const element = document.activeElement;
  const selection = document.getSelection();
  // A live range follows the text if it changes meanwhile.
  const caret = isEditor(element) && selection?.rangeCount ? selection.getRangeAt(0) : null;

  return {
    takeBack() {
      if (!(element instanceof HTMLElement) || element === document.body || !element.isConnected) return false;
      element.focus({ preventScroll: true });
      // The engine puts an editor's caret at the start of the text; the editor would take that for the author's wish.
      if (caret && element.contains(caret.commonAncestorContainer)) {
        selection?.removeAllRanges();
        selection?.addRange(caret);
      }
      return document.activeElement === element;
    },
  };
}

function isEditor(element: Element | null): boolean {
  return element instanceof HTMLElement && element.isContentEditable;
}
