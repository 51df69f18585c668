import { type ComponentProps, createContext, type ReactNode, useContext, useId } from "react";
import { classes } from "./classes";
import "./Field.css";

export interface FieldProps extends ComponentProps<"div"> {
  readonly label: ReactNode;
  readonly hint?: ReactNode;
  /** What is wrong and how to put it right. Stands in place of the hint. */
  readonly error?: ReactNode;
  /** For several controls under one label. Each of them then needs a name of its own. */
  readonly group?: boolean;
  readonly children: ReactNode;
}

/** A label above its control, and a hint or an error below it. */
export function Field({ label, hint, error, group = false, className, children, ...rest }: FieldProps) {
  const id = useId();
  const note = error ?? hint;
  const noteId = note ? `${id}note` : undefined;
  const names = group ? { role: "group", "aria-labelledby": `${id}label`, "aria-describedby": noteId } : {};
  const control = group ? {} : { id, "aria-describedby": noteId, "aria-invalid": error ? true : undefined };
  return (
    <div {...names} {...rest} className={classes("mlv-field", className)}>
      <label id={`${id}label`} htmlFor={group ? undefined : id} className="mlv-label">
        {label}
      </label>
      <FieldContext value={control}>{children}</FieldContext>
      {note && (
        <p id={noteId} role={error ? "alert" : undefined} className={error ? "mlv-field__error" : "mlv-small"}>
          {note}
        </p>
      )}
    </div>
  );
}

/** What ties a control to the label, hint and error of the field around it. */
export function useFieldControl(): FieldControl {
  return useContext(FieldContext);
}

interface FieldControl {
  readonly id?: string;
  readonly "aria-describedby"?: string | undefined;
  readonly "aria-invalid"?: boolean | undefined;
}

const FieldContext = createContext<FieldControl>({});
