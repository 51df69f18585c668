import { closeOnEscape } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { type CSSProperties, type ReactNode, useState } from "react";
import "./MarkerCard.css";
import type { MarkerAttribute } from "./useMarkerActions";

export interface MarkerCardProps {
  readonly label: string;
  readonly editor: Editor;
  readonly attribute: MarkerAttribute;
  readonly id: string;
  readonly onClose: () => void;
  readonly children: ReactNode;
}

/** A small card under a marker of the text. It stays where it opened, while the text scrolls or changes behind it. */
export function MarkerCard({ label, editor, attribute, id, onClose, children }: MarkerCardProps) {
  const [place] = useState(() => placeUnder(editor, `[${attribute}="${CSS.escape(id)}"]`));
  return (
    <div className="mlv-marker-place" style={place}>
      <div role="dialog" aria-label={label} className="mlv-floating mlv-marker-card" onKeyDown={closeOnEscape(onClose)}>
        {children}
      </div>
    </div>
  );
}

/** Without its marker in the text the card opens at the caret, where it can be pinned again. */
function placeUnder({ view, state }: Editor, selector: string): CSSProperties {
  const marker = view.dom.querySelector(selector);
  const { left, bottom } = marker?.getBoundingClientRect() ?? view.coordsAtPos(state.selection.head);
  const letterPx = marker ? Number.parseFloat(getComputedStyle(marker).fontSize) : 0;
  return { "--left": `${left}px`, "--top": `${bottom + 0.6 * letterPx + 4}px` }; // it sits high, and its line stays in sight
}
