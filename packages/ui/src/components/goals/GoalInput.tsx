import { t } from "../../i18n/t";
import { Field } from "../base/Field";
import { TextInput } from "../base/TextInput";

export interface GoalInputProps {
  readonly label: string;
  readonly value: number | undefined;
  /** Gets the text as it was typed, once the author leaves the field or presses Enter. */
  readonly onCommit: (text: string) => void;
}

export function GoalInput({ label, value, onCommit }: GoalInputProps) {
  return (
    <Field label={label}>
      <TextInput
        key={value} // another goal begins a new field
        inputMode="numeric"
        placeholder={t("goals.hint")}
        defaultValue={value}
        onBlur={(event) => onCommit(event.currentTarget.value)}
        onKeyDown={(event) => {
          if (event.key === "Enter") event.currentTarget.blur();
        }}
      />
    </Field>
  );
}
