import { cleanGoal } from "@marlevo/core";
import { Field, TextInput, useKept } from "@marlevo/kit";
import { type KeyboardEvent, type ReactNode, useState } from "react";
import { flushSync } from "react-dom";
import { t } from "../../i18n/t";

export interface GoalInputProps {
  readonly label: string;
  readonly value: number | undefined;
  /** Gets the goal, or nothing to take it away, once the author leaves the field or presses Enter. */
  readonly onCommit: (text: string) => void;
  /** What belongs right under the box: how far the author has come. */
  readonly children?: ReactNode;
}

export function GoalInput({ label, children, ...rest }: GoalInputProps) {
  const [isUnderstood, setUnderstood] = useState(true);
  return (
    <Field label={label} error={isUnderstood ? undefined : t("goals.notUnderstood")}>
      <GoalBox key={rest.value} {...rest} onUnderstood={setUnderstood} />
      {children}
    </Field>
  );
}

interface GoalBoxProps extends Omit<GoalInputProps, "label" | "children"> {
  readonly onUnderstood: (isUnderstood: boolean) => void;
}

/** Another goal begins a new box. */
function GoalBox({ value, onCommit, onUnderstood }: GoalBoxProps) {
  const kept = useKept((box: HTMLInputElement) => {
    if (box.value === box.defaultValue) return onUnderstood(true); // or the old goal would take the place of a new one
    const goal = cleanGoal(box.value);
    const isUnderstood = goal !== null || /^[0\s]*$/.test(box.value);
    onUnderstood(isUnderstood);
    if (!isUnderstood) return;
    box.defaultValue = box.value = String(goal ?? "");
    onCommit(box.value);
  });

  function onKeyDown({ key, currentTarget }: KeyboardEvent<HTMLInputElement>): void {
    if (key !== "Enter") return;
    const field = currentTarget.parentElement;
    flushSync(kept.onBlur);
    field?.querySelector("input")?.focus();
  }

  return (
    <TextInput inputMode="numeric" placeholder={t("goals.hint")} defaultValue={value} {...kept} onKeyDown={onKeyDown} />
  );
}
