import type { CaretSpot } from "@marlevo/core";
import { type KeyboardEvent, type RefObject, useLayoutEffect } from "react";
import { useEarlyText } from "../../editor/useEarlyText";
import { t } from "../../i18n/t";
import type { CaretMemory } from "../../state/caretMemory";
import type { ProjectState } from "../../state/projectState";
import { useController, useProject } from "../../state/useProject";
import { useWorkspace } from "../../state/workspace";
import {
  currentWriteEditor,
  focusWriteEditor,
  registerEarlyField,
  requestWriteFocus,
  takeWriteFocus,
} from "../../state/writeFocus";

interface EarlyTextProps {
  readonly field: RefObject<HTMLTextAreaElement | null>;
  readonly carets: CaretMemory;
}

const TAKES_KEYBOARD = ["mousedown", "focus"];
/** Where Ctrl with a key leads, also in a text that nobody has read yet. */
const ENDS = new Map<string, CaretSpot>([
  ["Home", { block: 0, offset: 0 }],
  ["End", { block: Number.MAX_SAFE_INTEGER, offset: 0 }],
]);

/** The scene before stays on the screen until the next one was read. What is typed meanwhile waits here for the next one. */
export function EarlyText({ field, carets }: EarlyTextProps) {
  const { store } = useController();
  const isSheet = useWorkspace((state) => state.sheetView);
  const awaitedId = useProject((state) => awaitedText(state, isSheet));
  useEarlyText(field, awaitedId ?? "");
  useLayoutEffect(() => {
    if (awaitedId === null) return;
    const left = store.getState().editing?.loadKey;
    /** Asked each time: the scene before may get another text, and with it another editor. */
    const isInOldText = (place: EventTarget | null) =>
      place instanceof Node && currentWriteEditor()?.view.dom.contains(place) === true;
    function take(event: Event): void {
      if (!isInOldText(event.target)) return;
      event.preventDefault(); // a press would give the keyboard to the old text after all
      focusWriteEditor();
    }
    registerEarlyField(field.current);
    const isAsked = takeWriteFocus(); // used up in any case, or that other editor would take the keyboard
    if (isAsked || isInOldText(document.activeElement)) focusWriteEditor();
    for (const type of TAKES_KEYBOARD) window.addEventListener(type, take, true);
    return () => {
      registerEarlyField(null);
      for (const type of TAKES_KEYBOARD) window.removeEventListener(type, take, true);
      if (!field.current) return;
      const { loading, editing } = store.getState();
      if (loading === "elsewhere" || loading === "outdated") field.current.value = ""; // it would stand against that text
      if (document.activeElement !== field.current) return;
      field.current.blur();
      const isBack = editing?.loadKey === left && focusWriteEditor(); // the scene before was chosen again
      if (isBack) takeWriteFocus();
      else requestWriteFocus(); // for the text that is there now
    };
  }, [awaitedId, field, store]);
  function keepEnd({ key, ctrlKey }: KeyboardEvent): void {
    const spot = ctrlKey && !field.current?.value ? ENDS.get(key) : undefined;
    if (spot && awaitedId !== null) carets.keep(awaitedId, spot);
  }
  return (
    <textarea
      ref={field}
      className="mlv-unseen"
      tabIndex={-1}
      disabled={awaitedId === null} // a dialog that was opened from here must not give the keyboard back to it
      onKeyDown={keepEnd}
      aria-label={t("manuscript.opening")}
      aria-hidden={awaitedId === null}
    />
  );
}

/**
 * Also while the disk does not give it: it is tried again. A ficha that shows as a form has several places to type, and none
 * before it is there.
 */
function awaitedText({ loading, selectedId, editing, manifest }: ProjectState, isSheet: boolean): string | null {
  if ((loading !== "running" && loading !== "failed") || editing?.nodeId === selectedId) return null;
  const node = manifest?.binder.find(({ id }) => id === selectedId);
  return isSheet && node?.loreKind ? null : selectedId;
}
