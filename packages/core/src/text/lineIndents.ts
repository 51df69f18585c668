/**
 * Sets in the lines of a poem that begin with blanks: pages and e-books drop a blank there, but not these signs. A single one is
 * left over from something else. Of the runs of a paragraph, "\n" alone breaks the line. Each letter stays one letter.
 */
export function withLineIndents<Run extends { readonly text: string }>(runs: readonly Run[]): readonly Run[] {
  return runs.map((run, i) => {
    if (runs[i - 1]?.text !== "\n" || !/^(?: {2}|\t)/.test(run.text)) return run;
    const text = run.text.replace(/^[ \t]+/, (blanks) => blanks.replaceAll(" ", "\u00a0").replaceAll("\t", "\u2003"));
    return { ...run, text };
  });
}
