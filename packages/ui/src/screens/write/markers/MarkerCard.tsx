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
  const [place] = useState(() => placeUnder(editor.view.dom.querySelector(`[${attribute}="${CSS.escape(id)}"]`)));
  return (
    <div className="mlv-marker-place" style={place}>
      <div role="dialog" aria-label={label} className="mlv-floating mlv-marker-card" onKeyDown={closeOnEscape(onClose)}>
        {children}
      </div>
    </div>
  );
}

/** A marker that is not in the open text leaves the card in the corner. */
function placeUnder(marker: Element | null): CSSProperties {
  if (!marker) return { "--left": "120px", "--top": "120px" };
  const { left, bottom } = marker.getBoundingClientRect();
  const letterPx = Number.parseFloat(getComputedStyle(marker).fontSize);
  return { "--left": `${left}px`, "--top": `${bottom + 0.6 * letterPx + 4}px` }; // it sits high, and its line stays in sight
}
