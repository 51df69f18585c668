import { closeOnEscape, PROSE_WAITS_MS, useDraft } from "@marlevo/kit";
import type { FrameView } from "@marlevo/layout-engine";
import { useRef } from "react";
import { mmBox } from "../pages/mmBox";
import { PX_PER_MM } from "../pages/pxPerMm";
import { useLabels } from "../workspace/labels";
import "./FrameText.css";

interface FrameTextProps {
  readonly view: FrameView;
  /** Again and again while the author writes. Only the first time is a step of its own. */
  readonly onSave: (text: string, heightMm: number, history: true | "part") => void;
  readonly onClose: () => void;
}

/** A frame's own text while it is written, in the place and the letters in which it will stand. The frame grows with it. */
export function FrameText({ view, onSave, onClose }: FrameTextProps) {
  const { toolText } = useLabels();
  const { content } = view;
  const height = useRef(view.height);
  const isSaved = useRef(false);
  const draft = useDraft<HTMLTextAreaElement>(
    content.kind === "text" ? content.text : "",
    (text) => {
      onSave(text, height.current, isSaved.current ? "part" : true);
      isSaved.current = true;
    },
    PROSE_WAITS_MS,
  );
  if (content.kind !== "text") return null;
  return (
    <textarea
      {...draft}
      className="mlv-frame-text mlv-page-text"
      aria-label={toolText}
      style={{ ...content.css, ...mmBox(view), height: "auto", minHeight: `${view.height}mm` }}
      // biome-ignore lint/a11y/noAutofocus: the author has just asked to write here
      autoFocus
      onInput={({ currentTarget }) => {
        const grown = Number.parseFloat(getComputedStyle(currentTarget).height) / PX_PER_MM;
        height.current = Math.max(view.height, Math.ceil(grown * 10) / 10);
      }}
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
