import { Extension } from "@tiptap/core";
import { Plugin, TextSelection, type Transaction } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";

/**
 * At keys such as Home the engine moves the caret by itself, and tells of it only with the next frame. Marks or a note that
 * reach the text before that would put the caret back to where the editor last knew it.
 */
export const KnownCaret = Extension.create({
  name: "knownCaret",
  dispatchTransaction({ transaction, next }) {
    const { view } = this.editor;
    if (transaction.selectionSet || !hasKeyboard(view)) return next(transaction);
    takeOver(view, transaction);
    const wasAtLineEnd = !transaction.docChanged && standsAtLineEnd(view);
    next(transaction);
    if (wasAtLineEnd && !standsAtLineEnd(view)) goToLineEnd();
  },
  addProseMirrorPlugins: () => [new Plugin({ props: { handleKeyDown: trustKeys } })],
});

/** Where the engine has the caret or the selection at this moment. null when it is not in the text. */
export function engineCaret(view: EditorView): TextSelection | null {
  const { anchorNode, anchorOffset, focusNode, focusOffset } = getSelection() ?? {};
  if (!anchorNode || !focusNode || !view.dom.contains(anchorNode) || !view.dom.contains(focusNode)) return null;
  const { doc } = view.state;
  const $anchor = doc.resolve(view.posAtDOM(anchorNode, anchorOffset ?? 0));
  const $head = doc.resolve(view.posAtDOM(focusNode, focusOffset ?? 0));
  const caret = TextSelection.between($anchor, $head);
  return caret instanceof TextSelection ? caret : null;
}

/** What the toolkit leaves out of its types. */
interface Internals {
  /** Not yet while the text is just getting the keyboard. */
  readonly focused: boolean;
  /** When the text got the keyboard; 0 once a key was pressed in it. */
  readonly input: { lastFocus: number };
  readonly domSel: {
    /** The caret when it was last read, and whether it was in the text then. */
    readonly range: EngineRange;
    readonly active: boolean;
    readRange(): EngineRange;
  };
}

interface EngineRange {
  eq(other: EngineRange): boolean;
}

/**
 * When a text gets the keyboard, the engine may put the caret at its start, and the toolkit brings it back. Once a key was
 * pressed there, the author has put it where it is.
 */
function trustKeys(view: EditorView): false {
  (view as unknown as Internals).input.lastFocus = 0;
  placeAnew(view);
  return false;
}

/**
 * Behind a note the engine counts its caret's place in elements. Marks that split the text before it make more of them, and the
 * next letter would land where the old count leads, in the middle of the paragraph.
 */
function placeAnew(view: EditorView): void {
  const caret = getSelection();
  const { anchorNode, anchorOffset = 0, isCollapsed } = caret ?? {};
  if (isCollapsed && anchorNode instanceof Element && view.dom.contains(anchorNode)) {
    caret?.collapse(anchorNode, anchorOffset);
  }
}

function hasKeyboard(view: EditorView): boolean {
  const { focused, domSel } = view as unknown as Internals;
  return focused && domSel.active && view.hasFocus();
}

function takeOver(view: EditorView, transaction: Transaction): void {
  const { input, domSel } = view as unknown as Internals;
  if (input.lastFocus > 0 || domSel.range.eq(domSel.readRange())) return;
  if (!view.state.selection.visible) return; // on or beside a scene break, where the engine has no place of its own for a caret
  const caret = engineCaret(view);
  if (caret) transaction.setSelection(caret.map(transaction.doc, transaction.mapping));
}

/** The end of a wrapped line and the start of the next are one place in the text. Only the engine knows at which the caret is. */
function standsAtLineEnd(view: EditorView): boolean {
  const caret = getSelection();
  if (!caret?.isCollapsed || !caret.focusNode || !view.dom.contains(caret.focusNode) || view.composing) return false;
  const { focusNode, focusOffset } = caret;
  const position = view.posAtDOM(focusNode, focusOffset);
  if (view.coordsAtPos(position, -1).top === view.coordsAtPos(position, 1).top) return false;
  caret.modify("extend", "forward", "lineboundary");
  if (caret.isCollapsed) return true;
  caret.collapse(focusNode, focusOffset);
  return false;
}

/** From the start of the next line. */
function goToLineEnd(): void {
  const caret = getSelection();
  caret?.modify("move", "backward", "character");
  caret?.modify("move", "forward", "lineboundary");
}
