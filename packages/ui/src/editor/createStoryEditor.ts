import type { SceneContent } from "@marlevo/core";
import { blockIdOf, type LiveEdit, parseBlockId, type StoryCaret } from "@marlevo/layout-engine";
import type { StoryEditor, StoryRange, TextMark, WritingPlace } from "@marlevo/layout-ui";
import type { Editor } from "@tiptap/core";
import { redoDepth, undoDepth } from "@tiptap/pm/history";
import type { ResolvedPos } from "@tiptap/pm/model";
import { TextSelection } from "@tiptap/pm/state";
import { flushSync } from "react-dom";
import { t } from "../i18n/t";
import type { CaretReader, TextReader } from "../state/projectController";
import { caretSpotOf, posOfSpot, spotOf } from "./caretSpot";
import { createTextEditor } from "./createTextEditor";
import { contentOfDoc, wordsOf } from "./docText";
import { editorExtensions } from "./editorExtensions";
import { KeptBlankLines } from "./keptBlankLines";
import { engineCaret } from "./knownCaret";
import { characterStyleAt, layoutStyleAt, setCharacterStyle, setLayoutStyle } from "./layoutStyles";
import { OwnPageLines } from "./ownPageLines";
import { TextEnds } from "./textEnds";
import { typeText } from "./typeText";

interface StoryText {
  readonly nodeId: string;
  /** As `readScene` gave it. */
  readonly content: SceneContent;
  readonly start: StoryRange;
  readonly isLocked: () => boolean;
  /** At every change, as from any editor of a scene. */
  readonly onChange: (read: TextReader, words: number, readCaret: CaretReader) => void;
  /** Whatever changed since the last time, soon enough for the next frame. */
  readonly onWrite: (edit: LiveEdit) => void;
  readonly onPlace: (place: WritingPlace | null) => void;
}

const MARKS: readonly TextMark[] = ["bold", "italic", "underline"];

/** A scene in an editor that nobody sees, for the pages that show it. */
export function createStoryEditor(holder: HTMLElement, story: StoryText) {
  const { nodeId, onWrite, onPlace } = story;
  const editor = createTextEditor(holder, story.content, {
    extensions: [...editorExtensions(), TextEnds, KeptBlankLines, OwnPageLines],
    isLocked: story.isLocked,
    attributes: { class: "mlv-story-editor", "aria-label": t("layoutScreen.storyEditorLabel"), spellcheck: "false" },
    props: { handleScrollToSelection: () => true }, // the pages do it
  });
  const { view } = editor;
  const opened = editor.state.doc;
  let shown: typeof view.state | null = null;
  let frame = 0;

  function show(): void {
    const { doc, selection } = view.state;
    const isWritten = doc !== shown?.doc;
    shown = view.state;
    if (isWritten) {
      onWrite({ nodeId, nodes: contentOfDoc(doc).content, keepEmpty: selection.$head.index(0) });
    }
    onPlace(placeIn(editor, nodeId));
  }

  function select(anchor: StoryCaret, caret: StoryCaret): void {
    const [start, end] = [anchor, caret].map(({ blockId, offset, around }) => {
      const place = parseBlockId(blockId);
      return place?.nodeId === nodeId ? posOfSpot(editor, { block: place.index, offset, ...around }) : null;
    });
    if (typeof start !== "number" || typeof end !== "number") return; // another scene is about to take this one's place
    const { doc, tr } = editor.state;
    view.dispatch(tr.setSelection(TextSelection.between(doc.resolve(start), doc.resolve(end))));
    view.focus();
  }

  editor.on("update", () => {
    const { state } = editor;
    story.onChange(
      () => contentOfDoc(state.doc),
      wordsOf(editor),
      () => caretSpotOf({ state }),
    );
  });
  /** Once at a key, while the frame that will paint it is still to come, and whatever follows before that with the frame. */
  function showSoon(): void {
    if (frame) return;
    queueMicrotask(catchUp);
    frame = requestAnimationFrame(() => {
      frame = 0;
      catchUp();
    });
  }

  function catchUp(): void {
    if (view.state !== shown) flushSync(show);
  }

  editor.on("transaction", showSoon);
  select(story.start.anchor, story.start.caret);
  show();

  const commands = {
    type: (...typed) => typeText(view, ...typed),
    place() {
      takeCaret(editor);
      catchUp();
      return placeIn(editor, nodeId);
    },
    select,
    canUndo: () => undoDepth(editor.state) > 0 || !editor.state.doc.eq(opened), // the oldest steps are forgotten
    canRedo: () => redoDepth(editor.state) > 0,
    undo: () => keepFocus(() => editor.commands.undo()),
    redo: () => keepFocus(() => editor.commands.redo()),
    toggle: (mark) => keepFocus(() => editor.commands.toggleMark(mark)),
    setStyle: (styleId) => keepFocus(() => setLayoutStyle(editor, styleId)),
    setCharacterStyle: (styleId) => keepFocus(() => setCharacterStyle(editor, styleId)),
  } satisfies Omit<StoryEditor, "restore" | "save"> & { readonly type: (text: string, caret?: number) => void };

  /** A list in the toolbar has taken the keyboard. */
  function keepFocus(act: () => void): void {
    act();
    view.focus();
  }

  return {
    commands,
    destroy() {
      cancelAnimationFrame(frame);
      if (view.state !== shown) show();
      editor.destroy();
    },
  };
}

/** Quick arrow keys move the engine's caret before the editor hears of it. */
function takeCaret({ state: { selection, tr }, view }: Editor): void {
  const caret = selection instanceof TextSelection && engineCaret(view);
  if (caret && !caret.eq(selection)) view.dispatch(tr.setSelection(caret));
}

function placeIn(editor: Editor, nodeId: string): WritingPlace | null {
  const { $anchor, $head } = editor.state.selection;
  // Where all is selected or a scene break is, the text at its edges counts.
  const inText = TextSelection.between($anchor, $head);
  const [anchor, caret] = [caretAt(nodeId, inText.$anchor), caretAt(nodeId, inText.$head)];
  if (!anchor || !caret) return null;
  return {
    anchor,
    caret,
    marks: MARKS.filter((mark) => editor.isActive(mark)),
    styleId: layoutStyleAt(editor),
    characterId: characterStyleAt(editor),
  };
}

function caretAt(nodeId: string, $position: ResolvedPos): StoryCaret | null {
  const spot = spotOf($position);
  if (!spot) return null;
  const { block, offset, before = "", after = "" } = spot;
  const blockId = blockIdOf({ nodeId, index: block });
  return { blockId, offset: offset as StoryCaret["offset"], around: { before, after } };
}
