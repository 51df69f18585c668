/** The order of times and ids: unit by unit, the same on every device. */
export function compareTexts(a: string, b: string): number {
  return a < b ? -1 : a > b ? 1 : 0;
}
