import type { ClickedPlace } from "../../shared/shellCalls";
import { afterPage } from "../afterPage";
import type { Link } from "../link";
import { type WordAtCaret, wordAtCaret } from "../spelling/wordAtCaret";
import { createMenu } from "./createMenu";

/** Tells the shell what the author clicked with the right button, and shows the menu that comes back. */
export function watchRightClicks(link: Link): void {
  const showMenu = createMenu();
  let clicked: { x: number; y: number; word: WordAtCaret | null } = { x: 0, y: 0, word: null };

  // The browser has put the caret there already, unless the click fell on a selection.
  afterPage("contextmenu", (event) => {
    const isEditable = isEditableAt(event);
    const word = isEditable ? wordAtCaret() : null;
    clicked = { x: event.clientX, y: belowLine(event), word };
    void link.ask("shell:right-click", {
      x: event.clientX,
      y: event.clientY,
      word: word?.text ?? "",
      isEditable,
      ...selectionAt(event, isEditable),
    });
  });

  link.on("shell:menu", async ({ menu, rows }) => {
    const row = await showMenu(rows, clicked.x, clicked.y);
    if (row !== null) void link.ask("shell:menu-choice", menu, row);
  });
  link.on("shell:correct", ({ word, correction }) => {
    if (clicked.word?.text === word) clicked.word.replace(correction);
  });
}

/** The key for the menu asks for it in the middle of the caret's line, where it would hide the word in question. */
function belowLine({ button, clientY }: MouseEvent): number {
  const selection = button < 0 ? getSelection() : null;
  const lines = selection?.rangeCount ? [...selection.getRangeAt(0).getClientRects()] : [];
  const line = lines.find(({ top, bottom }) => top <= clientY && clientY <= bottom);
  return line ? line.bottom + 4 : clientY;
}

function isEditableAt({ target }: Event): boolean {
  if (target instanceof HTMLTextAreaElement) return !target.readOnly && !target.disabled;
  if (target instanceof HTMLInputElement) return !target.readOnly && !target.disabled && TEXT_INPUTS.test(target.type);
  return target instanceof HTMLElement && target.isContentEditable;
}

const TEXT_INPUTS = /^(text|search|email|url|tel|password|number)$/;

function selectionAt({ target }: Event, isEditable: boolean): Pick<ClickedPlace, "selectionText" | "editFlags"> {
  const isSecret = target instanceof HTMLInputElement && target.type === "password";
  const selectionText = isSecret ? "" : String(getSelection());
  const canCopy = selectionText !== "";
  return {
    selectionText,
    editFlags: { canCut: isEditable && canCopy, canCopy, canPaste: isEditable, canSelectAll: isEditable },
  };
}
