/*
 * Draws a set of buttons of which the one matching `value` is pressed. The parent holds the value,
 * and a click only reports the option through `onChange`. The arrow keys go to `moveFocus` and
 * choose nothing, unlike in `Tabs`, where its result is clicked.
 */
import type { ComponentProps } from "react";
import { moveFocus } from "../focus/moveFocus";
import "./Button.css";
import type { Choice } from "./choice";
import { classes } from "./classes";
import "./ToggleGroup.css";

/**
 * `null` is allowed as a value, so one option can stand for no choice. The fieldset's own
 * `onChange` is left out because this one takes a value, not an event.
 */
export interface ToggleGroupProps<Value extends string | null> extends Omit<ComponentProps<"fieldset">, "onChange"> {
  readonly label: string;
  readonly options: readonly Choice<Value>[];
  readonly value: Value;
  readonly onChange: (value: Value) => void;
  /** Joined buttons, for two or three ways to see the same thing. */
  readonly joined?: boolean;
}

export function ToggleGroup<Value extends string | null>(props: ToggleGroupProps<Value>) {
  const { label, options, value, onChange, joined, className, ...rest } = props;
  return (
    <fieldset
      aria-label={label}
      {...rest}
      className={classes(joined ? "mlv-toggles--joined" : "mlv-toggles", className)}
      onKeyDown={moveFocus}
    >
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          title={option.hint}
          disabled={option.disabled}
          className={joined ? "mlv-button" : "mlv-chip"}
          data-text={option.text}
          onClick={() => onChange(option.value)}
        >
          {option.text}
        </button>
      ))}
    </fieldset>
  );
}
