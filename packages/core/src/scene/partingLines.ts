import { isSceneBreakText } from "./printedScene";
import { isChapterLine, isHeadline, isNumberLine } from "./titles";

/**
 * The places of the blank lines that part scenes in a text from elsewhere, the first of each gap. Whoever leaves one below each
 * paragraph parts scenes with more, and around a title they are only room. `null` stands for what is no paragraph.
 */
export function partingLines(lines: readonly (string | null)[]): ReadonlySet<number> {
  const written = lines.flatMap((line, place) => (line === "" ? [] : place));
  const gapsOf = (blankLines: number) =>
    written.flatMap((place, i) => {
      const next = written[i + 1] ?? place;
      return next > place + blankLines && endsScene(lines[place]) && opensScene(lines[next]) ? place + 1 : [];
    });
  const areRare = (gaps: readonly number[]) => gaps.length * MIN_PARAGRAPHS_A_SCENE <= written.length;
  return new Set([gapsOf(1), gapsOf(2)].find(areRare));
}

/** On average. */
const MIN_PARAGRAPHS_A_SCENE = 4;

function endsScene(line: string | null | undefined): boolean {
  return opensScene(line) && !isHeadline(line ?? "");
}

/** Maybe with its place and year, which look like a title. */
function opensScene(line: string | null | undefined): boolean {
  return typeof line === "string" && !isChapterLine(line) && !isNumberLine(line) && !isSceneBreakText(line);
}
