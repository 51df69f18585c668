import { type FollowedField, followField } from "./followField";
import { indexOf, placeOf, readRuns, type TextRun, toRange, wordsIn } from "./textRuns";

/** Answers with those of the words that are misspelt. */
export type FindMisspelled = (words: readonly string[]) => Promise<readonly string[]>;

const NAME = "marlevo-spelling";

/** The text is looked at this long after a change, so never while the change itself is being drawn. */
const PAUSE_MS = 150;
const PAUSE_AFTER_FAILURE_MS = 30_000;

/** A paragraph of fifty pages, as a careless import leaves it, would hold up typing at every look. */
const LONGEST_RUN = 100_000;

/**
 * Underlines the misspelt words of every editable text in view. The text's own elements stay as they are.
 * Gives back a function that forgets every answer, for when the dictionary has changed.
 */
export function underlineMistakes(findMisspelled: FindMisspelled): () => void {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(
    `::highlight(${NAME}) { text-decoration: underline wavy 1px var(--mlv-spelling); text-underline-offset: 0.15em }`,
  );
  document.adoptedStyleSheets.push(sheet);
  const followedField = followField(sheet);
  const marks = new Highlight();
  let isMistake = new Map<string, boolean>();
  let isLookComing = false;
  let isAsking = false;
  let hasTyped = false;
  let wordBeingTyped = "";

  function lookSoon(): void {
    if (isLookComing) return;
    isLookComing = true;
    void scheduler.postTask(look, { priority: "background", delay: PAUSE_MS });
  }

  function look(): void {
    isLookComing = false;
    const mistakes: StaticRangeInit[] = [];
    const unknown = new Set<string>();
    let wordAtCaret = "";
    for (const { run, caret } of [...editableTexts(), ...textOf(followedField())]) {
      for (const word of wordsIn(run.text)) {
        if (word.start <= caret && caret <= word.end) {
          wordAtCaret = word.text;
          if (hasTyped) wordBeingTyped = word.text;
          if (wordBeingTyped === word.text) continue;
        }
        const answer = isMistake.get(word.text);
        if (answer === undefined) unknown.add(word.text);
        else if (answer) mistakes.push(placeOf(run, word));
      }
    }
    if (wordAtCaret !== wordBeingTyped) wordBeingTyped = "";
    hasTyped = false;
    show(marks, mistakes);
    if (unknown.size > 0 && !isAsking) void ask([...unknown]);
  }

  /** The answer only adds to what is known; the next look reads the text anew, whatever has happened to it. */
  async function ask(words: readonly string[]): Promise<void> {
    const answers = isMistake;
    isAsking = true;
    try {
      const misspelled = new Set(await findMisspelled(words));
      for (const word of words) answers.set(word, misspelled.has(word));
    } catch (error) {
      console.error("Spelling can't be checked", error);
      await new Promise((resolve) => setTimeout(resolve, PAUSE_AFTER_FAILURE_MS));
    }
    isAsking = false;
    look();
  }

  CSS.highlights.set(NAME, marks);
  new MutationObserver(lookSoon).observe(document, { subtree: true, childList: true, characterData: true });
  for (const event of ["selectionchange", "scroll", "focusin", "focusout"]) {
    document.addEventListener(event, lookSoon, { capture: true, passive: true });
  }
  window.addEventListener("resize", lookSoon);
  document.addEventListener("input", () => (hasTyped = true), true);

  return () => {
    isMistake = new Map();
    lookSoon();
  };
}

interface SeenText {
  readonly run: TextRun;
  /** -1: elsewhere. */
  readonly caret: number;
}

/** A screen more above and below, so that scrolling finds the lines already drawn. */
function editableTexts(): SeenText[] {
  const selection = getSelection();
  const caret = selection?.isCollapsed && document.activeElement?.contains(selection.focusNode) ? selection : null;
  return [...document.querySelectorAll<HTMLElement>("[contenteditable]")]
    .filter((text) => text.isContentEditable && text.spellcheck && text.checkVisibility())
    .filter((text) => !text.parentElement?.isContentEditable)
    .flatMap((text) => readRuns(text, -innerHeight, 2 * innerHeight))
    .filter((run) => run.text.length < LONGEST_RUN)
    .map((run) => ({ run, caret: caret?.focusNode ? indexOf(run, caret.focusNode, caret.focusOffset) : -1 }));
}

function textOf(followed: FollowedField | null): SeenText[] {
  if (!followed) return [];
  const { field, copy } = followed;
  const caret = field.selectionStart === field.selectionEnd ? (field.selectionStart ?? -1) : -1;
  return [{ run: { text: copy.data, pieces: [{ node: copy, start: 0 }] }, caret }];
}

/** Ranges move along with the text, so most of the time they already lie where they should. */
function show(marks: Highlight, mistakes: readonly StaticRangeInit[]): void {
  const shown = [...marks];
  if (shown.length === mistakes.length && shown.every((range, i) => liesAt(range, mistakes[i]))) return;
  marks.clear();
  for (const place of mistakes) marks.add(toRange(place));
}

function liesAt(range: AbstractRange, place: StaticRangeInit | undefined): boolean {
  return (
    range.startContainer === place?.startContainer &&
    range.startOffset === place.startOffset &&
    range.endContainer === place.endContainer &&
    range.endOffset === place.endOffset
  );
}
