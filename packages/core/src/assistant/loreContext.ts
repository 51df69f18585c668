/*
 * Gathers what the author's glossary and fichas say about a question and a text, and writes it as
 * tagged sections of bounded size. Selection scores terms and fichas by how often they are named;
 * gatherLoreContext then adds fichas by search if few were found and reads them, and
 * formatLoreContext puts it all together. Order carries meaning throughout: the best stands first,
 * and the limits cut from the end. Names are compared folded on both sides.
 */
import type { Binder } from "../binder/binderNode";
import { definitionText } from "../glossary/definition";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import { formsOf, liveEntries } from "../glossary/liveEntries";
import { allFichas } from "../lore/fichas";
import { contentPlainText } from "../scene/nodeText";
import type { SceneContent } from "../scene/sceneContent";
import { cleanLine, cutTo } from "../text/cleanLine";
import { compareNames } from "../text/compareTexts";
import { foldText } from "../text/foldText";
import type { FoundScenes } from "../text/searchResult";
import { withoutTags } from "./withoutTags";

// What the assistant learns of the author's world, so that it can answer about it and takes none of its names for a mistake.

export const LORE_LIMITS = {
  maxChars: 24_000,
  maxIndexChars: 4000,
  maxGlossaryChars: 9000,
  maxDefinitionChars: 500,
  maxFicheChars: 2000,
  maxTerms: 25,
  maxFichas: 5,
} as const;

export interface LoreInput {
  readonly question: string;
  /** The text that is sent along. */
  readonly text: string;
  readonly glossary: readonly GlossaryEntry[];
  readonly binder: Binder;
}

export interface LoreSelection {
  readonly hits: readonly LoreHit[];
  /** Best first. */
  readonly ficheIds: readonly string[];
  /** Every name of the glossary, mentioned or not. */
  readonly index: string;
}

/**
 * The count holds plain mentions, without the weight that the question has in the ranking.
 */
interface LoreHit {
  readonly term: string;
  readonly category: string;
  readonly definition: string;
  readonly count: number;
  readonly bibleNodeId?: string | undefined;
}

export interface LoreFicha {
  readonly title: string;
  readonly text: string;
}

export interface LoreContext {
  readonly text: string;
  readonly stats: { readonly terms: number; readonly fichas: number; readonly chars: number };
}

/** `names` is all that a correction needs. */
export type LoreMode = "names" | "full";

/**
 * Either call may reject: a failed search counts as no results, and a failed load as an empty
 * text.
 */
export interface LorePort {
  search(query: string): Promise<Pick<FoundScenes, "results">>;
  loadDocument(id: string): Promise<{ readonly content: SceneContent }>;
}

/** What can't be searched or read is left out: the question is worth sending without it. */
export async function gatherLoreContext(
  port: LorePort,
  { mode, ...input }: LoreInput & { readonly mode: LoreMode },
): Promise<LoreContext> {
  const selection = selectLoreContext(input);
  // Leaves before the port is touched, so names can be had without searching or reading.
  if (mode === "names") return formatLoreContext(selection, [], mode);
  const fichas = new Map(allFichas(input.binder).map((node) => [node.id, node]));
  // A set keeps the order in which ids came in: those chosen by name stay ahead of those found by
  // search, and none is read twice.
  const chosen = new Set(selection.ficheIds);
  if (chosen.size < ENOUGH_FICHAS) {
    for (const word of keywordsForSearch(input.question)) {
      const { results } = await port.search(word).catch(() => ({ results: [] }));
      for (const { nodeId } of results) {
        // A search may also find documents that are no fichas. The bound is tested for each
        // result, as one search can bring many.
        if (chosen.size < LORE_LIMITS.maxFichas && fichas.has(nodeId)) chosen.add(nodeId);
      }
    }
  }
  const read: LoreFicha[] = [];
  for (const id of chosen) {
    const text = await port.loadDocument(id).then(
      ({ content }) => contentPlainText(content),
      () => "",
    );
    // An empty ficha and one that couldn't be read look the same here, and both are left out.
    if (text.trim()) read.push({ title: fichas.get(id)?.title || "Ficha", text });
  }
  return formatLoreContext(selection, read, mode);
}

/** With so many fichas at hand the project is not searched for more. */
const ENOUGH_FICHAS = 3;

/** Whole occurrences of a folded text in another. Two letters are no name. */
export function countWhole(haystack: string, needle: string): number {
  // This also keeps out the empty text, which indexOf finds everywhere, so that the loop below
  // would not end.
  if (needle.length < 3) return 0;
  let count = 0;
  for (let at = haystack.indexOf(needle); at >= 0; ) {
    const end = at + needle.length;
    // Before the beginning and behind the end charAt gives an empty text, which is no letter, so a
    // name at either edge counts as whole.
    const isWhole = !IN_WORD.test(haystack.charAt(at - 1)) && !IN_WORD.test(haystack.charAt(end));
    if (isWhole) count++;
    // Behind a whole name the search goes on after it; otherwise one letter further, so that an
    // overlapping occurrence isn't missed.
    at = haystack.indexOf(needle, isWhole ? end : at + 1);
  }
  return count;
}

const IN_WORD = /[\p{L}\p{N}]/u;

/** The longest words of a question that say what it is about. */
export function keywordsForSearch(question: string, max = 3): readonly string[] {
  const words = new Set(foldText(question).split(/[^\p{L}\p{N}]+/u));
  // Words of equal length keep the order of the question, as the sort is stable. The empty pieces
  // that the split leaves at the edges fall to the length rule.
  return [...words]
    .filter((word) => word.length >= 5 && !STOP.has(word))
    .sort((a, b) => b.length - a.length)
    .slice(0, max);
}

/**
 * These are compared with folded words, so they have to stand here without accents.
 */
const STOP: ReadonlySet<string> = new Set(
  (
    "cuales donde quien quienes cuando porque sobre entre desde hasta estos estas puede pueden tiene tienen cosas todos " +
    "mismo misma segun tambien ademas escena capitulo libro texto parrafo historia personaje personajes"
  ).split(" "),
);

/** What the question names counts five times as much as what the text names. */
export function selectLoreContext({ question, text, glossary, binder }: LoreInput): LoreSelection {
  const [asked, written] = [foldText(question), foldText(text)];
  const living = liveEntries(glossary);
  const mentioned = living
    .map((entry) => {
      const forms = formsOf(entry).map((form) => foldText(form.trim()));
      const inQuestion = sum(forms.map((form) => countWhole(asked, form)));
      const inText = sum(forms.map((form) => countWhole(written, form)));
      // Named once in the question and twice in the text, a term has count 3 and score 5 + 2 = 7.
      return { entry, count: inQuestion + inText, score: 5 * inQuestion + inText };
    })
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score || compareNames(a.entry.term, b.entry.term))
    .slice(0, LORE_LIMITS.maxTerms);

  const fichas = new Map(
    allFichas(binder).map(({ id, title }) => {
      // «Quell (maestro)» is looked for as «quell», since the addition in brackets would hardly be
      // written in a scene.
      const name = foldText(title.replace(/\(.*?\)/g, "").trim());
      return [id, 6 * countWhole(asked, name) + 2 * countWhole(written, name)];
    }),
  );
  // A term lifts the ficha it links to, even one whose title is not named: with score 1 it goes
  // from 0 to 0 + 1 + 1 = 2. A link to something that is no ficha is passed over.
  for (const { entry, score } of mentioned) {
    const linked = entry.bibleNodeId ? fichas.get(entry.bibleNodeId) : undefined;
    if (entry.bibleNodeId && linked !== undefined) fichas.set(entry.bibleNodeId, linked + score + 1);
  }
  return {
    hits: mentioned.map(({ entry, count }) => ({
      term: entry.term,
      category: entry.category?.trim() ?? "",
      definition: cleanLine(definitionText(entry.definition), LORE_LIMITS.maxDefinitionChars),
      count,
      bibleNodeId: entry.bibleNodeId,
    })),
    ficheIds: [...fichas]
      .filter(([, score]) => score > 0)
      .sort(([, a], [, b]) => b - a)
      .slice(0, LORE_LIMITS.maxFichas)
      .map(([id]) => id),
    index: buildIndex(living),
  };
}

/** A line for each category. */
export function buildIndex(entries: readonly GlossaryEntry[]): string {
  // Entries without a category, or with a blank one, share a line with those whose category is
  // «otros».
  const byCategory = new Map<string, string[]>();
  for (const { category, term } of entries) {
    const name = category?.trim() || "otros";
    const terms = byCategory.get(name);
    if (terms) terms.push(term);
    else byCategory.set(name, [term]);
  }
  const lines = [...byCategory]
    .sort(([a], [b]) => compareNames(a, b))
    .map(([category, terms]) => `${category}: ${terms.sort(compareNames).join(", ")}`);
  const kept: string[] = [];
  let room: number = LORE_LIMITS.maxIndexChars;
  for (const line of lines) {
    // The first line that doesn't fit is cut if more than 40 letters are left, and the rest is
    // given up, so later categories may be missing.
    if (line.length > room) {
      if (room > 40) kept.push(cutTo(line, room));
      break;
    }
    kept.push(line);
    // One more for the line break.
    room -= line.length + 1;
  }
  return kept.join("\n");
}

export function formatLoreContext(
  { hits, index }: LoreSelection,
  fichas: readonly LoreFicha[],
  mode: LoreMode,
): LoreContext {
  const sections: string[] = [];
  if (index) {
    const heading = "Nombres y términos propios del mundo del autor (inventados, no son errores):";
    sections.push(`<nombres>\n${heading}\n${cleaned(index)}\n</nombres>`);
  }
  const isFull = mode === "full";
  const words = hits.map(
    ({ term, category, definition }) => `- ${term}${category && ` (${category})`}: ${definition || "sin definir"}`,
  );
  // The index is there in both modes, the glossary and the fichas in full mode alone. The 1 is the
  // line break between two lines.
  const lines = isFull ? fitting(words, LORE_LIMITS.maxGlossaryChars, 1) : [];
  if (lines.length > 0) sections.push(`<glosario>\n${lines.join("\n")}\n</glosario>`);

  const bodies = fichas
    .map(({ title, text }) => ({
      title,
      body: cutTo(text.replace(/\n{3,}/g, "\n\n").trim(), LORE_LIMITS.maxFicheChars),
    }))
    .filter(({ body }) => body)
    .map(({ title, body }) => `## ${title}\n${body}`);
  // The 200 are kept back for the tags and blank lines still to come, so that the closing tag of
  // the fichas isn't lost to the last cut.
  const room = LORE_LIMITS.maxChars - sections.join("\n").length - 200;
  const blocks = isFull ? fitting(bodies, room, 2) : [];
  if (blocks.length > 0) sections.push(`<fichas>\n${blocks.join("\n\n")}\n</fichas>`);

  const text = cutTo(sections.join("\n\n"), LORE_LIMITS.maxChars);
  // Counts what found room, which may be less than was selected.
  return { text, stats: { terms: lines.length, fichas: blocks.length, chars: text.length } };
}

/** The first pieces, as far as there is room for them with what stands between. */
function fitting(pieces: readonly string[], room: number, between: number): readonly string[] {
  const kept: string[] = [];
  for (const piece of pieces) {
    // Stops at the first piece that is too long instead of trying shorter ones behind it, which
    // matter less. Lengths are taken before cleaning, which can only shorten a piece.
    if (piece.length > room) break;
    kept.push(cleaned(piece));
    room -= piece.length + between;
  }
  return kept;
}

/** Nothing that an author or a found file holds may open or close a section. */
function cleaned(text: string): string {
  // Takes out «texto» too, the tag in which assistantUserMessage wraps the passage.
  return withoutTags(text, /<\/?(?:nombres|glosario|fichas|biblia|texto)>/gi);
}

function sum(numbers: readonly number[]): number {
  return numbers.reduce((total, number) => total + number, 0);
}
