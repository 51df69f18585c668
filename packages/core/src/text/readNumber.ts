/**
 * A number as an author types it, with a comma or a point before the fraction. Points and spaces before three digits part
 * thousands. undefined when the text is no number.
 */
export function readNumber(text: string): number | undefined {
  const plain = text
    .trim()
    .replace(/^[−–-]\s*/, "-")
    .replace(THOUSANDS, (digits) => digits.replace(/[.\s]/g, ""))
    .replace(",", ".");
  return /^[+-]?(\d+\.?\d*|\.\d+)$/.test(plain) ? Number(plain) : undefined;
}

const THOUSANDS = /^[+-]?[1-9]\d{0,2}([.\s]\d{3})+(?=,|$)/;
