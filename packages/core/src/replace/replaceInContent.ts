import type { SceneContent, SceneNode } from "../scene/sceneContent";
import {
  cutterOf,
  type Edited,
  editRuns,
  mergeAdjacent,
  type TextRun,
  textOfRun,
  textRuns,
  withItalic,
} from "../scene/textRuns";
import { onOneLine } from "../text/cleanLine";
import { snippetAround } from "../text/snippet";
import { type Matcher, matcherFor } from "./matcherFor";
import type { ReplaceRequest } from "./replaceRequest";

const MAX_SNIPPETS = 3;

/** The content is the very same object when nothing was found. */
export function replaceInContent(
  content: SceneContent,
  request: ReplaceRequest,
): { readonly content: SceneContent; readonly count: number } {
  const matcher = matcherFor(request);
  if (!matcher) return { content, count: 0 };
  const { result, count } = editRuns(content, (run) => replaceInRun(run, matcher, request));
  return { content: result, count };
}

/** How often a replacement would change this text, with the first places as the author reads them. */
export function findInContent(
  content: SceneContent,
  request: ReplaceRequest,
): { readonly count: number; readonly snippets: readonly string[] } {
  const matcher = matcherFor(request);
  if (!matcher) return { count: 0, snippets: [] };
  const runs = textRuns(content);
  const count = runs.reduce((sum, run) => sum + matcher(run).length, 0);
  return { count, snippets: count === 0 ? [] : snippetsOf(runs, matcher) };
}

function snippetsOf(runs: readonly string[], matcher: Matcher): readonly string[] {
  const snippets: string[] = [];
  for (const line of runs.map(onOneLine)) {
    const wanted = matcher(line).slice(0, MAX_SNIPPETS - snippets.length);
    snippets.push(...wanted.map((hit) => snippetAround(line, hit)));
    if (snippets.length === MAX_SNIPPETS) break;
  }
  return snippets;
}

/** The new text looks like the first letter it replaces. Without a new text, italics are for the text that was found. */
function replaceInRun(run: TextRun, matcher: Matcher, { replaceWith, italic }: ReplaceRequest): Edited<TextRun> {
  const hits = matcher(textOfRun(run));
  if (hits.length === 0) return { result: run, count: 0 };
  const pieces: SceneNode[] = [];
  const cut = cutterOf(run);
  let copied = 0;
  for (const { from, to } of hits) {
    pieces.push(...cut(copied, from));
    const found = cut(from, to);
    const replaced =
      replaceWith === "" && italic ? found : found.slice(0, 1).map((first) => ({ ...first, text: replaceWith }));
    pieces.push(...(italic ? replaced.map(withItalic) : replaced));
    copied = to;
  }
  pieces.push(...cut(copied, Number.POSITIVE_INFINITY));
  return { result: mergeAdjacent(pieces.filter((piece) => piece.text !== "")), count: hits.length };
}
