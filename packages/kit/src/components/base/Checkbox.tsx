import { type ComponentProps, type ReactNode, useId } from "react";
import "./Checkbox.css";
import { classes } from "./classes";

interface MarkProps extends Omit<ComponentProps<"input">, "type" | "checked" | "onChange"> {
  readonly label: ReactNode;
  readonly hint?: ReactNode;
  readonly checked: boolean;
}

export interface CheckboxProps extends MarkProps {
  readonly onChange: (checked: boolean) => void;
}

export interface RadioProps extends MarkProps {
  /** The same for all answers to one question, so that the arrow keys go from one to the next. */
  readonly name: string;
  readonly onChange: () => void;
}

/** The ordinary attributes go to the input, the class name to the line around it. */
export function Checkbox({ onChange, ...rest }: CheckboxProps) {
  return <Mark type="checkbox" onChange={(event) => onChange(event.target.checked)} {...rest} />;
}

export function Radio({ onChange, ...rest }: RadioProps) {
  return <Mark type="radio" onChange={() => onChange()} {...rest} />;
}

function Mark({ label, hint, className, ...rest }: ComponentProps<"input"> & Pick<MarkProps, "label" | "hint">) {
  const hintId = useId();
  return (
    <div className={classes("mlv-check", className)}>
      <label>
        <input aria-describedby={hint ? hintId : undefined} {...rest} />
        <span>{label}</span>
      </label>
      {hint && (
        <p id={hintId} className="mlv-small">
          {hint}
        </p>
      )}
    </div>
  );
}
