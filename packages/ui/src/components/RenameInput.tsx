import { closeOnEscape, TextInput, useKept } from "@marlevo/kit";
import { type KeyboardEvent, useRef } from "react";

export interface RenameInputProps {
  readonly label: string;
  readonly initial: string;
  readonly maxLength?: number;
  /** Called once: with the text for Enter or when the field is left, with null for Escape. */
  readonly onDone: (value: string | null) => void;
}

/** Takes the place of a name while the author changes it. */
export function RenameInput({ label, initial, maxLength, onDone }: RenameInputProps) {
  const isDone = useRef(false);
  const kept = useKept(({ value }: HTMLInputElement) => finish(value));

  // Taking the field away makes it lose the keyboard, which must not bring back what Escape has refused.
  function finish(value: string | null): void {
    if (isDone.current) return;
    isDone.current = true;
    onDone(value);
  }

  function onKeyDown(event: KeyboardEvent<HTMLInputElement>): void {
    if (event.key === "Enter" && !event.nativeEvent.isComposing) {
      event.preventDefault();
      finish(event.currentTarget.value);
    } else closeOnEscape(() => finish(null))(event);
  }

  return (
    <TextInput
      own
      autoFocus
      aria-label={label}
      defaultValue={initial}
      maxLength={maxLength}
      onFocus={(event) => event.currentTarget.select()}
      onKeyDown={onKeyDown}
      {...kept}
    />
  );
}
