import type { StoryCaret } from "@marlevo/layout-engine";

export type TextMark = "bold" | "italic" | "underline";

/** What is selected in the open scene. */
export interface StoryRange {
  /** Where the selection began. Without one it is the caret. */
  readonly anchor: StoryCaret;
  readonly caret: StoryCaret;
}

/** Where the author is in the open scene, and how the text looks there. */
export interface WritingPlace extends StoryRange {
  readonly marks: readonly TextMark[];
  readonly styleId: string | null;
  readonly characterId: string | null;
}

/** The editor that holds a scene while it is written on the pages. Nobody sees it: the pages show its text and its caret. */
export interface StoryEditor {
  /** Brings the pages up to date with the last key, and tells where it led. null between two blocks. */
  readonly place: () => WritingPlace | null;
  /** Also gives it the keyboard. */
  readonly select: (anchor: StoryCaret, caret: StoryCaret) => void;
  /** false where the text is as it was when it was opened, and nothing is left to take back. */
  readonly canUndo: () => boolean;
  readonly canRedo: () => boolean;
  readonly undo: () => void;
  readonly redo: () => void;
  readonly toggle: (mark: TextMark) => void;
  /** null: the paragraphs look as their kind of text does. */
  readonly setStyle: (styleId: string | null) => void;
  readonly setCharacterStyle: (styleId: string | null) => void;
  /** Brings the text back as it was when it was opened. */
  readonly restore: () => void;
  /** false when it can't be saved, which the author has been told. */
  readonly save: () => Promise<boolean>;
}

/** What whoever keeps the scenes needs to open one for the pages. */
export interface StoryEditorProps {
  readonly sceneId: string;
  /** Where the author begins. Another object at each press that comes before the editor. */
  readonly start: StoryRange;
  /** The scene is still being given the paragraph that the author begins in. What is typed waits for it. */
  readonly isAwaited?: boolean;
  /** null while there is none. */
  readonly onEditor: (editor: StoryEditor | null) => void;
  readonly onPlace: (place: WritingPlace | null) => void;
  /** The scene can't be written in, or another one was opened elsewhere. */
  readonly onClose: () => void;
}
