import { type ChangeEvent, useEffect, useEffectEvent, useLayoutEffect, useReducer, useRef, useState } from "react";
import { holdText } from "./heldTexts";
import { useKept } from "./useKept";

/** For a box in which one writes on for minutes: a power cut costs no more of it than of a scene. */
export const PROSE_WAITS_MS = 900;

/**
 * A box for a text that is stored elsewhere. It shows the stored text until the author types, and only what was typed is saved:
 * when the box is left or goes away, when the author looks into another window, and with `within` also while they type on, so
 * many milliseconds after the first letter. What only counts when it is "whole", as half a number is another one, waits until
 * the box is left. `save` is also told the stored text that the author has changed: another computer may have written since.
 * The key of its component names whose text it is, or what was typed for one thing would be saved to the next.
 */
export function useDraft<Box extends HTMLInputElement | HTMLTextAreaElement>(
  stored: string,
  save: (text: string, before: string) => void,
  within?: number | "whole",
) {
  const [typed, setTyped] = useState<string | null>(null);
  const saved = useRef<string | null>(null);
  const before = useRef(stored);
  const isTidied = useRef(false);
  const [saves, countSave] = useReducer((count: number) => count + 1, 0);
  const caret = useRef<number | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout> | undefined>(undefined);
  const release = useRef<(() => void) | null>(null);

  function handIn(): void {
    clearTimeout(timer.current);
    timer.current = undefined;
    release.current?.();
    release.current = null;
    if (typed === null || typed === saved.current) return;
    saved.current = typed;
    isTidied.current = stored === before.current;
    countSave(); // drawn together with what becomes of the text
    save(typed, before.current);
  }

  const handInLatest = useEffectEvent(handIn);
  useEffect(() => {
    if (typed === null || typed === saved.current) return;
    release.current ??= holdText();
    if (typeof within === "number") timer.current ??= setTimeout(() => handInLatest(), within);
  }, [typed, within]);

  /**
   * Whoever stores a text may tidy it, so what stands there right after a save is the author's, unless others had written in it.
   * They may also write while the author rests with the caret here: what comes next is typed into that text.
   */
  const followStored = useEffectEvent(() => {
    const isOwn = isTidied.current || stored === saved.current;
    isTidied.current = false;
    if (typed === null || saved.current === null) return;
    if (isOwn) before.current = stored;
    else if (typed === saved.current) show(stored);
  });
  /** Whoever writes on does so behind the same words, and behind the space that was typed for the next one. */
  function show(other: string): void {
    const box = kept.ref.current;
    const [words = "", typedSpace = ""] = typed?.slice(0, box?.selectionStart ?? 0).split(/(\s*)$/) ?? [];
    const known = words.slice(-KNOWN_BY);
    const space = other.includes(known) ? typedSpace : "";
    const place = other.includes(known) ? other.indexOf(known) + known.length : partingOf(words, other);
    if (box && box === document.activeElement) caret.current = place + space.length;
    saved.current = space ? other.slice(0, place) + space + other.slice(place) : null;
    setTyped(saved.current);
    before.current = other;
  }

  /** Twice when the box goes away in the moment in which it is left. */
  function leave(): void {
    handIn();
    setTyped(null);
  }

  const kept = useKept<Box>(leave, within === "whole" ? undefined : handIn);
  useLayoutEffect(() => {
    if (caret.current !== null) kept.ref.current?.setSelectionRange(caret.current, caret.current);
    caret.current = null;
  });
  // In the same moment, or the next key could still be typed into the text before. The caret follows once that is drawn.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a save and another stored text are reasons
  useLayoutEffect(() => followStored(), [stored, saves]);
  return {
    ...kept,
    value: typed ?? stored,
    onChange(event: ChangeEvent<Box>) {
      if (typed === null) [before.current, saved.current] = [stored, null];
      setTyped(event.currentTarget.value);
    },
  };
}

const KNOWN_BY = 20;

/** Where two texts that begin alike go apart. */
function partingOf(text: string, other: string): number {
  const place = text.split("").findIndex((letter, i) => letter !== other[i]);
  return place < 0 ? text.length : place;
}
