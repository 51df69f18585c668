/** A measure as one writes it: "3,5". */
export function decimal(value: number): string {
  return value.toLocaleString("es", { maximumFractionDigits: 2, useGrouping: false });
}

/** What an author typed, with a comma or a point. undefined when it is no number. */
export function readDecimal(text: string): number | undefined {
  const plain = text.trim().replace(",", ".");
  return /^-?\d*\.?\d+$|^-?\d+\.$/.test(plain) ? Number(plain) : undefined;
}
