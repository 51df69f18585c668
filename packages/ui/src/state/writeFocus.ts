import { scrollerAround, setKeyboardHome } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { create } from "zustand";

const useRegistered = create<{ readonly editor: Editor | null }>()(() => ({ editor: null }));
let earlyField: HTMLElement | null = null;
let request: FocusRequest | null = null;
/** Who presses only the first one must not hold up everything else. */
const LONGEST_LETTER_MS = 2000;
let letterBegunIn: Element | null = null;

interface FocusRequest {
  readonly until: number;
  /** What had the keyboard then. */
  readonly holder: Element | null;
}

/** The write screen keeps its scene editor here, so that whoever sends the author back to the text finds it. */
export function registerWriteEditor(editor: Editor | null): void {
  useRegistered.setState({ editor });
}

export function currentWriteEditor(): Editor | null {
  return useRegistered.getState().editor;
}

/** The same for what shows or changes something in the open scene. null while no text is on the screen. */
export function useWriteEditor(): Editor | null {
  return useRegistered(({ editor }) => editor);
}

/** As long as a scene is being read, its keyboard is there and not in the text that still shows. null once it has opened. */
export function registerEarlyField(field: HTMLElement | null): void {
  earlyField = field;
}

/** Whether the next letter goes into the open scene, or into the one that is about to open. */
export function isWriting(): boolean {
  return earlyField === document.activeElement || currentWriteEditor()?.view.hasFocus() === true;
}

/** An "ó" is two presses. When the text that has the first one is taken away between them, "´o" is left. */
export async function letterIsWhole(): Promise<void> {
  const until = performance.now() + LONGEST_LETTER_MS;
  while (letterBegunIn?.contains(document.activeElement) && performance.now() < until) {
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
}

function hearLetter({ type, target }: Event): void {
  letterBegunIn = type === "compositionstart" && target instanceof Element ? target : null;
}
for (const type of ["compositionstart", "compositionend"]) globalThis.window?.addEventListener(type, hearLetter, true);

/** Gives the keyboard to the open scene at its caret, in the middle of the view. false when none is open or about to. */
export function focusWriteEditor(): boolean {
  if (earlyField) {
    earlyField.focus({ preventScroll: true });
    return true;
  }
  const editor = currentWriteEditor();
  if (!editor || editor.isDestroyed) return false;
  editor.view.focus(); // it neither scrolls nor moves the caret
  requestAnimationFrame(() => centerCaret(editor));
  return true;
}

setKeyboardHome(() => focusWriteEditor() || focusOutline());

/** While no text is open, the keyboard belongs where one is opened. */
export function focusOutline(): boolean {
  const row = document.querySelector<HTMLElement>("[role='treeitem'][tabindex='0']");
  row?.focus();
  return row !== null;
}

/** Its line and not its paragraph, which may be higher than the view. */
export function centerCaret(editor: Editor): void {
  if (editor.isDestroyed) return;
  const { view, state } = editor;
  const page = scrollerAround(view.dom);
  const line = view.coordsAtPos(state.selection.head);
  const sight = page.getBoundingClientRect();
  page.scrollTop += (line.top + line.bottom - sight.top - sight.bottom) / 2;
}

/**
 * Asks the next scene editor that shows to take the keyboard. After this time it does so only if the author has not gone on to
 * something else: a slow computer may need longer to show a text.
 */
export function requestWriteFocus(lifeMs = 2500): void {
  request = { until: performance.now() + lifeMs, holder: keyboardHolder() };
}

/** Whether the keyboard is wanted; the answer uses the request up. */
export function takeWriteFocus(): boolean {
  const asked = request;
  request = null;
  if (!asked) return false;
  const holder = keyboardHolder();
  return performance.now() < asked.until || holder === null || holder === asked.holder;
}

/** null when nothing on the screen has the keyboard. */
function keyboardHolder(): Element | null {
  const { activeElement = null, body } = globalThis.document ?? {};
  return activeElement === body ? null : activeElement;
}
