/** Whether a paragraph has too few lines to leave some on one page and bring some to the next, as its style asks. */
export function isTooShortToCut(element: HTMLElement, lines = linesIn(element)): boolean {
  const { orphans, widows } = element.style;
  return lines < Number(orphans) + Number(widows);
}

function linesIn(element: HTMLElement): number {
  const range = document.createRange();
  range.selectNodeContents(element);
  let lines = 0;
  let lineTop = Number.NaN;
  for (const { top, height } of range.getClientRects()) {
    if (Math.abs(top - lineTop) < height / 2) continue;
    lines++;
    lineTop = top;
  }
  return lines;
}
