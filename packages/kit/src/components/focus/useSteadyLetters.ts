import { useEffect } from "react";

/** As they stand alone, and as they join a letter. */
const ACCENTS = new Map([
  ["´", "\u0301"],
  ["`", "\u0300"],
  ["¨", "\u0308"],
  ["^", "\u0302"],
  ["~", "\u0303"],
]);

/**
 * An "é" is two presses. When another text gets the keyboard between them, the engine forgets the first one: the letter comes
 * alone, and the next accent goes on where this one was left, with the rest of the sentence behind it.
 */
export function useSteadyLetters(): void {
  useEffect(() => {
    const listening = new AbortController();
    const first = { capture: true, signal: listening.signal };
    /** By key, as last seen: a text that has only just got the keyboard may hear of an accent, but not which one it is. */
    const known = new Map<string, string>();
    let key = "";
    /** It waits for its letter, in the text or unseen. */
    let accent = "";
    let isInText = false;

    const onKeyDown = (press: KeyboardEvent) => {
      if (press.getModifierState(press.key)) return; // for a capital letter
      key = `${press.code} ${press.shiftKey}`;
      if (press.key === "Process" || (press.key.length === 1 && !press.ctrlKey)) return;
      if (isInText) write(accent);
      accent = (press.key === "Dead" && known.get(key)) || "";
    };
    const onComposition = ({ type, data }: CompositionEvent) => {
      isInText = type === "compositionupdate" && ACCENTS.has(data);
      accent = isInText ? data : "";
      if (isInText) known.set(key, accent);
    };
    const onBeforeInput = (press: InputEvent) => {
      if (!accent || press.inputType !== "insertText" || !press.data) return;
      press.preventDefault();
      press.stopImmediatePropagation();
      const whole = `${press.data}${ACCENTS.get(accent)}`.normalize("NFC");
      const apart = (isInText ? accent : "") + press.data; // as "´5", or an "é" that came whole
      write(whole.length === 1 ? whole : apart);
    };
    /** As if the author had typed it, in place of an accent that stands there. */
    const write = (letter: string) => {
      accent = "";
      if (isInText) {
        getSelection()?.modify("extend", "backward", "character");
        const end = new CompositionEvent("compositionend", { bubbles: true, data: letter });
        document.activeElement?.dispatchEvent(end); // the engine would never tell
      }
      document.execCommand("insertText", false, letter);
    };
    window.addEventListener("keydown", onKeyDown, first);
    window.addEventListener("compositionupdate", onComposition, first);
    window.addEventListener("compositionend", onComposition, first);
    window.addEventListener("beforeinput", onBeforeInput, first);
    return () => listening.abort();
  }, []);
}
