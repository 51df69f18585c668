import type { KeyboardEvent, ReactNode } from "react";
import "./writing.css";
import type { StoryEditorProps } from "./storyEditor";
import type { Writing } from "./useWriting";

interface HiddenEditorProps {
  readonly writing: Writing;
  /** Nothing is left in the text that could be taken back. */
  readonly onUndo: () => void;
  readonly render: (props: StoryEditorProps) => ReactNode;
}

/** Holds the keyboard while the author writes on the pages. Keys that follow lines never reach the editor. */
export function HiddenEditor({ writing: { editor, editorProps, onKeyDown }, onUndo, render }: HiddenEditorProps) {
  return (
    editorProps && (
      <div
        className="mlv-hidden-editor"
        onKeyDownCapture={(press) => {
          if (isUndo(press) && editor && !editor.canUndo()) onUndo();
          else onKeyDown(press);
        }}
      >
        {render(editorProps)}
      </div>
    )
  );
}

function isUndo({ key, ctrlKey, metaKey, shiftKey, altKey }: KeyboardEvent): boolean {
  return key.toLowerCase() === "z" && (ctrlKey || metaKey) && !shiftKey && !altKey;
}
