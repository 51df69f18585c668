import { closeOnEscape, useDraft } from "@marlevo/kit";
import type { FrameView } from "@marlevo/layout-engine";
import { mmBox } from "../pages/mmBox";
import { useLabels } from "../workspace/labels";
import "./FrameText.css";

interface FrameTextProps {
  readonly view: FrameView;
  readonly onSave: (text: string) => void;
  readonly onClose: () => void;
}

/** A frame's own text while it is written, in the place and the letters in which it will stand. */
export function FrameText({ view, onSave, onClose }: FrameTextProps) {
  const { toolText } = useLabels();
  const { content } = view;
  const draft = useDraft<HTMLTextAreaElement>(content.kind === "text" ? content.text : "", onSave);
  if (content.kind !== "text") return null;
  return (
    <textarea
      {...draft}
      className="mlv-frame-text mlv-page-text"
      aria-label={toolText}
      style={{ ...content.css, ...mmBox(view) }}
      // biome-ignore lint/a11y/noAutofocus: the author has just asked to write here
      autoFocus
      onBlur={() => {
        draft.onBlur();
        onClose();
      }}
      onKeyDown={closeOnEscape(onClose)}
      onPointerDown={(press) => press.stopPropagation()}
      onDoubleClick={(press) => press.stopPropagation()}
    />
  );
}
