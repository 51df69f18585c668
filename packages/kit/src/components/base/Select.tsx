import { type ComponentProps, type KeyboardEvent, useDeferredValue } from "react";
import { ChevronDown } from "../icons/icons";
import type { Choice } from "./choice";
import { classes } from "./classes";
import { Field, useFieldControl } from "./Field";
import "./Select.css";

export interface SelectOption<Value> extends Choice<Value> {
  /** Options of one group that follow each other stand under its name. */
  readonly group?: string | undefined;
}

export interface SelectProps<Value extends string | number>
  extends Omit<ComponentProps<"select">, "value" | "onChange" | "children" | "multiple"> {
  /** Written above the box; a quiet one has it read out only. Not needed inside a `Field`. */
  readonly label?: string | undefined;
  readonly value: Value;
  readonly options: readonly SelectOption<Value>[];
  readonly onChange: (value: Value) => void;
  /** Only text and chevron, for strips, cards and rows. */
  readonly quiet?: boolean;
  /** On the closed box, where the chosen option itself says more than it has room for. */
  readonly shown?: string;
  /** A quiet one that narrows a list looks pressed while it does. */
  readonly pressed?: boolean;
}

export function Select<Value extends string | number>({ label, quiet, ...rest }: SelectProps<Value>) {
  if (quiet) return <SelectBox quiet aria-label={label} {...rest} />;
  if (label === undefined) return <SelectBox {...rest} />;
  return (
    <Field label={label}>
      <SelectBox {...rest} />
    </Field>
  );
}

/** A saga has thousands of folders and fichas to choose from. These are there at once, the others before anyone has opened the list. */
const FIRST_OPTIONS = 100;

function SelectBox<Value extends string | number>(props: Omit<SelectProps<Value>, "label">) {
  const { value, options, onChange, quiet, shown, pressed, className, ...rest } = props;
  const { length } = options;
  const drawnCount = Math.max(FIRST_OPTIONS, useDeferredValue(length, Math.min(length, FIRST_OPTIONS)));
  return (
    <select
      {...useFieldControl()}
      onKeyDown={keepEscapeOfOpenList}
      {...rest}
      value={value}
      onChange={(event) => {
        const chosen = options[event.target.selectedIndex];
        if (chosen) onChange(chosen.value);
      }}
      className={classes("mlv-select", quiet && "mlv-select--quiet", pressed && "mlv-select--pressed", className)}
    >
      {/* What the closed select shows. The engine's own text would run out of the box instead of ending in "…". */}
      {/* biome-ignore lint/a11y/noAriaHiddenOnFocusable: inside a select it never takes the keyboard */}
      <button type="button" aria-hidden="true">
        <span className="mlv-cut">{shown ?? options.find((option) => option.value === value)?.text}</span>
        <ChevronDown />
      </button>
      {groupsOf(options.slice(0, drawnCount)).map(([group, members]) =>
        group === undefined ? (
          members.map(drawOption)
        ) : (
          <optgroup key={group} label={group}>
            <legend>{group}</legend>
            {members.map(drawOption)}
          </optgroup>
        ),
      )}
    </select>
  );
}

function drawOption<Value extends string | number>({ value, text, hint, disabled }: SelectOption<Value>) {
  return (
    <option key={value} value={value} title={hint} disabled={disabled}>
      {text}
    </option>
  );
}

/** Escape closes the open list, and only that: the box around it must not see the key. */
function keepEscapeOfOpenList(event: KeyboardEvent<HTMLSelectElement>): void {
  if (event.key === "Escape" && event.currentTarget.matches(":open")) event.stopPropagation();
}

function groupsOf<Value>(options: readonly SelectOption<Value>[]): [string | undefined, SelectOption<Value>[]][] {
  const groups: [string | undefined, SelectOption<Value>[]][] = [];
  for (const option of options) {
    const last = groups.at(-1);
    if (last && last[0] === option.group) last[1].push(option);
    else groups.push([option.group, [option]]);
  }
  return groups;
}
