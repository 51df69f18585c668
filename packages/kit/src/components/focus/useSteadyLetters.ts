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
 * An "é" is two presses. The engine forgets the first one when the keyboard comes to another text between them, and for a moment
 * after that: the letter comes alone, and an accent that shows already stays where it is, with the rest of the sentence around it.
 * So each text is watched until an accented letter has come whole after that. All others are left to the engine.
 */
export function useSteadyLetters(): void {
  useEffect(() => {
    const listening = new AbortController();
    const first = { capture: true, signal: listening.signal };
    /** It waits for its letter: in the text, as an input method shows it, or unseen. */
    let accent = "";
    let isInText = false;
    /** When it was pressed unseen. On a busy computer an input method tells of it before the letter that it follows. */
    let pressedAt = 0;
    let isWatched = false;
    /** Only with a picture the engine tells where the keyboard is, and on a busy computer that comes some letters later. */
    let isTold = false;
    let picture = 0;

    const onFocusIn = () => {
      isWatched = true;
      isTold = false;
      cancelAnimationFrame(picture);
      // The first call comes before its picture is drawn.
      picture = requestAnimationFrame(() => {
        picture = requestAnimationFrame(() => {
          isTold = true;
        });
      });
    };
    const onWholeLetter = () => {
      if (isTold) isWatched = false;
    };
    const onKeyDown = (press: KeyboardEvent) => {
      const { key, code, shiftKey, timeStamp } = press;
      // What an input method takes it calls "Process". These two take the accent back.
      if (key === "Process" && (code === "Backspace" || code === "Escape")) accent = "";
      if (key.length === 1 && !isInText && timeStamp < pressedAt) accent = ""; // else «cayó» becomes «caýó»
      if (key === "Process" || key.length === 1 || press.ctrlKey || press.altKey || press.getModifierState(key)) return;
      if (isInText && isWatched && key !== "Dead") write(accent);
      if (isInText) return;
      // Nobody tells which one it is. On the keyboards for Spanish these two share a key.
      accent = key !== "Dead" ? "" : shiftKey ? "¨" : "´";
      pressedAt = timeStamp;
    };
    const onComposition = ({ type, data, isTrusted }: CompositionEvent) => {
      if (!isTrusted) return;
      isInText = type === "compositionupdate" && ACCENTS.has(data);
      if (!data) return; // taken out of the text, and not by the author
      accent = ACCENTS.has(data) ? data : "";
      if (!accent) onWholeLetter();
    };
    const onBeforeInput = (press: InputEvent) => {
      const { inputType, data } = press;
      if (!accent || inputType !== "insertText" || !data) return;
      const isWhole = data.normalize("NFD") !== data;
      if (isWatched && (isInText || !isWhole)) {
        press.preventDefault();
        press.stopImmediatePropagation();
        const joined = `${data}${ACCENTS.get(accent)}`.normalize("NFC");
        const apart = isInText && !isWhole ? accent + data : data; // as "´5"
        write(joined.length === 1 ? joined : apart);
      } else if (isWhole) onWholeLetter();
      accent = "";
    };
    /** As if the author had typed it, in place of an accent that stands there. */
    const write = (text: string) => {
      const selection = getSelection();
      if (`${selection}` === "" && letterBeforeCaret() === accent) selection?.modify("extend", "backward", "character");
      if (isInText) {
        const end = new CompositionEvent("compositionend", { bubbles: true, data: text });
        document.activeElement?.dispatchEvent(end); // the engine would never tell
      }
      accent = "";
      isInText = false;
      document.execCommand("insertText", false, text);
    };
    window.addEventListener("focusin", onFocusIn, first);
    window.addEventListener("keydown", onKeyDown, first);
    window.addEventListener("compositionupdate", onComposition, first);
    window.addEventListener("compositionend", onComposition, first);
    window.addEventListener("beforeinput", onBeforeInput, first);
    return () => {
      listening.abort();
      cancelAnimationFrame(picture);
    };
  }, []);
}

function letterBeforeCaret(): string | undefined {
  const box = document.activeElement;
  if (box instanceof HTMLInputElement || box instanceof HTMLTextAreaElement)
    return box.value[(box.selectionEnd ?? 0) - 1];
  const { focusNode, focusOffset = 0 } = getSelection() ?? {};
  return focusNode instanceof Text ? focusNode.data[focusOffset - 1] : undefined;
}
