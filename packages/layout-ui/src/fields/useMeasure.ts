import { useDraft } from "@marlevo/kit";
import { decimalText, parseDecimal } from "./decimal";

/** For a box with millimetres. What is no number, or the one already shown, changes nothing. */
export function useMeasure(mm: number, onChange: (mm: number) => void, decimals = 2) {
  const draft = useDraft<HTMLInputElement>(decimalText(mm, decimals), (text) => {
    const typed = parseDecimal(text);
    if (typed !== undefined && Math.abs(typed - mm) > 0.4 * 10 ** -decimals) onChange(typed);
  });
  return { ...draft, inputMode: "decimal" } as const;
}
