import { definitionText, resolveEntry } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import type { Editor } from "@tiptap/core";
import { useEffect, useEffectEvent, useState } from "react";
import { t } from "../../../i18n/t";
import { createDelay } from "../../../state/project/delay";
import { useController, useProject } from "../../../state/useProject";
import { usePlainWords } from "./usePlainWords";
import "./TermCard.css";

/** Long enough for the pointer to travel from the word to its card. */
const HIDE_DELAY_MS = 250;

interface Hover {
  readonly entryId: string;
  /** The line of the word that the pointer is on. */
  readonly place: DOMRect;
}

/** What a word of the glossary means, while the pointer rests on it. With Ctrl or Cmd, a click on the word opens it there. */
export function TermCard({ editor }: { readonly editor: Editor }) {
  const { openView } = useController().glossary;
  const glossary = useProject((state) => state.glossary);
  usePlainWords(glossary);
  const [hover, setHover] = useState<Hover | null>(null);
  const [hiding] = useState(() => createDelay(() => setHover(null)));

  const onMove = useEffectEvent((event: MouseEvent) => {
    const word = wordAt(event);
    const entryId = word?.getAttribute("data-glossary");
    if (!word || !entryId) return;
    hiding.stop();
    if (entryId !== hover?.entryId || !holds(hover.place, event)) setHover({ entryId, place: lineAt(word, event) });
  });
  const onClick = useEffectEvent((event: MouseEvent) => {
    const entryId = wordAt(event)?.getAttribute("data-glossary");
    if (entryId && (event.ctrlKey || event.metaKey)) openView(entryId);
  });

  useEffect(() => {
    const page = editor.view.dom;
    const life = new AbortController();
    const hear = <Name extends keyof HTMLElementEventMap>(
      name: Name,
      act: (event: HTMLElementEventMap[Name]) => void,
    ) => page.addEventListener(name, act, { signal: life.signal });
    hear("mousemove", (event) => onMove(event)); // not «mouseover»: text that is typed passes under a pointer at rest
    hear("mouseout", (event) => wordAt(event) && hiding.start(HIDE_DELAY_MS));
    hear("click", (event) => onClick(event));
    hear("keydown", () => setHover(null)); // whoever writes wants to see the lines below
    return () => {
      life.abort();
      hiding.stop();
      setHover(null);
    };
  }, [editor, hiding]);

  const entry = hover && resolveEntry(glossary, hover.entryId);
  if (!entry) return null;
  const { left, top, width, height } = hover.place;
  return (
    <span className="mlv-anchor">
      <span className="mlv-term-place" style={{ left, top, width, height }} />
      <div
        role="tooltip"
        className="mlv-floating mlv-floating--anchored mlv-term-card"
        onMouseEnter={hiding.stop}
        onMouseLeave={() => hiding.start(HIDE_DELAY_MS)}
      >
        <p className="mlv-own">{entry.term}</p>
        {entry.category && <p className="mlv-small">{entry.category}</p>}
        <p className="mlv-own">{definitionText(entry.definition) || t("glossary.card.undefined")}</p>
        <Button kind="link" onClick={() => openView(entry.id)}>
          {t("glossary.card.open")}
        </Button>
      </div>
    </span>
  );
}

function wordAt({ target }: MouseEvent): Element | null {
  return target instanceof Element ? target.closest("[data-glossary]") : null;
}

/** A word may go on in the next line. */
function lineAt(word: Element, pointer: MouseEvent): DOMRect {
  return [...word.getClientRects()].find((line) => holds(line, pointer)) ?? word.getBoundingClientRect();
}

function holds({ top, bottom }: DOMRect, { clientY }: MouseEvent): boolean {
  return clientY >= top && clientY <= bottom;
}
