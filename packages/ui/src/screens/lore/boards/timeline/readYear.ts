import { readNumber } from "@marlevo/core";

/** What the author typed as a year: "1312", "−45", "300 a. C.". null for an empty box, undefined for anything else. */
export function readYear(typed: string): number | null | undefined {
  if (!typed.trim()) return null;
  const isBefore = BEFORE_CHRIST.test(typed);
  const year = readNumber(typed.replace(isBefore ? BEFORE_CHRIST : AFTER_CHRIST, ""));
  if (year === undefined) return undefined;
  return Math.trunc(isBefore ? -Math.abs(year) : year);
}

const BEFORE_CHRIST = /\s*(a\.?\s*(de\s+)?(j\.?\s*)?c|a\.?\s*e\.?\s*c|antes de cristo)\.?\s*$/i;
const AFTER_CHRIST = /\s*(d\.?\s*(de\s+)?(j\.?\s*)?c|e\.?\s*c|después de cristo)\.?\s*$/i;
