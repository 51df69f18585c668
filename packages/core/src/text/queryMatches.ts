import { onOneLine } from "./cleanLine";
import { foldPreservingLength, foldText } from "./foldText";
import { parseQuery } from "./searchQuery";
import type { SearchHit } from "./searchResult";
import { snippetAround } from "./snippet";

/**
 * The expression for the full-text index. All phrases and words must occur, and a loose word may be the beginning of a longer one.
 * Each stands in quotes, so nothing the author types is read as an operator. The index folds the words as it folded the
 * text: it leaves more accents than we do, such as that of «Андрей».
 */
export function buildFtsQuery(query: string): string | null {
  const { phrases, words } = parseQuery(query, (text) => text.normalize("NFC"));
  const parts = [...phrases.map((phrase) => `"${phrase.join(" ")}"`), ...words.map((word) => `"${word}"*`)];
  return parts.length > 0 ? parts.join(" AND ") : null;
}

/** The same rule for a text at hand. */
export function matchesQuery(text: string, query: string): boolean {
  const forms = formsOf(query);
  const folded = foldText(text);
  return forms.length > 0 && forms.every((form) => patternOf([form]).test(folded));
}

export function countMatches(text: string, query: string): number {
  return findMatches(text, query).matches;
}

/** The text around the first match, or its beginning when nothing matches. */
export function makeSnippet(text: string, query: string): string {
  return findMatches(text, query).snippet;
}

/** Both at once, for folding a text takes longer than searching it. */
export function findMatches(text: string, query: string): Pick<SearchHit, "matches" | "snippet"> {
  const line = onOneLine(text.normalize("NFC"));
  const found = [...foldPreservingLength(line).matchAll(patternOf(formsOf(query)))];
  const [first] = found;
  const snippet = first
    ? snippetAround(line, { from: first.index, to: first.index + first[0].length })
    : line.slice(0, 80);
  return { matches: found.length, snippet };
}

function formsOf(query: string): readonly string[] {
  const { phrases, words } = parseQuery(query);
  return [...phrases.map((phrase) => `${phrase.join("[^\\p{L}\\p{N}]+")}(?![\\p{L}\\p{N}])`), ...words];
}

/** One pattern for all forms, the longest first: a word is not found again inside a phrase. */
function patternOf(forms: readonly string[]): RegExp {
  const longestFirst = [...forms].sort((a, b) => b.length - a.length);
  return new RegExp(`(?<![\\p{L}\\p{N}])(?:${longestFirst.join("|") || "(?!)"})`, "gu");
}
