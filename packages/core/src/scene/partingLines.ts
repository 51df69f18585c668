import { isSceneBreakText } from "./printedScene";
import { isChapterLine, isHeadline, isNumberLine } from "./titles";

/**
 * The places of the blank lines that part scenes in a text from elsewhere. Whoever leaves one below each paragraph parts nothing
 * with it, and around a title it is only room. `null` stands for what is no paragraph.
 */
export function partingLines(lines: readonly (string | null)[]): ReadonlySet<number> {
  const written = lines.flatMap((line, place) => (line === "" ? [] : place));
  const parting = written.flatMap((place, i) => {
    const next = written[i + 1] ?? place;
    return next > place + 1 && endsScene(lines[place]) && opensScene(lines[next]) ? place + 1 : [];
  });
  return new Set(parting.length * MIN_PARAGRAPHS_A_SCENE <= written.length ? parting : []);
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
