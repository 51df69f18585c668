const MINOR_STEPS = [1, 2, 5, 10, 20, 50, 100, 200, 500];
const MAJOR_STEPS = [10, 20, 50, 100, 200, 500, 1000];
const MOST_MARKS = 1200;

export interface RulerMark {
  readonly mm: number;
  /** Along the ruler. */
  readonly px: number;
  readonly size: "major" | "middle" | "minor";
}

/** How far apart the marks stand, and those with a number. */
export function rulerSteps(pxPerMm: number): { readonly minor: number; readonly major: number } {
  const minor = MINOR_STEPS.find((step) => step * pxPerMm >= 7) ?? 500;
  const major = MAJOR_STEPS.find((step) => step % minor === 0 && step >= minor && step * pxPerMm >= 48) ?? 1000;
  return { minor, major };
}

export function rulerMarks(originPx: number, lengthPx: number, pxPerMm: number): readonly RulerMark[] {
  const { minor, major } = rulerSteps(pxPerMm);
  const first = Math.floor(-originPx / pxPerMm / minor);
  const last = Math.ceil((lengthPx - originPx) / pxPerMm / minor);
  return Array.from({ length: Math.min(MOST_MARKS, last - first + 1) }, (_, index) => {
    const mm = (first + index) * minor;
    const size = mm % major === 0 ? "major" : mm % (2 * minor) === 0 ? "middle" : "minor";
    return { mm, px: originPx + mm * pxPerMm, size };
  });
}
