/** Millimetres as an author reads them: "152,4". */
export function mmText(mm: number, decimals = 2): string {
  return String(Number(mm.toFixed(decimals))).replace(".", ",");
}
