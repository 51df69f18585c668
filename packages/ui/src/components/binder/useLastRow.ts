import { type FocusEvent, type RefObject, useRef } from "react";
import { rowAround } from "./rowElements";

/** The row that last had the keyboard, for as long as the author stays in the binder's column. */
export function useLastRow(): {
  readonly lastRowId: RefObject<string | undefined>;
  readonly onFocus: (event: FocusEvent) => void;
} {
  const lastRowId = useRef<string | undefined>(undefined);
  return {
    lastRowId,
    onFocus({ currentTarget: column, target, relatedTarget: before }) {
      const row = rowAround(target);
      // The field of a name is gone by the time that the next thing gets the keyboard.
      const comesFromOutside = before?.isConnected === true && !column.contains(before);
      if (row || comesFromOutside) lastRowId.current = row?.dataset.nodeId;
    },
  };
}
