/** What an author means by "15,5" and by "15.5". undefined when it is no number. */
export function parseDecimal(typed: string): number | undefined {
  const text = typed.trim().replace(",", ".");
  const number = Number(text);
  return text === "" || !Number.isFinite(number) ? undefined : number;
}

export function decimalText(number: number, decimals = 3): string {
  return String(Number(number.toFixed(decimals))).replace(".", ",");
}
