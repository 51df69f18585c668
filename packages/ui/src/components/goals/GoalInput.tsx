import { Field, TextInput, useKept } from "@marlevo/kit";
import type { ReactNode } from "react";
import { t } from "../../i18n/t";

export interface GoalInputProps {
  readonly label: string;
  readonly value: number | undefined;
  /** Gets the text as it was typed, once the author leaves the field or presses Enter. */
  readonly onCommit: (text: string) => void;
  /** What belongs right under the box: how far the author has come. */
  readonly children?: ReactNode;
}

export function GoalInput({ label, children, ...rest }: GoalInputProps) {
  return (
    <Field label={label}>
      <GoalBox key={rest.value} {...rest} />
      {children}
    </Field>
  );
}

/** Another goal begins a new box. */
function GoalBox({ value, onCommit }: Omit<GoalInputProps, "label" | "children">) {
  const kept = useKept((box: HTMLInputElement) => {
    if (box.value !== box.defaultValue) onCommit(box.value); // or the old goal would take the place of a new one
  });
  return (
    <TextInput
      inputMode="numeric"
      placeholder={t("goals.hint")}
      defaultValue={value}
      {...kept}
      onKeyDown={(event) => {
        if (event.key === "Enter") event.currentTarget.blur();
      }}
    />
  );
}
