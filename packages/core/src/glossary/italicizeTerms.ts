import { remembered } from "../record/remembered";
import { nodesIn } from "../scene/nodeText";
import type { SceneContent, SceneNode } from "../scene/sceneContent";
import { cutterOf, type Edited, editRuns, mergeAdjacent, type TextRun, textOfRun, withItalic } from "../scene/textRuns";
import { foldPreservingLength } from "../text/foldText";
import type { GlossaryEntry } from "./glossaryEntry";
import { formsOf } from "./liveEntries";
import { findTerms, type TermPlace, type TermsMatcher, termsMatcher } from "./termsMatcher";

export interface Italicized {
  /** The very same object when the count is 0. */
  readonly content: SceneContent;
  /** Places that got italics; one that was in italics in part counts once. */
  readonly count: number;
}

/** Sets every form in italics in the paragraphs of a scene; titles, epigraphs and the like keep their own look. */
export function italicizeTerms(content: SceneContent, forms: readonly string[]): Italicized {
  return italicize(content, termsMatcher(forms));
}

export function italicizeEntries(content: SceneContent, entries: readonly GlossaryEntry[]): Italicized {
  return italicize(content, matcherOfAll(entries));
}

/** How often each entry stands without italics. A place that two entries cover counts for both. */
export function pendingByEntry(
  content: SceneContent,
  entries: readonly GlossaryEntry[],
): { readonly entryId: string; readonly term: string; readonly count: number }[] {
  const counts = entries.map(() => 0);
  editParagraphs(content, (run) => {
    for (const { group } of pendingPlaces(run, matcherOfEach(entries))) counts[group] = (counts[group] ?? 0) + 1;
    return { result: run, count: 0 };
  });
  return entries
    .map(({ id, term }, index) => ({ entryId: id, term, count: counts[index] ?? 0 }))
    .filter(({ count }) => count > 0);
}

const matcherOfAll = remembered((entries: readonly GlossaryEntry[]) => termsMatcher(entries.flatMap(formsOf)));
const matcherOfEach = remembered((entries: readonly GlossaryEntry[]) => termsMatcher(...entries.map(formsOf)));

function italicize(content: SceneContent, matcher: TermsMatcher): Italicized {
  const { result, count } = editParagraphs(content, (run) => italicInRun(run, matcher));
  return { content: result, count };
}

function editParagraphs<T extends SceneContent | SceneNode>(
  node: T,
  edit: (run: TextRun) => Edited<TextRun>,
): Edited<T> {
  if (node?.type === "paragraph") return editRuns(node, edit);
  const parts = nodesIn(node).map((child) => editParagraphs(child, edit));
  const count = parts.reduce((sum, part) => sum + part.count, 0);
  return { result: count === 0 ? node : { ...node, content: parts.map((part) => part.result) }, count };
}

function italicInRun(run: TextRun, matcher: TermsMatcher): Edited<TextRun> {
  const places = pendingPlaces(run, matcher);
  if (places.length === 0) return { result: run, count: 0 };
  const pieces: SceneNode[] = [];
  const cut = cutterOf(run);
  let done = 0;
  for (const { from, to } of places) {
    pieces.push(...cut(done, from), ...cut(from, to).map(withItalic));
    done = to;
  }
  pieces.push(...cut(done, Number.POSITIVE_INFINITY));
  return { result: mergeAdjacent(pieces), count: places.length };
}

/** Where the run holds a term that is not in italics from end to end. */
function pendingPlaces(run: TextRun, matcher: TermsMatcher): TermPlace[] {
  const cut = cutterOf(run);
  return findTerms(foldPreservingLength(textOfRun(run)), matcher).filter(({ from, to }) =>
    cut(from, to).some((node) => withItalic(node) !== node),
  );
}
