import { MAX_TITLE } from "@marlevo/core";
import { Field, leaveOnEnter, PROSE_WAITS_MS, TextArea, TextInput, useDraft } from "@marlevo/kit";
import type { ComponentProps } from "react";

interface Stored {
  readonly label: string;
  readonly value: string;
  /** Given only what the author typed, when the box is left or goes away. */
  readonly onSave: (text: string) => void;
}

type StoredTextProps = Stored & Omit<ComponentProps<"input">, "value">;

/** A text of the chosen thing. Its key names the thing, so that what was typed for one is never saved to the next. */
export function StoredText({ label, value, onSave, ...rest }: StoredTextProps) {
  const draft = useDraft<HTMLInputElement>(value, onSave);
  return (
    <Field label={label}>
      <TextInput own maxLength={MAX_TITLE} onKeyDown={leaveOnEnter} {...rest} {...draft} />
    </Field>
  );
}

/** The same with room for some lines, saved also while the author writes on. */
export function StoredNote({ label, value, onSave, maxLength }: Stored & { readonly maxLength: number }) {
  const draft = useDraft<HTMLTextAreaElement>(value, onSave, PROSE_WAITS_MS);
  return (
    <Field label={label}>
      <TextArea own maxLength={maxLength} {...draft} />
    </Field>
  );
}
