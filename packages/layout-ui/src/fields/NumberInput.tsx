import { clamp, formatDecimal, readNumber } from "@marlevo/core";
import { TextInput } from "@marlevo/kit";
import { type ComponentProps, useState } from "react";

interface NumberInputProps extends Omit<ComponentProps<"input">, "value" | "onChange" | "min" | "max" | "step"> {
  readonly value: number | undefined;
  /** Told undefined while no number stands in the field. Leaving it brings `value` back. */
  readonly onChange: (value: number | undefined) => void;
  /** Stands in grey in the empty field, and the arrow keys begin with it. */
  readonly inherited?: number | undefined;
  readonly step?: number;
  /** As far as the arrow keys go. */
  readonly min?: number;
  readonly max?: number;
}

/** The engine's own number fields know no comma, or only the one of the system's language. */
export function NumberInput(props: NumberInputProps) {
  const { value, onChange, inherited, step = 1, min = -Infinity, max = Infinity, ...rest } = props;
  const [typed, setTyped] = useState<string | null>(null);

  function stepBy(steps: number): void {
    setTyped(null);
    onChange(clamp(Number(((value ?? inherited ?? 0) + steps * step).toFixed(3)), min, max));
  }

  return (
    <TextInput
      inputMode="decimal"
      autoComplete="off"
      placeholder={textOf(inherited)}
      {...rest}
      value={typed ?? textOf(value)}
      onChange={({ target }) => {
        setTyped(target.value);
        onChange(readNumber(target.value));
      }}
      onBlur={() => setTyped(null)}
      onKeyDown={(event) => {
        const steps = { ArrowUp: 1, ArrowDown: -1 }[event.key];
        if (!steps) return;
        event.preventDefault();
        stepBy(steps);
      }}
    />
  );
}

function textOf(number: number | undefined): string {
  return number === undefined ? "" : formatDecimal(number, 3);
}
