import { formatDecimal, readNumber } from "@marlevo/core";
import { leaveOnEnter, useDraft } from "@marlevo/kit";
import type { KeyboardEvent } from "react";

/**
 * For a box with millimetres: the arrow keys count in tenths, and leaving it stores what stands there. What is no number, or
 * the one already shown, changes nothing.
 */
export function useMeasure(mm: number, onChange: (mm: number) => void, decimals = 2) {
  const draft = useDraft<HTMLInputElement>(
    formatDecimal(mm, decimals),
    (text) => {
      const typed = readNumber(text);
      if (typed !== undefined && Math.abs(typed - mm) > 0.4 * 10 ** -decimals) onChange(typed);
    },
    "whole",
  );

  function onKeyDown(press: KeyboardEvent<HTMLInputElement>): void {
    leaveOnEnter(press);
    const steps = { ArrowUp: 1, ArrowDown: -1 }[press.key];
    if (!steps) return;
    press.preventDefault();
    const box = press.currentTarget;
    const next = formatDecimal((readNumber(box.value) ?? mm) + steps / 10, decimals);
    // As if it were typed, so that it is stored in one step when the box is left.
    box.setRangeText(next, 0, box.value.length, "select");
    box.dispatchEvent(new InputEvent("input", { bubbles: true }));
  }

  return { ...draft, inputMode: "decimal", onKeyDown } as const;
}
