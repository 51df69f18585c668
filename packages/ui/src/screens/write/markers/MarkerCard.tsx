import { closeOnEscape, isPlainEscape, useTopmost, useWindowKeys } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { type CSSProperties, type ReactNode, useEffect, useState } from "react";
import { nextMarkerCoords } from "../../../editor/markers";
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

/** A small card under a marker of the text. It stays where it opened while the text scrolls or changes behind it, but goes along with a page that gets another width. */
export function MarkerCard({ label, editor, attribute, id, onClose, children }: MarkerCardProps) {
  const place = usePlaceUnder(editor, `[${attribute}="${CSS.escape(id)}"]`);
  // Left open it may lie on the next lines, and whoever writes them need not go back into it.
  useWindowKeys("last", (press) => {
    if (isPlainEscape(press) && editor.view.dom.contains(press.target as Node)) onClose();
  });
  return (
    <div className="mlv-marker-place" style={{ ...place, ...useTopmost() }}>
      <div role="dialog" aria-label={label} className="mlv-floating mlv-marker-card" onKeyDown={closeOnEscape(onClose)}>
        {children}
      </div>
    </div>
  );
}

function usePlaceUnder(editor: Editor, selector: string): CSSProperties {
  const [place, setPlace] = useState(() => placeUnder(editor, selector));
  useEffect(() => {
    const text = editor.view.dom;
    let width = text.clientWidth;
    const observer = new ResizeObserver(() => {
      if (text.clientWidth === width || editor.isDestroyed) return;
      width = text.clientWidth;
      setPlace(placeUnder(editor, selector));
    });
    observer.observe(text);
    return () => observer.disconnect();
  }, [editor, selector]);
  return place;
}

/** Without its marker in the text the card opens at the caret, where it is about to be pinned or can be again. */
function placeUnder(editor: Editor, selector: string): CSSProperties {
  const marker = editor.view.dom.querySelector(selector);
  const { left, bottom } = marker?.getBoundingClientRect() ?? nextMarkerCoords(editor);
  const letterPx = marker ? Number.parseFloat(getComputedStyle(marker).fontSize) : 0;
  return { "--left": `${left}px`, "--top": `${Math.max(0, bottom + 0.6 * letterPx + 4)}px` }; // it sits high, and its line stays in sight
}
