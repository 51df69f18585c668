/** The order of times and ids: unit by unit, the same on every device. */
export function compareTexts(a: string, b: string): number {
  return a < b ? -1 : a > b ? 1 : 0;
}

/** As an author expects a list: accents and capitals do not count, «ñ» comes after «n», and «Cap 2» before «Cap 10». */
export const compareNames = new Intl.Collator("es", { numeric: true, sensitivity: "base" }).compare;
