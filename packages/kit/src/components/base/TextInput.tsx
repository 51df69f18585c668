/*
 * Text controls that pick up the id, description and error state of a surrounding `Field` through
 * context. Outside one, the context is an empty object and adds nothing.
 */
import type { ComponentProps } from "react";
import { classes } from "./classes";
import { useFieldControl } from "./Field";
import "./TextInput.css";

interface OwnWords {
  /** It holds the author's words, not a number or a setting. */
  readonly own?: boolean;
}

export function TextInput({ own, className, ...rest }: ComponentProps<"input"> & OwnWords) {
  // Attributes of the caller come later and win, so an `id` given here would cut the tie to the
  // label of the field.
  return <input type="text" {...useFieldControl()} {...rest} className={inputClasses(own, className)} />;
}

export function TextArea({ own, className, ...rest }: ComponentProps<"textarea"> & OwnWords) {
  return <textarea rows={3} {...useFieldControl()} {...rest} className={inputClasses(own, className)} />;
}

function inputClasses(own: boolean | undefined, className: string | undefined): string {
  return classes("mlv-input", own && "mlv-input--own", className);
}
