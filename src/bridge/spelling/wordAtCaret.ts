/*
 * Finds the word at the caret in the focused field or editable text and hands it back with a way
 * to replace it. Both paths share one rule for choosing the word. Each remembers where the word
 * lay and compares the text there again before replacing, since a correction may come much later.
 */
import { isTextField, type TextField } from "./textField";
import { blockAround, indexOf, placeOf, readRuns, toRange, type Word, wordsIn } from "./textRuns";

/** The word that the caret stands in, or the one that is selected alone. */
export interface WordAtCaret {
  readonly text: string;
  /** As if the author had typed it, so one undo takes it back. */
  replace(correction: string): void;
}

export function wordAtCaret(): WordAtCaret | null {
  const active = document.activeElement;
  if (!(active instanceof HTMLElement && active.spellcheck)) return null;
  if (isTextField(active)) return wordInField(active);
  return active.isContentEditable ? wordInText() : null;
}

function wordInField(field: TextField): WordAtCaret | null {
  // Without a selection both ends become -1, which matches no word.
  const word = wordAround(field.value, field.selectionStart ?? -1, field.selectionEnd ?? -1);
  return (
    word && {
      text: word.text,
      replace(correction) {
        if (field.value.slice(word.start, word.end) !== word.text) return;
        field.setSelectionRange(word.start, word.end);
        document.execCommand("insertText", false, correction);
      },
    }
  );
}

function wordInText(): WordAtCaret | null {
  const selection = getSelection();
  const selected = selection?.rangeCount ? selection.getRangeAt(0) : null;
  const block = selected && blockAround(selected.startContainer);
  if (!selected || !block) return null;
  // Reading starts from the block, so a word partly in bold is found whole. In a run without the
  // caret both indexes are -1, and the search goes on.
  for (const run of readRuns(block)) {
    const start = indexOf(run, selected.startContainer, selected.startOffset);
    const word = wordAround(run.text, start, indexOf(run, selected.endContainer, selected.endOffset));
    if (!word) continue;
    // A live range, so it moves along when text before the word changes.
    const place = toRange(placeOf(run, word));
    return {
      text: word.text,
      replace(correction) {
        if (String(place) !== word.text) return; // The text has changed since.
        selection?.setBaseAndExtent(place.startContainer, place.startOffset, place.endContainer, place.endOffset);
        document.execCommand("insertText", false, correction);
      },
    };
  }
  return null;
}

/**
 * A caret at either edge counts as in the word: in "una kasa", 4 and 8 both find "kasa". A
 * selection must match a word's bounds exactly.
 */
function wordAround(text: string, start: number, end: number): Word | null {
  const words = wordsIn(text);
  const found =
    start === end
      ? words.find((word) => word.start <= start && start <= word.end)
      : words.find((word) => word.start === start && word.end === end);
  return found ?? null;
}
