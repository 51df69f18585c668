/** What the author typed as a year, which may be long before the first one. null for anything that is no number. */
export function readYear(typed: string): number | null {
  const text = typed.trim().replace(",", ".");
  const isNumber = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i.test(text) && Number.isFinite(Number(text));
  return isNumber ? Math.trunc(Number(text)) : null;
}
