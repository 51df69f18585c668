import { type FocusEvent, useRef } from "react";
import { rowAround } from "./rowElements";

/** The row that last had the keyboard, for as long as the author stays in the binder's column. */
export function useLastRow(): {
  readonly lastRowId: () => string | undefined;
  readonly onFocus: (event: FocusEvent) => void;
} {
  const last = useRef<{ readonly column: Element; rowId: string | undefined }>(null);
  return {
    // A press on a button of the column leaves the keyboard in the text.
    lastRowId: () => (last.current?.column.contains(document.activeElement) ? last.current.rowId : undefined),
    onFocus({ currentTarget: column, target, relatedTarget: before }) {
      const row = rowAround(target);
      last.current ??= { column, rowId: undefined };
      // The field of a name is gone by the time that the next thing gets the keyboard.
      const comesFromOutside = before?.isConnected === true && !column.contains(before);
      if (row || comesFromOutside) last.current.rowId = row?.dataset.nodeId;
    },
  };
}
