import { useDraft } from "@marlevo/kit";
import { useState } from "react";

/**
 * A box for something that is read from what is typed. What can't be read is not saved: the box shows the stored text again,
 * and `unread` is what to say something about.
 */
export function useReadDraft<Value>(
  stored: string,
  read: (text: string) => Value | undefined,
  save: (value: Value) => void,
) {
  const [unread, setUnread] = useState<string>();
  const box = useDraft<HTMLInputElement>(
    stored,
    (text) => {
      const value = read(text);
      setUnread(value === undefined && text.trim() ? text.trim() : undefined);
      if (value !== undefined) save(value);
    },
    "whole",
  );
  return { box, unread };
}
