import { TextInput } from "@marlevo/kit";
import { useBoxInPlace } from "./useBoxInPlace";

export interface RenameInputProps {
  readonly label: string;
  readonly initial: string;
  readonly maxLength?: number;
  /** Called once: with the text for Enter or when the field is left, with null for Escape. */
  readonly onDone: (value: string | null) => void;
  /** Called with what is written so far, when it has to be saved while the author stays in the field. */
  readonly onSave?: (value: string) => void;
}

/** Takes the place of a name while the author changes it. */
export function RenameInput({ label, initial, maxLength, onDone, onSave }: RenameInputProps) {
  const { finish, box } = useBoxInPlace<HTMLInputElement>(onDone, onSave);
  return (
    <TextInput
      own
      aria-label={label}
      defaultValue={initial}
      maxLength={maxLength}
      onFocus={(event) => event.currentTarget.select()}
      {...box}
      onKeyDown={(event) => {
        if (event.key !== "Enter" || event.nativeEvent.isComposing) return box.onKeyDown(event);
        event.preventDefault();
        finish(event.currentTarget.value);
      }}
    />
  );
}
