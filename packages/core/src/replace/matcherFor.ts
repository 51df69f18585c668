import type { TextRange } from "../text/searchQuery";
import type { ReplaceRequest } from "./replaceRequest";

/** Finds all places in a text, from left to right and never overlapping. */
export type Matcher = (text: string) => readonly TextRange[];

const MAX_FIND = 200;

/** One matcher for the open scene and for the whole project, so that both find the same. null when there is nothing to look for. */
export function matcherFor({
  find,
  matchCase,
  wholeWord,
}: Pick<ReplaceRequest, "find" | "matchCase" | "wholeWord">): Matcher | null {
  if (find === "" || find.length > MAX_FIND) return null;
  const literal = find.replace(/[.*+?^${}()|[\]\\]/g, "\\$&");
  const source = wholeWord ? `(?<![\\p{L}\\p{N}])${literal}(?![\\p{L}\\p{N}])` : literal;
  const pattern = new RegExp(source, matchCase ? "gu" : "giu");
  return (text) => Array.from(text.matchAll(pattern), ({ index, 0: hit }) => ({ from: index, to: index + hit.length }));
}
