import type { ReactNode } from "react";
import "./writing.css";
import type { StoryEditorProps } from "./storyEditor";
import type { Writing } from "./useWriting";

interface HiddenEditorProps {
  readonly writing: Writing;
  readonly render: (props: StoryEditorProps) => ReactNode;
}

/** Holds the keyboard while the author writes on the pages. Keys that follow lines never reach the editor. */
export function HiddenEditor({ writing: { editorProps, onKeyDown }, render }: HiddenEditorProps) {
  return (
    editorProps && (
      <div className="mlv-hidden-editor" onKeyDownCapture={onKeyDown}>
        {render(editorProps)}
      </div>
    )
  );
}
