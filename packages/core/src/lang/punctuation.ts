import type { LangIssue } from "./langIssue";

/** A dialogue dash that stands apart from the first word of its paragraph. */
export function dialogueSpacing(text: string): LangIssue[] {
  const opening = /^(\s*)[—–]\s+(?=\S)/.exec(text);
  return opening ? [{ kind: "dialogue", from: opening[1]?.length ?? 0, to: opening[0].length }] : [];
}

export function straightQuotes(text: string): LangIssue[] {
  return [...text.matchAll(/"/g)].map(({ index }) => ({ kind: "quotes", from: index, to: index + 1 }));
}
