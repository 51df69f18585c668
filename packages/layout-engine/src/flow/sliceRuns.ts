import type { InlineRun } from "../source/manuscriptSource";

/** The runs between two places of the text that they make together. */
export function sliceRuns(runs: readonly InlineRun[], start: number, end: number): readonly InlineRun[] {
  const cut: InlineRun[] = [];
  let runStart = 0;
  for (const run of runs) {
    if (runStart >= end) break;
    const text = run.text.slice(Math.max(0, start - runStart), end - runStart);
    if (text !== "") cut.push(text === run.text ? run : { ...run, text });
    runStart += run.text.length;
  }
  return cut;
}
